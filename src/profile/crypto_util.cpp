/*
 * Hashes text with OpenSSL, plain or with a key, and returns hexadecimal text. Both functions fill
 * a local digest that one helper spells out.
 */
#include "profile/crypto_util.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/sha.h>

#include <array>

namespace {

using Digest = std::array<unsigned char, SHA256_DIGEST_LENGTH>;

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

// The high half of a byte goes first and zeros are kept, so 0x0a gives "0a" and the length is the
// same for every input.
std::string HashEncode(const Digest& digest) {
    std::string hash;
    for (const unsigned char byte : digest) {
        constexpr const char* digits = "0123456789abcdef";
        hash += digits[byte >> 4];
        hash += digits[byte & 15];
    }
    return hash;
}

}  // namespace

std::string CryptoUtil::ComputeSha256Hash(std::string_view text) {
    Digest digest{};
    SHA256(Bytes(text), text.size(), digest.data());
    return HashEncode(digest);
}

std::string CryptoUtil::ComputeHmacSha256(std::string_view key, std::string_view text) {
    Digest digest{};
    HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), Bytes(text), text.size(), digest.data(), nullptr);
    return HashEncode(digest);
}
