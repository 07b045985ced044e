#pragma once

#include <string>

#include "gameplay/requests/request.h"
#include "gameplay/requests/request_config.h"
#include "shared/guest_room_type.h"

class GuestRoom;
class ReceptionPart;

// A guest wants a room, or to pay and leave: the same kind serves both.
class CheckInConfig : public BehavioralRequestConfig {
public:
    Ref<Picture> coupleMoveInIcon;
    Ref<Picture> moveOutIcon;
    GuestRoomType roomType = GuestRoomType::Colorless;  // the wish; VIP marks a VIP's check-in
    bool isStrictRequest = false;                       // no other room will do
    std::string externalPlayableEntityPoint;            // a station that serves it instead of the desk

    std::shared_ptr<Request> CreateRequest(Personality& person) override;

    DESCRIBE(CheckInConfig, (BehavioralRequestConfig), (coupleMoveInIcon, moveOutIcon, roomType, isStrictRequest, externalPlayableEntityPoint))
};

class CheckInRequest : public GuestBehavioralRequest {
public:
    Ref<Picture> moveOutIcon;
    Ref<Picture> coupleMoveInIcon;
    bool moveOut = false;            // it is a check-out
    bool isWantedRoomColor = false;  // the room is as wished
    bool isStrictRequest = false;
    GuestRoomType requestingRoomType = GuestRoomType::Colorless;
    Ref<ReceptionPart> desk;
    std::string externalPlayableEntityPath;

    // The player has picked a room. False, and nothing changes, if there is none.
    bool TryMoveIn(GuestRoom* room);

    void InitBehavior(BehaviorTree& tree, bool overrideEmployee) override;
    ::PlayableEntity* PlayableEntity() const override;
    RequestBonus GetRequestBonuses() override;
    void OnEnd() override;

protected:
    void CalculatePatienceBonus() override;
    void CalculateGoldBonus() override;

private:
    void OnRequestUpdate(Request& request);
    void TryGiveAwayPrerequests();
    void SetWalkHappy(bool happy);

    GuestRoomType roomType = GuestRoomType::Colorless;  // of the room that is given, or was held
    Ref<::PlayableEntity> externalPlayableEntity;
};
