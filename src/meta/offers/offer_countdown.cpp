#include "meta/offers/offer_countdown.h"

#include "engine/motion/tween.h"
#include "engine/ui/text.h"
#include "meta/special_offers_mediator.h"
#include "ui/countdown_text.h"

void BeatOfferCountdown(const std::string& offerId, Text& label, SceneObject& beating) {
    label.SetText(CountdownText(SpecialOffersMediator::GetOfferTime(offerId)));
    Sequence().Append(Tween::Scale(&beating, 1.1f, 0.15f)).Append(Tween::Scale(&beating, 1, 0.15f)).Play();
}
