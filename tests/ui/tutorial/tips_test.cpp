/*
 * Checks tooltips, characters' speech bubbles and hint arrows in a menu world set up for level 4.
 * The tests trigger the controllers or clickers directly, let time pass with Run, and then look at
 * which scene objects are active and what text they carry. The waits matter, because bubbles and
 * tooltips appear and go over several frames. Tests about speech and hints call
 * HotelPlayer::StartLevel first, as the characters they need are looked up there.
 */
#include "engine/core/scenes.h"
#include "engine/draw/picture.h"
#include "engine/motion/animator.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "events/records/window_events.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/staff/employee.h"
#include "meta/menu/menu_world.h"
#include "profile/upgrades_node.h"
#include "ui/tutorial/speech_tooltip_controller.h"
#include "ui/tutorial/ui_tooltip_clicker.h"
#include "ui/tutorial/ui_tooltip_controller.h"

namespace {

class TipsTest : public MenuWorldTest {
protected:
    TipsTest() : MenuWorldTest(4) {}

    // Looks at direct children alone and skips the inactive ones, so bubbles that stay in the
    // scene switched off are not counted.
    static std::vector<SceneObject*> Shown(const std::string& pool) {
        std::vector<SceneObject*> shown;
        for (SceneObject* object : Find(pool).Children())
            if (object->IsActive()) shown.push_back(object);
        return shown;
    }
    static SceneObject& Find(const std::string& path) {
        // The path needs a slash: the part before the first one names an object of the scene, the
        // rest is looked up below it. Without a slash, npos + 1 wraps to 0 and the whole name
        // would be sought under itself.
        const std::size_t slash = path.find('/');
        return *Scenes::FindObject(path.substr(0, slash))->Find(path.substr(slash + 1));
    }
    static std::string TooltipText() {
        const auto* tooltip = Scenes::FindFirst<UITooltipController>();
        // An empty string stands for "no tooltip", which is how the tests notice that one has
        // gone.
        return tooltip ? tooltip->Object().GetComponentInChildren<Text>()->GetText() : "";
    }
};

}  // namespace

TEST_F(TipsTest, ATooltipStaysOnTheScreenUntilTheNextTouch) {
    // A width of 200 around 1850 ends at 1950. The shift of -70 takes back those 30 and leaves
    // another 40 to the edge, while on the left 70 - 100 = -30 is moved to exactly 0.
    EXPECT_EQ(UITooltipController::ShiftIntoCanvas(1850, 200, 1920), -70);  // 30 too far
    EXPECT_EQ(UITooltipController::ShiftIntoCanvas(70, 200, 1920), 30);
    EXPECT_EQ(UITooltipController::ShiftIntoCanvas(960, 200, 1920), 0);

    auto& lives = *Scenes::FindObject("lives")->GetComponent<UITooltipClicker>();
    lives.TooltipClicked();
    Run(0.5);
    EXPECT_EQ(TooltipText(), "You have all your lives");
    const RectTransform& body = *Scenes::FindFirst<UITooltipController>()->Object().Child("body")->Rect();
    EXPECT_LT(body.WorldCenter().y, lives.Object().Rect()->WorldCorners()[0].y);  // hangs from the upper edge
    EXPECT_NEAR(body.WorldCorners()[0].x, -RectTransform::ReferenceSize.x * RectTransform::WorldUnit / 2, 0.01);
    Input::TouchBegins(0, {5, 5});
    Run(0.3);
    EXPECT_EQ(TooltipText(), "");
}

TEST_F(TipsTest, TheStaffSaySomethingNowAndThen) {
    HotelPlayer::StartLevel();
    std::set<std::string> said;
    for (int i = 0; i < 100; i++) {
        Run(0.5);
        // The set keeps each sentence once, however many of the 100 looks, half a second apart,
        // find it on the screen.
        for (const SceneObject* bubble : Shown("speech/bubbles")) said.insert(bubble->GetComponentInChildren<Text>()->GetText());
    }
    EXPECT_GE(said.size(), 1u);
    EXPECT_LE(said.size(), 3u);
}

TEST_F(TipsTest, OnlyATooltipsOwnTermFollowsTheLanguage) {
    auto& clicker = Scenes::FindObject("play")->AddComponent<UITooltipClicker>();
    clicker.localizationKey = "TooltipTab/MaxLives";
    clicker.TooltipClicked();
    for (const char* language : {"ru", "en", "ru"}) {
        Localization::SetLanguage(language);
        EventsController::Fire(ChangeLanguage{});
    }
    EXPECT_EQ(TooltipText(), "Все жизни на месте");
    // A text set by hand replaces the term, so the next change of language must leave it alone.
    clicker.SetText("7 : 0", false);
    Localization::SetLanguage("en");
    EventsController::Fire(ChangeLanguage{});
    EXPECT_EQ(TooltipText(), "7 : 0");
}

TEST_F(TipsTest, WhatCharactersSayGoesTapByTap) {
    HotelPlayer::StartLevel();
    auto& speech = *SpeechTooltipController::Instance();
    SceneObject& speaker = Employee::Find(HotelPosition::Hostess)->Object();
    for (const char* line : {"One.", "Two.", "Three."}) speech.Play(&speaker, line, false, true);
    const SceneObject& hint = *speech.Object().Child("tap");
    Run(0.5);
    for (std::size_t left = 3; left > 0; left--) {
        EXPECT_EQ(Shown("speech/bubbles").size(), left);
        EXPECT_TRUE(hint.IsActive());
        speech.OnTap();
        Run(0.5);
    }
    EXPECT_FALSE(hint.IsActive());
    // Nothing is left to dismiss here; a surplus tap must simply pass.
    speech.OnTap();

    // It stays on the screen with its character, unless it may leave.
    SceneObject& edge = SceneObject::Create("edge");
    // So far to the right that the frame has to be pushed back until its right edge meets that of
    // the controller.
    edge.SetPosition({100, 0});
    SpeechCharTooltip* bubble = speech.Play(&edge, "Here!", false, false);
    Run(0.3);
    const auto right = [&] { return bubble->Object().Child("frame")->Rect()->WorldCorners()[2].x; };
    EXPECT_NEAR(right(), speech.Object().Rect()->WorldCorners()[2].x, 0.01);
}

TEST_F(TipsTest, WhatIsMissingIsShownWhereItIsToBeHad) {
    HotelPlayer::StartLevel();
    AssistanceController::Show("CleaningKit", Employee::Find(HotelPosition::Pellarin));
    Run(0.1);
    EXPECT_EQ(Shown("hints/arrows").size(), 1);
    ASSERT_EQ(Shown("hints/bubbles").size(), 1);
    EXPECT_TRUE(Shown("hints/bubbles").front()->Find("Icon")->GetComponent<Image>()->sprite);
    Run(5);
    EXPECT_TRUE(Shown("hints/arrows").empty());
    EXPECT_TRUE(Shown("hints/bubbles").empty());
    EXPECT_FALSE(AssistanceController::GetHintIcon("nothing of this name"));
}
