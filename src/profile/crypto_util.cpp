#include "profile/crypto_util.h"

#include <openssl/sha.h>

#include <array>

std::string CryptoUtil::ComputeSha256Hash(std::string_view text) {
    std::array<unsigned char, SHA256_DIGEST_LENGTH> digest{};
    SHA256(reinterpret_cast<const unsigned char*>(text.data()), text.size(), digest.data());
    std::string hash;
    for (const unsigned char byte : digest) {
        constexpr const char* digits = "0123456789abcdef";
        hash += digits[byte >> 4];
        hash += digits[byte & 15];
    }
    return hash;
}
