#include "core/formats/digest.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

std::string hexDigits(std::span<const unsigned char> bytes) {
    std::string digits;
    for (const unsigned char byte : bytes) digits += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
    return digits;
}

std::string Md5(std::string_view data) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_Digest(data.data(), data.size(), digest, &size, EVP_md5(), nullptr);
    return hexDigits({digest, size});
}

bool isSameSecret(std::string_view one, std::string_view other) {
    return one.size() == other.size() && !CRYPTO_memcmp(one.data(), other.data(), one.size());
}
