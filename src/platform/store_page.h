#pragma once

#include <string>

#include "engine/core/bind.h"

// The game's page in the store, where players get updates and rate it.
class StorePage {
public:
    static void Open();
    static void OpenOther(const std::string& game);

    // The store's own dialog for rating the game without leaving it. The store decides whether it may be shown now.
    static void RequestReview(Action<bool> isPossible);
    static void AskForReview();
};
