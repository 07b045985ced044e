#pragma once

#include <string>
#include <string_view>

namespace CryptoUtil {
// 64 lower-case hexadecimal digits.
std::string ComputeSha256Hash(std::string_view text);
std::string ComputeHmacSha256(std::string_view key, std::string_view text);
}  // namespace CryptoUtil
