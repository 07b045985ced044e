/*
 * Builds guests from a sample object and a separate view, and chooses which guest comes next.
 * Spawn does the shared work of linking the view to the guest, its movement and its tree; the VIP
 * and couple configs add their own settings to its result. GuestsPool deals its configs from a
 * shuffled queue and refills that when it runs out.
 */
#include "gameplay/characters/guest_config.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/motion/animator.h"
#include "engine/puppets/puppet.h"
#include "engine/trees/behavior_tree.h"
#include "gameplay/characters/cloth_point.h"
#include "gameplay/characters/guest.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/movement/movement_controller.h"

REGISTER(GuestConfigBasic);
REGISTER(GuestConfig);
REGISTER(VipGuestConfig);
REGISTER(CoupleGuestConfig);
REGISTER(GuestsPool);

Guest& GuestConfig::SpawnGuest(Vec2 position) {
    return Spawn(*LocationConfig::Instance()->guestSample, position);
}

Guest& GuestConfig::Spawn(const SceneObject& sample, Vec2 position) {
    SceneObject& object = Instantiate(sample, nullptr, position);
    object.SetName(Name());
    Guest& guest = *object.GetComponent<Guest>();
    SceneObject& view = Instantiate(*guestView, &object, position);
    guest.guestView = &view;
    if (SceneObject* pin = view.Child("BubblePin")) guest.transformAttacher = pin;
    if (Animator* figure = view.GetComponentInChildren<Animator>(true)) {
        // The figure belongs to the view, which is attached here, so animator and item position
        // are set anew from it.
        guest.animator = figure;
        guest.obtainedItemPosition = figure->Object().Child("itemPosition");
    }
    if (MovementController* movement = guest.movementController) {
        movement->SetSpeed(guestSpeed);
        // Has to follow the lines above, which replace guest.animator.
        movement->characterAnimator = guest.animator;
    }
    // If two points share a slotType, the one found last is kept.
    for (ClothPoint* point : view.GetComponentsInChildren<ClothPoint>(true)) guest.clothList[point->slotType] = point;
    for (Puppet* figure : view.GetComponentsInChildren<Puppet>(true)) GiveSkin(*figure);
    // Trees that don't declare GuestView are left as they are.
    if (BehaviorTree* logic = guest.LogicBehavior(); logic && logic->Variables().Has("GuestView")) logic->Variables().Set("GuestView", &view);
    return guest;
}

// Copies of one figure wear all of its clothes once before any come again. The first ones are only there to draw on.
void GuestConfig::GiveSkin(Puppet& figure) {
    std::vector<std::string> skins = figure.Skins();
    // A single skin leaves no choice, so the figure keeps what it has on.
    if (skins.size() < 2) return;
    // A reference to the stored queue, so that what is left carries over to the next figure of the
    // same name.
    std::deque<std::string>& left = visualSkinsPool[figure.Name()];
    if (left.empty()) {
        // From base, default, red and blue, red and blue remain. Two figures get one each, and the
        // third starts a new shuffle.
        skins.erase(skins.begin());
        std::erase(skins, "default");
        Random::Shuffle(skins);
        left.assign(skins.begin(), skins.end());
    }
    // Happens when there was nothing besides the first skin and "default".
    if (left.empty()) return;
    figure.SetSkin(left.front());
    left.pop_front();
}

Guest& VipGuestConfig::SpawnGuest(Vec2 position) {
    Guest& guest = Spawn(*LocationConfig::Instance()->vipGuestSample, position);
    guest.isVip = true;
    guest.GoldMultiplier = GoldMultiplier;
    guest.patience = patience;
    return guest;
}

Guest& CoupleGuestConfig::SpawnGuest(Vec2 position) {
    Guest& guest = Spawn(*LocationConfig::Instance()->guestSample, position);
    guest.isCouple = true;
    const std::vector<Puppet*> figures = guest.guestView->GetComponentsInChildren<Puppet>(true);
    if (figures.empty()) return guest;
    // The last puppet of the view is taken as the partner, so the order of the figures in the view
    // matters.
    Animator* partner = figures.back()->Object().GetComponentInChildren<Animator>(true);
    guest.SetPartnerAnimator(partner);
    if (guest.movementController) guest.movementController->partnerAnimator = partner;
    return guest;
}

Guest& GuestsPool::SpawnGuest(Vec2 position) {
    return GetGuestBase()->SpawnGuest(position);
}

GuestConfigBasic* GuestsPool::GetGuestBase() {
    if (randomizedPool.empty()) Randomize();
    // Still empty after a refill means that guestConfigsPool itself has no entries.
    if (randomizedPool.empty()) return nullptr;
    GuestConfigBasic* next = randomizedPool.front();
    randomizedPool.pop_front();
    return next;
}

void GuestsPool::Randomize() {
    const int count = static_cast<int>(guestConfigsPool.size());
    for (int i = 0; i < count; i++) std::swap(guestConfigsPool[i], guestConfigsPool[Random::Range(0, count)]);
    // A copy, so that taking configs from the queue leaves guestConfigsPool whole for the next
    // round. With three entries, each comes once in three calls; the same one can follow itself
    // where two rounds meet.
    randomizedPool.assign(guestConfigsPool.begin(), guestConfigsPool.end());
}
