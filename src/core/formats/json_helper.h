#pragma once

#include "core/formats/compress.h"
#include "core/formats/fields.h"

#include <istream>
#include <iterator>
#include <ostream>

// Any record as bytes: its JSON text, deflated. What can't be read throws a DataError. Nothing uses it yet.
namespace JsonHelper {

inline bool UseDeflate = true;

template<class T> std::string Serialize(const T& obj) {
    const std::string text = toJson(obj).text();
    return UseDeflate ? CompressUtil::Deflate(text) : text;
}

template<class T> void Serialize(std::ostream& stream, const T& obj) { stream << Serialize(obj); }

template<class T> T Deserialize(std::string_view buff) {
    const std::string text = UseDeflate ? CompressUtil::InFlate(buff, Encoding::UTF8) : BytesUtil::ToUtf8String(buff);
    return fromJson<T>(Json::parse(text));
}

template<class T> T Deserialize(std::istream& stream) {
    return Deserialize<T>(std::string(std::istreambuf_iterator<char>(stream), {}));
}

}
