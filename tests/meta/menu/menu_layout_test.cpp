/*
 * Checks that the widgets of the hotel menu fit on the screen without covering each other, the
 * sleeping pet or the owner. Each widget is turned into a list of boxes in world units, taken from
 * its pictures and from the single letters of its texts. The fixture first shows everything the
 * menu can hold at once, as the worst case, and only then collects the widgets. Their boxes are
 * compared with each other, with the edges of the canvas, and with boxes built where pets and
 * owners are placed.
 */
#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/base/files.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/draw/screen.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "meta/menu/menu_button.h"
#include "meta/menu/menu_world.h"
#include "profile/upgrades_node.h"
#include "ui/countdown_text.h"

namespace {

// What one of the menu's widgets covers on the screen, piece by piece.
struct Widget {
    std::string name;
    // Several small boxes instead of one around them all, so that another widget may sit in a gap
    // between picture and text.
    std::vector<Box> pieces;

    bool LiesOn(const Widget& other) const {
        // One overlapping pair is enough. A widget without pieces lies on nothing.
        return std::ranges::any_of(pieces, [&](const Box& piece) { return std::ranges::any_of(other.pieces, [&](const Box& one) { return piece.Overlaps(one); }); });
    }
};

// Pictures have a clear margin, and some shine a little beyond their place.
constexpr float Margin = 7 * RectTransform::WorldUnit;
// Objects with exactly these names are left out together with all their children.
constexpr std::array<std::string_view, 3> Lights{"shine", "glow", "effect"};

// Takes the lower left and the upper right corner and draws the box in by the margin on every
// side. With a margin of 7, a picture from 0 to 100 becomes a box that starts at 7 and is 86 wide.
void AddPiece(Widget& widget, Vec2 low, Vec2 high, float margin) {
    widget.pieces.push_back({low.x + margin, low.y + margin, high.x - low.x - 2 * margin, high.y - low.y - 2 * margin});
}

void AddAllOf(Widget& widget, const SceneObject& object) {
    // An inactive object hides its whole branch, so its children aren't visited either.
    if (!object.IsActive() || std::ranges::find(Lights, object.Name()) != Lights.end()) return;
    if (object.GetComponent<Image>()) AddPiece(widget, object.Rect()->WorldCorners()[0], object.Rect()->WorldCorners()[2], Margin);
    // A text's own rectangle is often larger than its words, so each letter counts by itself.
    // Letters are placed relative to their object and have to be brought into the world first;
    // they have no clear margin to take off.
    if (auto* text = object.GetComponent<Text>())
        for (const TextLayout::Glyph& glyph : text->Layout().Glyphs())
            AddPiece(widget, object.WorldTransform().Apply({glyph.box.x, glyph.box.y}), object.WorldTransform().Apply({glyph.box.Right(), glyph.box.Top()}), 0);
    for (const SceneObject* child : object.Children()) AddAllOf(widget, *child);
}

class MenuLayoutTest : public MenuWorldTest {
protected:
    MenuLayoutTest() : MenuWorldTest(4) {
        // Three orders under way give the deliveries something to show, so their labels are
        // measured as well.
        for (const HotelUpgradeType type : {HotelUpgradeType::DrinkItem, HotelUpgradeType::DrinkGenerator, HotelUpgradeType::ReceptionDesk})
            UpgradesNode::StartUpgradeDelivery(type, 0);
    }

    // As if everything were open at once, and had something to say.
    void ShowEverything() const {
        for (const char* part : {"wallet/silver/counter", "works/upgrades/ready"}) menu.Find(part)->SetActive(true);
        // The flag brings in buttons that are switched off, too. They have to be active before the
        // second loop, which asks without it.
        for (const MenuButton* button : menu.GetComponentsInChildren<MenuButton>(true)) button->Object().SetActive(true);
        RunFrame();
        for (MenuButton* button : menu.GetComponentsInChildren<MenuButton>()) {
            button->Show(true);
            button->Object().Find("view/mark")->SetActive(true);
            // A label without a key isn't translated but filled in by the game, so it gets a long
            // countdown. Those with a key keep their text in the current language, whose length is
            // what the test is after.
            if (auto* label = button->Object().Find("view/label")->GetComponent<Text>(); label->Key().empty()) label->SetText(CountdownText(TimeSpan(23, 59, 0)));
        }
        // Gives the layout a frame to follow the new texts before anything is measured.
        RunFrame();
    }

    std::vector<Widget> Widgets() const {
        std::vector<Widget> widgets;
        const auto add = [&](const SceneObject& object) {
            Widget widget{object.Name(), {}};
            AddAllOf(widget, object);
            // What shows nothing is dropped here, which is why the test below checks how many are
            // left.
            if (!widget.pieces.empty()) widgets.push_back(std::move(widget));
        };
        for (const char* single : {"play", "gifts", "settings", "event"}) add(*menu.Find(single));
        // Each child of a group is a widget of its own, so neighbours within a group are compared
        // with each other as well.
        for (const char* group : {"wallet", "rewards", "offers", "deliveries", "places", "works"})
            for (const SceneObject* child : menu.Find(group)->Children()) add(*child);
        return widgets;
    }

    const SceneObject& menu = *Scenes::FindObject("hotel_menu");
};

}  // namespace

TEST_F(MenuLayoutTest, ThereIsRoomForEverythingOnAnyScreenInAnyLanguage) {
    // The shapes are 4:3, 16:9 and about 22:9.
    for (const Vec2 size : {Vec2{1440, 1080}, {1920, 1080}, {2640, 1080}})
        for (const Localization::Language& language : Localization::Languages()) {
            SCOPED_TRACE(language.name + " at " + std::to_string(size.x / size.y));
            Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
            Localization::SetLanguage(language.code);
            // Has to follow the change of size and language, since both move what is measured.
            ShowEverything();
            const std::vector<Widget> widgets = Widgets();
            // Without this the test would pass on an almost empty menu, where nothing can collide.
            EXPECT_GE(widgets.size(), 24u);
            const Vec2 canvas = Screen::CanvasSize() * RectTransform::WorldUnit;
            for (std::size_t i = 0; i < widgets.size(); i++) {
                // The middle of the canvas is the origin, so its edges are at half its size to
                // either side. A box that merely touches an edge already fails.
                const auto isSeen = [&](const Box& box) { return box.x > -canvas.x / 2 && box.Right() < canvas.x / 2 && box.y > -canvas.y / 2 && box.Top() < canvas.y / 2; };
                EXPECT_TRUE(std::ranges::all_of(widgets[i].pieces, isSeen)) << widgets[i].name << " leaves the screen";
                // Comparing only with earlier widgets takes each pair once and never a widget with
                // itself: 24 of them make 276 pairs.
                for (std::size_t k = 0; k < i; k++) EXPECT_FALSE(widgets[i].LiesOn(widgets[k])) << widgets[i].name << " lies on " << widgets[k].name;
            }
        }
}

// Layouts count in pixels of the hotel's picture, which fills such a screen.
TEST_F(MenuLayoutTest, NoPetSleepsUnderAButton) {
    constexpr Vec2 Size{1.2f, 0.9f};
    Screen::SetSize(1920, 1080);
    ShowEverything();
    int beds = 0;
    for (const auto& folder : std::filesystem::directory_iterator("data/art")) {
        if (!std::filesystem::exists(folder.path() / "layout.json")) continue;
        const Json layout = ParseJson(*Files::Read(folder.path() / "layout.json"), folder.path().string());
        if (!layout.contains("pets")) continue;
        const Json& lies = layout["pets"]["lies"];
        // The picture is 1920x1080 with y counted downwards from the top, while the world has its
        // origin in the middle and y upwards. A point at 1160, 840 thus lies 200 pixels right of
        // the middle and 300 below it.
        const Vec2 foot{(lies[0].get<float>() - 960) * RectTransform::WorldUnit, (540 - lies[1].get<float>()) * RectTransform::WorldUnit};
        // The point is where the pet touches the ground: the box is centred on it sideways and
        // rises from it.
        const Widget pet{folder.path().filename().string(), {{foot.x - Size.x / 2, foot.y, Size.x, Size.y}}};
        for (const Widget& widget : Widgets()) EXPECT_FALSE(widget.LiesOn(pet)) << widget.name << " lies on the pet in " << pet.name;
        beds++;
    }
    // Folders without a layout or a pet are passed over, so the count is what notices a bed that
    // has gone missing.
    EXPECT_EQ(beds, 8);
}

TEST_F(MenuLayoutTest, TheOwnerIsSeenBesideTheButtons) {
    constexpr Vec2 Size{0.9f, 2};
    Screen::SetSize(1920, 1080);
    ShowEverything();
    // Unlike the folders above, these names are a fixed list: a further hotel is tested only once
    // it is added here.
    for (const std::string hotel : {"quiet", "island", "forest", "sakura", "honeymoon", "arabian", "castle", "submarine"}) {
        const Vec2 foot = Instantiate("hotel/" + hotel + "_life").Child("owner")->Position();
        // The owner stands on his position, so his box is 0.9 wide around it and rises 2 from it.
        const Widget owner{hotel, {{foot.x - Size.x / 2, foot.y, Size.x, Size.y}}};
        for (const Widget& widget : Widgets()) EXPECT_FALSE(widget.LiesOn(owner)) << widget.name << " lies on the owner: hotel/" << hotel << "_life";
    }
}
