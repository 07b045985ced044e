#include "profile/encryption_manager.h"

#include <boost/locale/encoding_utf.hpp>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "profile/profile_manager.h"

namespace {
constexpr std::u16string_view Key = u"Zk7qT2vRbX9dLw4YhNfC8sJpMe3GaUo6KtQ1iVxBrD5yHnWlPzE0cSgOjAmF/u=";
static_assert(Key.size() == 63);
}  // namespace

std::string EncryptionManager::EncryptDecryptString(std::string_view text) {
    std::u16string units = boost::locale::conv::utf_to_utf<char16_t>(text.data(), text.data() + text.size());
    for (std::size_t i = 0; i < units.size(); i++) units[i] ^= Key[i % Key.size()];
    return boost::locale::conv::utf_to_utf<char>(units);
}

void EncryptionManager::EncryptDecryptSave() {
    const std::string path = ProfileManager::GetSavePath();
    const std::optional<std::string> save = Files::Read(path);
    if (!save) return LogError("SAVE FILE DOES NOT EXIST");
    if (Files::Write(path, EncryptDecryptString(*save))) LogInfo("ENCRYPTION / DECRYPTION FINISHED");
}
