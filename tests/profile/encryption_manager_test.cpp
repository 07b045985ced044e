/*
 * Checks that one and the same call ciphers and deciphers a save, also when the result has gone
 * through a file, and that the digests come out right. The texts cover letters beyond ASCII, a
 * text longer than the key, and one whose ciphered form is nothing but NUL.
 */
#include "profile/encryption_manager.h"

#include "engine/base/files.h"
#include "profile/crypto_util.h"
#include "world.h"

class EncryptionManagerTest : public WorldTest {};

TEST_F(EncryptionManagerTest, TheSameCallCiphersAndDeciphers) {
    // One more than the 63 units of the key, so its last letter meets the key's first unit again.
    const std::string long64(64, 'a');
    for (const std::string& text : {std::string(R"({"name":"Олена 🐈","lives":5})"), long64, std::string("Zk7")}) {
        const std::string ciphered = EncryptionManager::EncryptDecryptString(text);
        EXPECT_NE(ciphered, text);
        const std::string file = folder + "/save.json";
        ASSERT_TRUE(Files::Write(file, ciphered));
        EXPECT_EQ(EncryptionManager::EncryptDecryptString(*Files::Read(file)), text);
    }
    EXPECT_EQ(EncryptionManager::EncryptDecryptString(""), "");

    // The key begins again after 63 units; where it equals the text the result is NUL, which is no end.
    const std::string ciphered = EncryptionManager::EncryptDecryptString(long64);
    EXPECT_EQ(ciphered[63], ciphered[0]);
    EXPECT_EQ(EncryptionManager::EncryptDecryptString("Zk7"), std::string(3, '\0'));
}

TEST_F(EncryptionManagerTest, DigestsAreLowerCaseHexadecimal) {
    // Both expected values are well-known test vectors, so they check the algorithms as well as
    // the spelling: 32 bytes give 64 digits.
    EXPECT_EQ(CryptoUtil::ComputeSha256Hash("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(CryptoUtil::ComputeHmacSha256("Jefe", "what do ya want for nothing?"), "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
}
