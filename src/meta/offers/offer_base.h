#pragma once

#include <memory>
#include <string>
#include <vector>

#include "meta/offers/offer_formula.h"
#include "meta/offers/offer_show_reasons.h"
#include "shared/session_type.h"

// Begins an offer when its condition comes true, and ends it when the other one does. It only looks while its own session
// is in progress: the hotels, or its live event.
class OfferBase : public Tracked {
public:
    OfferBase(const SpecialOfferConfig& offer, SessionType session, GameEventName event);

    const std::string OfferId;

    bool IsSuitableSessionForOffer() const;
    void StartOffer();

    void SetReasonToShow(OfferShowReasons reason) { reasonCausedOfferActivate = reason; }
    void SetOfferSessionType(SessionType type) { session = type; }
    void SetOfferEventLink(GameEventName name) { event = name; }

private:
    // A formula with what it asks. One that makes no sense never comes true.
    struct Condition {
        std::vector<std::unique_ptr<OfferShowReasonBase>> reasons;
        OfferFormula formula;
        bool isSound = false;

        bool IsTrue() const;
    };
    Condition MakeCondition(const std::string& formula, const std::vector<OfferShowReasonsInfo>& reasons, Action<OfferShowReasons> onChanged) const;
    void CheckStartOffer(OfferShowReasons reason);
    void CheckEndOffer();
    void OpenNow() const;
    void ReportStart(const SpecialOfferConfig& offer) const;

    Condition start, end;
    SessionType session;
    GameEventName event;
    bool isShowOnce;
    OfferShowReasons reasonCausedOfferActivate = OfferShowReasons::WinLevel;
};
