#pragma once

#include <string>

#include "services/inapp_recommendations_manager.h"

class IProduct;
struct SpecialOfferConfig;

// What analytics services hear of a running offer of this session.
struct OfferReport {
    std::string payerGroup;  // "12": R_1 and M_2, when it began
    std::string trigger;     // the kind of reason that began it
    std::string timeToBuy;   // milliseconds; "0" without a countdown, or when it was prolonged
};
OfferReport ReportOf(const std::string& offer);

// The same for the recommendation service, with the product that sells the offer.
OfferSale SaleOf(const SpecialOfferConfig& offer, const IProduct& product);
void ReportOfferPurchase(const IProduct* product, bool isSuccess);  // if it sold an offer
