#include "shell/resources/bundle.h"

#include <charconv>

static constexpr std::string_view firstLine = "bundle 1\n";

const std::string* Bundle::file(std::string_view name) const {
    const auto found = files.find(name);
    return found == files.end() ? nullptr : &found->second;
}

const std::string* Bundle::main() const {
    for (const auto& [file, bytes] : files)
        if (file.substr(0, file.rfind('.')) == name) return &bytes;
    return nullptr;
}

std::string Bundle::packed() const {
    std::string bytes(firstLine);
    for (const auto& [file, content] : files) bytes += std::to_string(content.size()) + " " + file + "\n";
    bytes += "\n";
    for (const auto& [file, content] : files) bytes += content;
    return bytes;
}

std::optional<Bundle> Bundle::unpack(std::string name, std::string_view bytes) {
    if (!bytes.starts_with(firstLine)) return std::nullopt;
    Bundle bundle{std::move(name), {}};
    std::size_t at = firstLine.size();
    std::size_t content = bytes.find("\n\n", at - 1);
    if (content == bytes.npos) return std::nullopt;
    content += 2;
    while (bytes[at] != '\n') {
        const std::string_view line = bytes.substr(at, bytes.find('\n', at) - at);
        std::size_t length = 0;
        const auto read = std::from_chars(line.data(), line.data() + line.size(), length);
        const auto blank = std::size_t(read.ptr - line.data());
        if (read.ec != std::errc() || blank + 1 >= line.size() || line[blank] != ' ') return std::nullopt;
        if (length > bytes.size() - content) return std::nullopt;
        bundle.files[std::string(line.substr(blank + 1))] = bytes.substr(content, length);
        content += length;
        at += line.size() + 1;
    }
    return content == bytes.size() ? std::optional(std::move(bundle)) : std::nullopt;
}
