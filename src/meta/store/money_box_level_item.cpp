/*
 * Hides its sprites while the menu's piggy bank is available with gems in it, and shows them
 * otherwise.
 */
#include "meta/store/money_box_level_item.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/sprite_renderer.h"
#include "events/records/window_events.h"
#include "events/while_enabled.h"
#include "framework/config/global_config.h"
#include "profile/money_box_node.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

REGISTER(MoneyBoxLevelItem);

void MoneyBoxLevelItem::Enabled() {
    SubscribeWhileEnabled<ButtonShouldAnimate, &MoneyBoxLevelItem::LevelEnded>(this);
    // The event may have passed while this was disabled, so the state is also worked out on
    // enabling.
    LevelEnded();
}

void MoneyBoxLevelItem::LevelEnded() {
    const auto* test = BehaviorsManager::GetBehavior<BankWheelBehavior>();
    // All conditions must hold: with no behavior, a locked level or zero gems, the sprites stay
    // visible.
    const bool isInMenu = test && test->IsPiggyBankEnabled() && GlobalConfigManager::Main().PiggyBankUnlockLevel.IsOpenByProgress(false) &&
                          MoneyBoxNode::Data().moneyBoxGemCount > 0;
    for (const Ref<SpriteRenderer>& renderer : _renderers) renderer->Object().SetActive(!isInMenu);
}
