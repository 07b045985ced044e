#include "services/helpshift_controller.h"

#include <thread>

#include "engine/base/files.h"
#include "engine/core/scenes.h"
#include "engine/core/text.h"
#include "engine/ui/button.h"
#include "platform/mail_server.h"
#include "platform/service_settings.h"
#include "profile/profile_world.h"
#include "profile/settings_node.h"

class HelpshiftControllerTest : public ProfileTest {
protected:
    static void Press(const char* button) {
        SceneObject* object = Scenes::FindObject(button);
        // A missing button ends Press but not the test that called it.
        ASSERT_TRUE(object) << button;
        object->GetComponent<Button>()->Invoke();
        RunFrame();
    }
    // What a part of a message says.
    static std::string Decode(const std::string& message, const std::string& after) {
        // The part's body begins after the first empty line that follows the given text; the 4
        // skips that "\r\n\r\n" itself.
        const std::size_t header = message.find(after), from = message.find("\r\n\r\n", header) + 4;
        // The body reaches up to the next boundary, and its line breaks go, since EVP_DecodeBlock
        // wants the base64 text in one piece.
        const std::string text = ReplaceAll(message.substr(from, message.find("\r\n--", from) - from), "\r\n", "");
        std::string decoded(text.size(), '\0');
        const int size = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(decoded.data()), reinterpret_cast<const unsigned char*>(text.data()),
                                         static_cast<int>(text.size()));
        // EVP_DecodeBlock counts padding as decoded bytes: "QQ==" gives 3, and taking off the two
        // signs leaves the 1 real byte.
        return decoded.substr(0, static_cast<std::size_t>(std::max(size, 0)) - static_cast<std::size_t>(std::ranges::count(text, '=')));
    }
};

TEST_F(HelpshiftControllerTest, ALetterIsAnsweredAndTheMenuHearsOfIt) {
    SceneObject::Create("Managers").AddComponent<HelpshiftController>();
    Run(0.1);
    EXPECT_FALSE(SettingsNode::Data().UserSupportID.empty());
    HelpshiftController::CallHelpshift();
    Press("help_write");
    Press("help_write");
    EXPECT_EQ(Scenes::FindObject("help_write"), nullptr);
    Run(30);
    EXPECT_EQ(HelpshiftController::GetUnreadMessagesCount(), 0);
    // No answer had come after 30 seconds; by 130 there is one, and it counts as unread until the
    // window has been opened and closed.
    Run(100);
    EXPECT_EQ(HelpshiftController::GetUnreadMessagesCount(), 1);
    HelpshiftController::CallHelpshift();
    Press("help_close");
    Run(1);
    EXPECT_EQ(HelpshiftController::GetUnreadMessagesCount(), 0);
}

TEST_F(HelpshiftControllerTest, TheSaveArrivesWholeWhateverThePlayerIsCalled) {
    const std::string certificates = folder + "/mail.pem";
    // Made before the settings, which need its port.
    MailServer server(certificates);
    ServiceSettings::Main().Mail = {"localhost", server.port, "game@quendale.test", "help@quendale.test", "game", "secret", certificates};
    // Put into a header as it is, the line break would begin a new one and add a recipient.
    SettingsNode::SetUserSupportName("Аня\r\nBcc: all@quendale.test");
    ASSERT_TRUE(ProfileManager::SaveAndWait());
    HelpshiftController::SendSave(true, "");
    // The mail travels in real time and not in game frames, so this sleeps, for 500 times 10 ms or
    // five seconds at most.
    for (int i = 0; i < 500 && !server.hasMessage; i++) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    ASSERT_TRUE(server.hasMessage);
    EXPECT_THAT(server.plainCommands, testing::Not(testing::HasSubstr("AUTH")));
    EXPECT_THAT(server.commands, testing::AllOf(testing::HasSubstr("RCPT TO:<help@quendale.test>"), testing::Not(testing::HasSubstr("all@"))));
    // The name may appear in the message, but not so that "Bcc" begins a line.
    EXPECT_THAT(server.message, testing::Not(testing::HasSubstr("\r\nBcc")));
    EXPECT_THAT(Decode(server.message, "text/plain"), testing::HasSubstr("UserSupportID: "));
    // Byte for byte the file that SaveAndWait has finished writing above.
    EXPECT_EQ(Decode(server.message, "filename=\"saveForReport.json\""), Files::Read(ProfileManager::GetSavePath()));
}
