#pragma once

// How the program treats the memory of its device. Other systems' allocators do all this by themselves.
class Memory {
public:
    static void Prepare();   // first of all, before there are other threads
    static void GiveBack();  // what was used and is free now goes back to the system
};
