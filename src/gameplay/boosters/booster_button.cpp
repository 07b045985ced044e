/*
 * Fills a booster's button from BoostersNode: with 3 in stock the count shows, with 0 the plus.
 * Nothing here follows later changes, so Init has to be called again.
 */
#include "gameplay/boosters/booster_button.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "profile/boosters_node.h"

REGISTER(BoosterButton);

void BoosterButton::Init() {
    const int count = BoostersNode::GetBoosterCount(type);
    boosterImage->sprite = BoostersNode::GetSprite(type, "iconActive");
    boosterCount->SetActive(count > 0);
    plusImage->SetActive(count == 0);
    amountText->SetText(std::to_string(count));
}
