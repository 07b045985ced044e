#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/callbacks.h"
#include "gameplay/characters/behaviorable_entity.h"
#include "gameplay/requests/guest_request_data.h"
#include "shared/emotion.h"

class Request;
class RequestBubbleView;

// A character with moods and requests: a guest, one of the staff, a pet, the monkey.
class Personality : public BehaviorableEntity {
public:
    Callbacks<Request&> OnRequestUpdate;  // its state or its lock changed
    Callbacks<Request&> OnRequestDecay;   // its patience reached another stage, or nears the end of one
    std::shared_ptr<Request> request;     // the current one, or the last
    Ref<RequestBubbleView> attachedBubble;
    Callbacks<> onBubbleAttached;
    Ref<SceneObject> graphicTag;          // what tutorials point at
    float patience = 1;                   // how long it waits, as a share of what the kinds of its requests say

    bool IsAsking() const;     // its request is open
    bool CanBeServed() const;  // its request is open, and not locked

    virtual void PlayEmote(Emotion emotion);
    virtual void PlayEmote(const std::string& name);
    void SetDefaultSpeed();
    void StopMovement(bool state);
    bool IsLookingOnRight() const;
    void LookTowards(const SceneObject& target);

    // The three lists that the "Logic" tree works through. A list that is missing leaves the tree as it is.
    void FillRequests(std::optional<GuestRequests> pre, std::optional<GuestRequests> main, std::optional<GuestRequests> post);
    void GiveRequestsToAnotherPerson(Personality& person);
    bool HasAdditionalRequestOfType(const RequestConfig& kind) const;  // comes on top of the current main request

protected:
    void Wake() override;

    float sessionDefaultSpeed = 0;  // what the level began with

private:
    void DropBubble();

    std::optional<GuestRequests> preRequests, mainRequests, postRequests;

    DESCRIBE(Personality, (BehaviorableEntity), (graphicTag, (void(Emotion)) PlayEmote, SetDefaultSpeed, StopMovement))
};
