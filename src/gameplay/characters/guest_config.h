#pragma once

#include <deque>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/asset.h"
#include "engine/core/geometry.h"

class Guest;
class SceneObject;
class Puppet;

// A kind of guest: data/guests/NAME.json, {"class": "GuestConfig", fields}.
class GuestConfigBasic : public Asset {
public:
    virtual Guest& SpawnGuest(Vec2 position) = 0;
    virtual GuestConfigBasic* GetGuestBase() = 0;  // itself, or another kind in its place

    DESCRIBE(GuestConfigBasic, (Asset), ())
};

class GuestConfig : public GuestConfigBasic {
public:
    Ref<SceneObject> guestView;  // the figure
    float guestSpeed = 3;

    Guest& SpawnGuest(Vec2 position) override;
    GuestConfigBasic* GetGuestBase() override { return this; }

protected:
    Guest& Spawn(const SceneObject& sample, Vec2 position);  // a copy of the sample, with this figure, dressed

private:
    void GiveSkin(Puppet& figure);

    std::map<std::string, std::deque<std::string>> visualSkinsPool;  // skins still to use, by the figure's name

    DESCRIBE(GuestConfig, (GuestConfigBasic), (guestView, guestSpeed))
};

class VipGuestConfig : public GuestConfig {
public:
    int GoldMultiplier = 1;
    float patience = 1;  // as a share of other guests'

    Guest& SpawnGuest(Vec2 position) override;

    DESCRIBE(VipGuestConfig, (GuestConfig), (GoldMultiplier, patience))
};

// Two figures, one guest.
class CoupleGuestConfig : public GuestConfig {
public:
    Guest& SpawnGuest(Vec2 position) override;

    DESCRIBE(CoupleGuestConfig, (GuestConfig), ())
};

// Hands out other kinds, each once before any comes again.
class GuestsPool : public GuestConfigBasic {
public:
    std::vector<Ref<GuestConfigBasic>> guestConfigsPool;

    Guest& SpawnGuest(Vec2 position) override;
    GuestConfigBasic* GetGuestBase() override;
    void Randomize();

private:
    std::deque<Ref<GuestConfigBasic>> randomizedPool;

    DESCRIBE(GuestsPool, (GuestConfigBasic), (guestConfigsPool))
};
