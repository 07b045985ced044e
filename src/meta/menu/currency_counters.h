#pragma once

#include "framework/config/permanent_hotel_config.h"
#include "ui/money_flights.h"

class Button;
class LayoutElement;
struct Game_Clear;
struct LocationInited;

// A counter that opens the shop when it is tapped.
class CurrencyUIController : public MoneyCounter {
public:
    Ref<Button> currencyTab;  // on its own object unless set; may be absent

    virtual void Init();  // by the screen that it lies on

    DESCRIBE(CurrencyUIController, (MoneyCounter), (currencyTab))
};

template <ResourceType Counted>
class CounterOf : public CurrencyUIController {
public:
    ResourceType Type() const override { return Counted; }
};

class GoldUIController : public CounterOf<ResourceType::Gold> {
    DESCRIBE(GoldUIController, (CurrencyUIController), ())
};
class GemsUIController : public CounterOf<ResourceType::Gems> {
    DESCRIBE(GemsUIController, (CurrencyUIController), ())
};
class KeyUIController : public CounterOf<ResourceType::Keys> {
    DESCRIBE(KeyUIController, (CurrencyUIController), ())
};
class LikesUIController : public CounterOf<ResourceType::Likes> {
protected:
    int Amount() const override;

    DESCRIBE(LikesUIController, (CurrencyUIController), ())
};
class EventGoldUIController : public CounterOf<ResourceType::EventGold> {
    DESCRIBE(EventGoldUIController, (CurrencyUIController), ())
};

// The crowns of a zone of the permanent hotel. Hidden until one is chosen.
class CrownUIController : public CounterOf<ResourceType::Crowns> {
public:
    void SetZoneConfig(const PermanentZoneConfig::ZoneConfig& zone);

protected:
    int Amount() const override;

private:
    const PermanentZoneConfig::ZoneConfig* _currentZone = nullptr;

    DESCRIBE(CrownUIController, (CurrencyUIController), ())
};

// Silver is seen only where the hotel pays it.
class SilverUIController : public CounterOf<ResourceType::Silver> {
public:
    Ref<LayoutElement> ignoreLayout;  // of its slot: the neighbours close the gap; may be absent

    void Init() override;
    void CheckForEnabled();

protected:
    void Enabled() override;

private:
    void OnGameClear(const Game_Clear& event);

    DESCRIBE(SilverUIController, (CurrencyUIController), (ignoreLayout))
};
