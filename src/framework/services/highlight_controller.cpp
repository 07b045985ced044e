/*
 * Lays a visible sheet over each collider of the scene and repeats this whenever a scene is
 * loaded, until switched off. The list of sheets exists so that switching off can find and destroy
 * them.
 */
#include "framework/services/highlight_controller.h"

#include <vector>

#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/ui/collider.h"

namespace {

bool enabled = false;
std::vector<Ref<SceneObject>> highlighters;

[[maybe_unused]] const bool resets = Frame::OnReset([] {
    enabled = false;
    highlighters.clear();
});

// A sheet as large as the area, also on what is switched off now. It goes with its object.
void Highlight(const Collider2D& area) {
    const Box bounds = area.Bounds();
    SceneObject& sheet = Instantiate("ui/tap_area", &area.Object(), bounds.Center());
    const Box picture = sheet.GetComponent<SpriteRenderer>()->Bounds();
    const Transform2D& object = area.Object().WorldTransform();
    // The sheet is a child, so its scale is relative to the object and the object's own has to be
    // divided out: bounds 4 wide, a picture 2 wide and object.a of 2 give 4 / 2 / 2 = 1.
    sheet.SetLocalScale({bounds.width / picture.width / object.a, bounds.height / picture.height / object.d});
    highlighters.push_back(&sheet);
}

void CreateHighlighters(const std::string& /*scene*/ = {}) {
    // Earlier sheets are only forgotten here, not destroyed, as each belongs to the object it
    // covers.
    highlighters.clear();
    for (const Collider2D* area : Scenes::FindAllInScene<Collider2D>()) Highlight(*area);
}

}  // namespace

bool HighlightController::Enabled() { return enabled; }

void HighlightController::SetEnabled(bool on) {
    // Stores the new state and compares it with the old in one step. A repeated call ends here,
    // before it could add a second handler or a second layer of sheets.
    if (on == std::exchange(enabled, on)) return;
    if (on) {
        Scenes::Loaded().Add(Bind<&CreateHighlighters>());
        return CreateHighlighters();
    }
    Scenes::Loaded().Remove(Bind<&CreateHighlighters>());
    // Sheets may have gone with their objects, so each reference is tested before use.
    for (const Ref<SceneObject>& sheet : std::exchange(highlighters, {}))
        if (sheet) sheet->Destroy();
}
