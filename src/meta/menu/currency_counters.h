#pragma once

#include "engine/core/component.h"
#include "events/events_controller.h"
#include "events/records/economy_events.h"
#include "profile/balance_node.h"

class Button;
class LayoutElement;
class Text;

// Shows how much the player has of one currency. A tap on it opens the shop.
class CurrencyUIController : public Component {
public:
    Ref<Text> currencyValueText;
    Ref<Button> currencyTab;                             // on its own object unless set; may be absent
    Ref<SceneObject> AnimationPoint, AnimationPointOut;  // where icons of this currency arrive, and where they leave from

    virtual void Init();  // by the screen that it lies on
    virtual void UpdateValueInfo() {}

protected:
    void ShowAmount(int amount);

    DESCRIBE(CurrencyUIController, (Component), (currencyValueText, currencyTab, AnimationPoint, AnimationPointOut))
};

// The amount in the event that tells of a change, and the one in the wallet.
template <class Event, int Event::*Changed, int BalanceDataContainer::*Owned>
class WalletCounter : public CurrencyUIController {
public:
    void Init() override {
        CurrencyUIController::Init();
        EventsController::Subscribe<Event, &WalletCounter::OnCurrencyHadChanged>(this);
    }
    void UpdateValueInfo() override { ShowAmount(BalanceNode::Data().*Owned); }

private:
    void OnCurrencyHadChanged(const Event& event) { ShowAmount(event.*Changed); }
};

class GoldUIController : public WalletCounter<GoldAmountChangedEvent, &GoldAmountChangedEvent::Coins, &BalanceDataContainer::Coins> {
    DESCRIBE(GoldUIController, (CurrencyUIController), ())
};
class GemsUIController : public WalletCounter<GemsCountChangedEvent, &GemsCountChangedEvent::Gems, &BalanceDataContainer::Gems> {
    DESCRIBE(GemsUIController, (CurrencyUIController), ())
};
class KeyUIController : public WalletCounter<KeysAmountChangedEvent, &KeysAmountChangedEvent::Keys, &BalanceDataContainer::Keys> {
    DESCRIBE(KeyUIController, (CurrencyUIController), ())
};
class LikesUIController : public WalletCounter<LikesAmountChangedEvent, &LikesAmountChangedEvent::Likes, &BalanceDataContainer::Likes> {
    DESCRIBE(LikesUIController, (CurrencyUIController), ())
};
class EventGoldUIController : public WalletCounter<EventGoldAmountChanged, &EventGoldAmountChanged::Coins, &BalanceDataContainer::EventCoins> {
    DESCRIBE(EventGoldUIController, (CurrencyUIController), ())
};

struct Game_Clear;
struct LocationInited;

// Silver is seen only where the hotel pays it.
class SilverUIController : public WalletCounter<SilverAmountChangedEvent, &SilverAmountChangedEvent::Coins, &BalanceDataContainer::SilverCoins> {
public:
    Ref<LayoutElement> ignoreLayout;  // of its slot: the neighbours close the gap; may be absent

    void CheckForEnabled();

protected:
    void Enabled() override;
    void Disabled() override;

private:
    void OnGameClear(const Game_Clear& event);

    DESCRIBE(SilverUIController, (CurrencyUIController), (ignoreLayout))
};
