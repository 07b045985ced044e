/*
 * Answers what a player can get for a hotel's decorations and puts it into words. The questions
 * about a next look and about any obtainable look share one search through the looks not yet
 * owned, which takes the further condition as a function. Openness depends on the progress in the
 * current hotel, so answers about another hotel's looks would mix the two. Nothing is changed
 * here.
 */
#include "meta/decoration/decoration_offers.h"

#include "engine/draw/picture.h"
#include "engine/ui/localization.h"
#include "framework/config/rows.h"
#include "framework/levels/game_progress_stats.h"
#include "meta/purchases_manager.h"
#include "profile/balance_node.h"
#include "profile/decorations_node.h"
#include "profile/progress_node.h"
#include "services/max_controller.h"

namespace {

// LevelOpen is compared with a total that starts below the first level's number: a value of 4 is
// met at a total of 4, and the text names level 5.
std::string LevelText(const DecorationSet& look) { return Localization::Format("DecorationTab/LevelOpen", look.LevelOpen + 1); }
std::string VideoText() { return "<video><nbsp>" + Localization::Get("DecorationTab/Watch"); }

// Without the look that was there from the start.
template <class Function>
const DecorationSet* FindLacking(HotelName hotel, int thing, Function isWanted) {
    const std::vector<DecorationSet>& looks = HotelDecorations::DataOf(hotel)[static_cast<std::size_t>(thing)].DecorationSets;
    for (int i = 1; i < static_cast<int>(looks.size()); i++) {
        const DecorationsSkinData* saved = DecorationsNode::GetDataForSkin(hotel, thing, i);
        const DecorationSet& look = looks[static_cast<std::size_t>(i)];
        // A look without a saved record is passed over, just like an owned one. The pointer leads
        // into the hotel's table, so the caller doesn't own it.
        if (saved && !saved->isOwned && isWanted(look)) return &look;
    }
    return nullptr;
}

}  // namespace

bool IsOpen(const DecorationSet& look) { return ProgressNode::GameProgressStats().LocationTotalLevel >= look.LevelOpen; }

const DecorationSet* FindNextLook(HotelName hotel, int thing) {
    return FindLacking(hotel, thing, [](const DecorationSet&) { return true; });
}

// A thing whose next look is locked keeps its other looks to itself.
bool CanGetAnyLook(HotelName hotel) {
    const auto canGet = [](const DecorationSet& look) { return IsOpen(look) && BalanceNode::CanSpend(look.Price, look.Resource); };
    // The look found last needn't be the next one. If look 1 is open but too dear and look 2 is
    // open and affordable, the answer is true; if look 1 is locked, look 2 doesn't count.
    for (int thing = 0; thing < static_cast<int>(HotelDecorations::DataOf(hotel).size()); thing++)
        if (const DecorationSet* next = FindNextLook(hotel, thing); next && IsOpen(*next) && FindLacking(hotel, thing, canGet)) return true;
    return false;
}

bool IsSoldNow(const DecorationSet& look) {
    // The wallet isn't asked: a look that is too dear still counts as sold.
    if (look.Resource == ResourceType::Ads && !MaxController::Instance().IsRewardedVideoAvailable()) return false;
    return IsOpen(look) && (look.Resource != ResourceType::DirectedInapp || PurchasesManager::IsForSale(look.InappId));
}

std::string GetBubbleText(const DecorationSet* nextLook) {
    if (!nextLook) return Localization::Get("DecorationTab/FullOpen");
    // The lock comes first, so a locked look names its level even if it is free or paid with a
    // video.
    if (!IsOpen(*nextLook)) return LevelText(*nextLook);
    if (nextLook->Resource == ResourceType::Ads) return VideoText();
    return Localization::Get(nextLook->Price > 0 ? "AdditionalWindowTab/BuyBtn" : "DecorationTab/Claim");
}

std::string GetPriceText(const DecorationSet& look) {
    if (!IsOpen(look)) return LevelText(look);
    // Asked before the price, so a video look with price 0 doesn't read as a free claim.
    if (look.Resource == ResourceType::Ads) return VideoText();
    if (look.Price <= 0) return Localization::Get("DecorationTab/Claim");
    return look.Resource == ResourceType::DirectedInapp ? PurchasesManager::GetPriceString(look.InappId) : std::to_string(look.Price);
}
