#pragma once

#include <memory>

#include "engine/core/asset.h"
#include "engine/draw/picture.h"
#include "engine/trees/tree_asset.h"
#include "gameplay/requests/request_setup.h"
#include "shared/hotel_position.h"

class BehavioralRequest;
class Personality;
class Request;

// A kind of request: data/requests/NAME.json, {"class": "CheckInConfig", fields}. The name is its identity.
class RequestConfig : public Asset {
public:
    virtual std::shared_ptr<Request> CreateRequest(Personality& person) = 0;

    // The kind with this name, or none.
    static RequestConfig* Find(const std::string& name);

private:
    DESCRIBE(RequestConfig, (Asset), ())
};

// A kind whose requests run a tree.
class BehavioralRequestConfig : public RequestConfig {
public:
    Ref<Picture> requestIcon;
    RequestSetup requestSetup;
    HotelPosition employee = HotelPosition::Pellarin;
    RequestsBubbleAttachTarget bubbleAttachTarget = RequestsBubbleAttachTarget::Guest;
    RequestsBubbleOverride bubbleOverride = RequestsBubbleOverride::None;
    bool isUniqPerPerson = false;
    float minWaitBeforeStartRequest = 0, maxWaitBeforeStartRequest = 0;
    Ref<TreeAsset> behaviorAsset;

protected:
    // A new request with everything that all kinds have.
    template <class TRequest>
    std::shared_ptr<TRequest> ICreateOrder(Personality& person) {
        auto request = std::make_shared<TRequest>();
        Fill(*request, person);
        return request;
    }

private:
    void Fill(BehavioralRequest& request, Personality& person);

    DESCRIBE(BehavioralRequestConfig, (RequestConfig),
             (requestIcon, requestSetup, employee, bubbleAttachTarget, bubbleOverride, isUniqPerPerson, minWaitBeforeStartRequest, maxWaitBeforeStartRequest,
              behaviorAsset))
};

// A guest's request that is nothing but its tree.
class CustomBehavioralRequest : public BehavioralRequestConfig {
public:
    std::shared_ptr<Request> CreateRequest(Personality& person) override;

    DESCRIBE(CustomBehavioralRequest, (BehavioralRequestConfig), ())
};
