#pragma once

#include <memory>

#include "engine/core/bind.h"
#include "framework/config/special_offers_config.h"

// One operand of an offer's condition: it watches one thing that happens in the game, and tells its offer when it turns
// true or false.
class OfferShowReasonBase : public Tracked {
public:
    virtual ~OfferShowReasonBase() = default;

    OfferShowReasons Type() const { return type; }
    bool Value() const { return currValue; }
    bool UpdateResult();  // without telling anybody
    void OnEventTriggered();

    // None for a kind that can't be an operand. What the table says wrongly is named in the log, and then never holds.
    static std::unique_ptr<OfferShowReasonBase> Make(const OfferShowReasonsInfo& info, Action<OfferShowReasons> onChanged);
    // Throws DataError for what would never hold.
    static void Check(const OfferShowReasonsInfo& info);

protected:
    virtual void NoteEvent() {}  // before its result is asked for, maybe more than once
    virtual bool GetResult() = 0;

private:
    OfferShowReasons type = OfferShowReasons::Forced;
    Action<OfferShowReasons> onChangedAction;
    bool prevValue = false, currValue = false;
};
