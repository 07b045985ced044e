#pragma once

#include <string>
#include <string_view>

// The cipher of the save and of the files beside it: it keeps casual readers out, no more. The same call ciphers and
// deciphers. Each UTF-16 unit is combined with one of a fixed key, so that the result is text again.
class EncryptionManager {
public:
    static std::string EncryptDecryptString(std::string_view text);  // an empty text stays empty

    // A debug switch: ciphers or deciphers the save file in place.
    static void EncryptDecryptSave();
};
