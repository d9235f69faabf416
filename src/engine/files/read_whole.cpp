#include "engine/files/read_whole.h"

#include <filesystem>
#include <fstream>

std::optional<std::string> Files::readWhole(const std::string& path) {
    std::error_code failure;
    const std::uintmax_t size = std::filesystem::file_size(path, failure);
    if (failure) return {};
    std::string bytes(size, '\0');
    if (!std::ifstream(path, std::ios::binary).read(bytes.data(), std::streamsize(size))) return {};
    return bytes;
}
