/*
 * Sells a pack of a booster during a level and then offers to use one. Show has to come first, as
 * it stores the type and the action that Buy and Use work with. Buy changes the stock, UpdateState
 * swaps the buy button for the use button, and Use runs the action and closes the window.
 */
#include "meta/boosters/gameplay_booster_window.h"

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "framework/config/booster_config.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "gameplay/boosters/gameplay_booster.h"
#include "meta/store/in_level_buy_window.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "services/analytics_manager.h"

REGISTER(GameplayBoosterWindow);

void GameplayBoosterWindow::Show(BoosterType type, Action<> useAction) {
    // The type needs an entry in the booster config, since the pack and the price are read
    // straight from it.
    const BoosterConfig::BoosterInfo* info = BoosterConfigManager::Get(type);
    booster = type;
    _useAction = std::move(useAction);
    title->SetKey("BoostersTab/" + EnumName(type));
    description->SetKey("AdditionalWindowTab/Description" + EnumName(type));
    boostersPlace->sprite = BoostersNode::GetSprite(type, "big");
    amountText->SetText("x" + std::to_string(info->PackAmount));
    priceText->SetText(std::to_string(info->Price));
    UpdateState();
    auto* controller = GetComponent<WindowStateController>();
    if (Scenes::ActiveName() != "MainMenu") controller->EnablePause(true);
    controller->Show();
}

void GameplayBoosterWindow::UpdateState() {
    const bool isOwned = BoostersNode::GetBoosterCount(booster) > 0;
    buyButton->Object().SetActive(!isOwned);
    amountText->Object().SetActive(!isOwned);
    useButton->Object().SetActive(isOwned);
    // An owned booster still shows its use button when the level has no such booster or it can't
    // be used now, but the button doesn't react.
    const GameplayBooster* inLevel = GameplayBooster::Find(booster);
    useButton->interactable = inLevel && inLevel->IsBoosterCanBeUsed();
}

void GameplayBoosterWindow::Buy() {
    if (BoostersNode::GetBoosterCount(booster) > 0) return;  // tapped twice
    const BoosterConfig::BoosterInfo* info = BoosterConfigManager::Get(booster);
    // With too few gems nothing is taken, and this window isn't closed here, so Buy can be tried
    // again after a purchase.
    if (!BalanceNode::CanSpend(info->Price, ResourceType::Gems)) {
        UIManager::Show<InLevelBuyWindow>();
        return;
    }
    AnalyticsManager::SendEventGemsUsed(EnumName(booster), info->Price);
    BalanceNode::RemoveGems(info->Price, true);
    BoostersNode::AddBooster(booster, info->PackAmount, 0);
    AnalyticsNode::AddPurcasedBoostersStat(info->PackAmount);
    // Comes after AddBooster because it reads the new count: with a pack of 3, the count goes from
    // 0 to 3 and the use button appears.
    UpdateState();
}

void GameplayBoosterWindow::Use() {
    auto* controller = GetComponent<WindowStateController>();
    if (!controller->IsInteractable()) return;
    // The action is moved out of the field before it runs, so one Show can't lead to two uses.
    std::exchange(_useAction, {})();
    controller->ForcedHide();
}
