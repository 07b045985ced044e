#pragma once

#include <string>
#include <vector>

// What doesn't fit together in the hotels of data/levels/hotels.json: wishes that no station makes or that come before it
// opens, stations without an upgrade, or one before another, calls that nobody answers. Looks at the files that
// tools/write_tables has written.
std::vector<std::string> CheckHotels();
