#include "core/texts/text_form.h"

#include <cstdlib>
#include <cxxabi.h>

std::string className(const std::type_info& type) {
    char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    const std::string text = name ? name : type.name();
    std::free(name);
    return text;
}
