/*
 * XORs each UTF-16 unit of a text with the next unit of a fixed key that starts afresh at each
 * call, so running the result through once more gives the text back; the save file is read, run
 * through this and written back whole.
 */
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
    std::size_t place = 0;
    const auto nextKey = [&] { return Key[place++ % Key.size()]; };
    const auto isPlain = [](char letter) { return static_cast<unsigned char>(letter) < 0x80; };
    std::string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size();) {
        if (isPlain(text[i])) {
            result += static_cast<char>(text[i++] ^ nextKey());
            continue;
        }
        // Only the seven lowest bits of a unit change, so plain letters stay plain and all others don't become so.
        const std::size_t begin = i;
        while (i < text.size() && !isPlain(text[i])) i++;
        // A run is converted as a whole, since the single bytes of a letter mean nothing apart.
        // The unit 0x0416 can only become one of 0x0400 to 0x047F, so valid UTF-8 keeps its length
        // in bytes and a surrogate stays of its kind.
        std::u16string units = boost::locale::conv::utf_to_utf<char16_t>(text.data() + begin, text.data() + i);
        for (char16_t& unit : units) unit ^= nextKey();
        result += boost::locale::conv::utf_to_utf<char>(units);
    }
    return result;
}

void EncryptionManager::EncryptDecryptSave() {
    const std::string path = ProfileManager::GetSavePath();
    const std::optional<std::string> save = Files::Read(path);
    if (!save) return LogError("SAVE FILE DOES NOT EXIST");
    if (Files::Write(path, EncryptDecryptString(*save))) LogInfo("ENCRYPTION / DECRYPTION FINISHED");
}
