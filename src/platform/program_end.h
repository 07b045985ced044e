#pragma once

// The program's end doesn't wait for slow servers.
class ProgramEnd {
public:
    static void Begin();
    static bool HasPassed(double grace);  // by so many seconds
};
