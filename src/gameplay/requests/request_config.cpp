/*
 * Registers the request kinds and their data, loads a kind by name, and copies a behavioral kind's
 * settings into each new request; CreateRequest goes through ICreateOrder, which builds the object
 * and hands it to Fill.
 */
#include "gameplay/requests/request_config.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "engine/trees/tree_asset.h"
#include "gameplay/characters/personality.h"
#include "gameplay/requests/guest_request_data.h"
#include "gameplay/requests/request.h"

REGISTER(RequestSetup);
REGISTER(GuestRequestData);
REGISTER(RequestConfig);
REGISTER(BehavioralRequestConfig);
REGISTER(CustomBehavioralRequest);

RequestConfig* RequestConfig::Find(const std::string& name) {
    return Assets::Load<RequestConfig>("requests/" + name);
}

void BehavioralRequestConfig::Fill(BehavioralRequest& request, Personality& person) {
    request.Initialize(person, requestSetup, minWaitBeforeStartRequest, maxWaitBeforeStartRequest, requestIcon, employee, isUniqPerPerson);
    // Later tests of a request's kind, such as the filters and the hotel's lists, compare this
    // reference.
    request.asset = this;
    request.bubbleOverride = bubbleOverride;
    request.attachTarget = bubbleAttachTarget;
    request.externalBehavior = behaviorAsset;
}

std::shared_ptr<Request> CustomBehavioralRequest::CreateRequest(Personality& person) {
    return ICreateOrder<GuestBehavioralRequest>(person);
}
