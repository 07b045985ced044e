#pragma once

#include <vector>

#include "engine/core/ref.h"

class GuestRoom;

// Offers to clean a room at once, for gems, when the hotel is stuck. It doesn't offer anything yet.
class InstantCleaningController {
public:
    explicit InstantCleaningController(const std::vector<Ref<GuestRoom>>& /*rooms*/) {}

    void Subscribe() {}
    void Unsubscribe() {}
    void Reset() {}
};
