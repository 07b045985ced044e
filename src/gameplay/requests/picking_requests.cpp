/*
 * Each CreateRequest here picks a configured kind and hands the person on to that kind's own
 * CreateRequest. The pick is a plain random draw, a draw from a shuffled deck, or a random draw
 * from the list that suits a saved upgrade level. With nothing to pick from, a message is logged
 * and the result is null, so callers must expect null.
 */
#include "gameplay/requests/picking_requests.h"

#include "engine/base/random.h"
#include "engine/core/register.h"
#include "framework/core/log.h"
#include "framework/util/collection_utils.h"
#include "gameplay/requests/request.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"

REGISTER(RandomRequest);
REGISTER(RequestsPool);
REGISTER(RequestsPoolSetup);
REGISTER(RandomRequestsUpgradeDependent);

std::shared_ptr<Request> RandomRequest::CreateRequest(Personality& person) {
    if (requestsPool.empty()) {
        Log::Error(this, Name() + " random order is empty!");
        return nullptr;
    }
    return CollectionUtils::GetRandomElement(requestsPool)->CreateRequest(person);
}

std::shared_ptr<Request> RequestsPool::CreateRequest(Personality& person) {
    if (pool.empty()) Randomize();
    if (pool.empty()) {
        Log::Error(this, Name() + " has no kinds to pick from");
        return nullptr;
    }
    // Copied before pop_front, which destroys the element that front refers to.
    const Ref<RequestConfig> next = pool.front();
    pool.pop_front();
    return next->CreateRequest(person);
}

// Reorders options itself and deals a full new deck, so a call halfway through a deck drops what
// was left of it.
void RequestsPool::Randomize() {
    const int count = static_cast<int>(options.size());
    for (int i = 0; i < count; i++) std::swap(options[i], options[Random::Range(0, count)]);
    pool.assign(options.begin(), options.end());
}

std::shared_ptr<Request> RandomRequestsUpgradeDependent::CreateRequest(Personality& person) {
    RequestConfig* kind = GetRandomRequestsConfig();
    return kind ? kind->CreateRequest(person) : nullptr;
}

RequestConfig* RandomRequestsUpgradeDependent::GetRandomRequestsConfig() const {
    const RequestsPoolSetup* setup = nullptr;
    const UpgradeSaveToken* upgrade = UpgradesNode::GetDataForUpgrade(ProgressNode::CurrentSelectedLocation(), upgradeType, upgradeNumber);
    if (!upgrade) Log::Error(this, Name() + " No data for upgrade " + EnumName(upgradeType));
    else if (requestPoolSetups.empty()) Log::Error(this, Name() + " random pools is empty!");
    else setup = FindSetup(requestPoolSetups, upgrade->level);
    if (!setup || setup->requestsPool.empty()) {
        Log::Info(this, "No requests in pool");
        return nullptr;
    }
    return CollectionUtils::GetRandomElement(setup->requestsPool);
}

// With setups for levels 0, 2 and 5, level 3 gives the one for 2; a level below them all gives
// null. The result points into the caller's vector.
const RequestsPoolSetup* RandomRequestsUpgradeDependent::FindSetup(const std::vector<RequestsPoolSetup>& setups, int level) {
    const RequestsPoolSetup* best = nullptr;
    for (const RequestsPoolSetup& setup : setups)
        if (setup.upgradeLevelRequired <= level && (!best || setup.upgradeLevelRequired > best->upgradeLevelRequired)) best = &setup;
    return best;
}
