#pragma once

#include <functional>

#include "engine/core/bind.h"

// Work that must not stop a frame. Everything else in the game lives on the main thread.
class Jobs {
public:
    // Runs `work` on a worker thread, then `done` on the main thread, at the start of a later frame.
    static void Run(std::function<void()> work, Action<> done = {});

    // Work that mostly waits, such as for a server. It has threads of its own and can't hold up the rest.
    static void RunWaiting(std::function<void()> work);

    // Calls it on the main thread, at the start of its next frame. From any thread.
    static void OnMainThread(std::function<void()> call);

    // Scripted runs wait here before each frame, so that work takes no game time and no luck.
    static void WaitForAll();

    // Small jobs of one kind that must stay in order, such as writes to the disk.
    static void RunInOrder(std::function<void()> work);
    static void WaitForOrdered();
};
