#pragma once

#include <deque>
#include <vector>

#include "gameplay/requests/request_config.h"
#include "shared/hotel_upgrade_type.h"

// Kinds that make no request of their own, but pick another kind that does.

class RandomRequest : public RequestConfig {
public:
    std::vector<Ref<RequestConfig>> requestsPool;

    std::shared_ptr<Request> CreateRequest(Personality& person) override;

    DESCRIBE(RandomRequest, (RequestConfig), (requestsPool))
};

// A shuffled deck: each kind comes once before any comes again.
class RequestsPool : public RequestConfig {
public:
    std::vector<Ref<RequestConfig>> options;

    std::shared_ptr<Request> CreateRequest(Personality& person) override;
    void Randomize();

private:
    std::deque<Ref<RequestConfig>> pool;

    DESCRIBE(RequestsPool, (RequestConfig), (options))
};

struct RequestsPoolSetup {
    int upgradeLevelRequired = 0;
    std::vector<Ref<RequestConfig>> requestsPool;

    DESCRIBE(RequestsPoolSetup, (), (upgradeLevelRequired, requestsPool))
};

// What guests ask for follows how far something in the hotel has been upgraded.
class RandomRequestsUpgradeDependent : public RequestConfig {
public:
    std::vector<RequestsPoolSetup> requestPoolSetups;
    HotelUpgradeType upgradeType = HotelUpgradeType::None;
    int upgradeNumber = 0;

    std::shared_ptr<Request> CreateRequest(Personality& person) override;
    RequestConfig* GetRandomRequestsConfig() const;  // or none

    // The first of those that ask for the highest level that has been reached; or none.
    static const RequestsPoolSetup* FindSetup(const std::vector<RequestsPoolSetup>& setups, int level);

private:
    DESCRIBE(RandomRequestsUpgradeDependent, (RequestConfig), (requestPoolSetups, upgradeType, upgradeNumber))
};
