#pragma once

#include <string>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/ref.h"

class RequestConfig;

// What a level file's "sessionSetup" says about guests and their requests. The keys are the field names.

struct AdditionalRequestCount {
    Ref<RequestConfig> Request;
    int Count = 0;
    int MaxCountPerGuest = 0;  // per request; 0: joins the kind's common list

    DESCRIBE(AdditionalRequestCount, (), (Request, Count, MaxCountPerGuest))
};

struct RequestCount {
    Ref<RequestConfig> Request;
    int Count = 0;             // how many of this kind the level deals
    int MaxCountPerGuest = 0;  // above 0: dealt on its own with this limit; 0: joins the common deal
    std::vector<AdditionalRequestCount> AdditionalRequests;
    int MaxAdditionalRequestsCount = 0;  // per request of this kind

    DESCRIBE(RequestCount, (), (Request, Count, MaxCountPerGuest, AdditionalRequests, MaxAdditionalRequestsCount))
};

struct RequestsSessionSettings {
    std::vector<RequestCount> RequestsForSession;
    int MinCountPerGuest = 0;
    int MaxCountPerGuest = 0;

    DESCRIBE(RequestsSessionSettings, (), (RequestsForSession, MinCountPerGuest, MaxCountPerGuest))
};

// The pause between two guests while so many requests are open as the row's index says.
struct RequestsCooldownSettings {
    int ActiveRequestsCount = 0;
    float Cooldown = 0;
    bool IsRandom = false;
    float MinCooldown = 0, MaxCooldown = 0;

    float Draw() const;

    DESCRIBE(RequestsCooldownSettings, (), (ActiveRequestsCount, Cooldown, IsRandom, MinCooldown, MaxCooldown))
};

struct Vector3Json {
    float X = 0, Y = 0, Z = 0;

    DESCRIBE(Vector3Json, (), (X, Y, Z))
};

struct VipGuestInfo {
    int minRequests = 1;
    int spawnNumber = 1;  // his number among the guests, from 1
    bool comesByHimself = false;  // without the booster that brings one

    DESCRIBE(VipGuestInfo, (), (minRequests, spawnNumber, comesByHimself))
};

enum class SpecialRequestType { Special_1 = 0 };
DESCRIBE_ENUM(SpecialRequestType, Special_1)

struct SpecialRequestAmount {
    SpecialRequestType requestType = SpecialRequestType::Special_1;
    int requestsAmount = 0;  // how many guests get it

    DESCRIBE(SpecialRequestAmount, (), (requestType, requestsAmount))
};

struct SpecialRequestsInfo {
    std::vector<SpecialRequestAmount> SpecialRequests;

    DESCRIBE(SpecialRequestsInfo, (), (SpecialRequests))
};

struct InspectorInfo {
    bool inspectorWillCome = false;
    int minSpawnRange = 1, maxSpawnRange = 1;

    DESCRIBE(InspectorInfo, (), (inspectorWillCome, minSpawnRange, maxSpawnRange))
};

struct RegularGuestInfo {
    std::string GuestId;  // the path point under which the customer stands
    bool ShowInGoalCounter = false;
    std::vector<Ref<RequestConfig>> RequestsPool;
    float minRequestCd = 0, maxRequestCd = 0;  // seconds
    float parameter = 0;                       // the first one's is the monkey's cooldown

    DESCRIBE(RegularGuestInfo, (), (GuestId, ShowInGoalCounter, RequestsPool, minRequestCd, maxRequestCd, parameter))
};

struct RegularGuestsConfig {
    std::vector<RegularGuestInfo> GuestInfos;

    DESCRIBE(RegularGuestsConfig, (), (GuestInfos))
};

struct SessionSettings {
    bool useOldRandom = false;
    RequestsSessionSettings PrerequestsForSessionSettings;
    RequestsSessionSettings RequestsForSessionSettings;
    RequestsSessionSettings PostrequestsForSessionSettings;
    std::vector<RequestsCooldownSettings> GuestsRequestCooldowns;
    int guestsInSession = 0;
    int coupleGuestsInSession = 0;  // of them
    int couplesMinRangeSpawn = 1, couplesMaxRangeSpawn = 3;  // single guests before each couple
    Vector3Json veruvoStart{6, 0.4f, -0.2f};
    bool isTutorSetup = false;
    VipGuestInfo vipInfo;
    bool specialRequestsActive = false;
    SpecialRequestsInfo specialRequestsInfo;
    RegularGuestsConfig regularGuestsConfig;
    InspectorInfo inspectorInfo;

    // Calls visit for each request kind that "sessionSetupReferences" may fill, in the order of its entries.
    template <class Visit>
    void VisitRequestKinds(Visit visit);

    DESCRIBE(SessionSettings, (),
             (useOldRandom, PrerequestsForSessionSettings, RequestsForSessionSettings, PostrequestsForSessionSettings, GuestsRequestCooldowns, guestsInSession,
              coupleGuestsInSession, couplesMinRangeSpawn, couplesMaxRangeSpawn, veruvoStart, isTutorSetup, vipInfo, specialRequestsActive, specialRequestsInfo,
              regularGuestsConfig, inspectorInfo))
};

// "sessionSetupReferences": the names of the request kinds, one for each reference that the settings leave empty.
struct Map {
    std::string UniqGUID;

    DESCRIBE(Map, (), (UniqGUID))
};

struct MappingContainer {
    std::vector<Map> Mapping;

    DESCRIBE(MappingContainer, (), (Mapping))
};

template <class Visit>
void SessionSettings::VisitRequestKinds(Visit visit) {
    for (RequestsSessionSettings* stage : {&PrerequestsForSessionSettings, &RequestsForSessionSettings, &PostrequestsForSessionSettings})
        for (RequestCount& row : stage->RequestsForSession) {
            visit(row.Request);
            for (AdditionalRequestCount& additional : row.AdditionalRequests) visit(additional.Request);
        }
    for (RegularGuestInfo& guest : regularGuestsConfig.GuestInfos)
        for (Ref<RequestConfig>& kind : guest.RequestsPool) visit(kind);
}
