#pragma once

// The program's end doesn't wait for slow servers.
class ProgramEnd {
public:
    static void Watch();                  // by whoever has just begun to wait for one, on the main thread
    static bool HasPassed(double grace);  // by so many seconds
};
