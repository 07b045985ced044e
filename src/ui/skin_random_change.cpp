/*
 * Gives several images the look of the same number, so that they match, either drawn at the start
 * or set by a caller.
 */
#include "ui/skin_random_change.h"

#include "engine/base/random.h"
#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "engine/ui/image.h"
#include "framework/config/rows.h"

REGISTER(SkinRandomChange::Skin);
REGISTER(SkinRandomChange);
REGISTER(IgnoreMaterialReplace);

void SkinRandomChange::Start() {
    // The first entry's looks set the range for all entries, so without any there is nothing to
    // draw.
    if (_isRandom && !_scinObj.empty() && !_scinObj.front().Veariants.empty())
        SetSkin(Random::Range(0, static_cast<int>(_scinObj.front().Veariants.size())));
}

void SkinRandomChange::SetSkin(int id) {
    for (const Skin& skin : _scinObj)
        if (const Ref<Picture>* look = At(skin.Veariants, id); look && *look && skin.TargetObject) skin.TargetObject->sprite = *look;
}
