#include "profile/encryption_manager.h"

#include <boost/locale/encoding_utf.hpp>

namespace {
constexpr std::u16string_view Key = u"Zk7qT2vRbX9dLw4YhNfC8sJpMe3GaUo6KtQ1iVxBrD5yHnWlPzE0cSgOjAmF/u=";
static_assert(Key.size() == 63);
}  // namespace

std::string EncryptionManager::EncryptDecryptString(std::string_view text) {
    std::u16string units = boost::locale::conv::utf_to_utf<char16_t>(text.data(), text.data() + text.size());
    for (std::size_t i = 0; i < units.size(); i++) units[i] ^= Key[i % Key.size()];
    return boost::locale::conv::utf_to_utf<char>(units);
}
