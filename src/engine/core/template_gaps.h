#pragma once

#include <string>

#include "engine/core/geometry.h"
#include "engine/core/json.h"

// What a template leaves open. It lists in "with" what has a usual value, and whoever starts from it says the rest:
// "{picture}_2" with {"picture": "art/hotel/drinks"} becomes "art/hotel/drinks_2". A text that is nothing but a gap
// becomes whatever is given, such as a list. "{levels/0}" is its first entry; the last one stands for all that would follow.
// Names of members may have gaps, too: "{station}": {...} is a component whose class the user chooses.

// Throws DataError where nothing fills a gap.
Json FillGaps(const Json& node, const Json& values, const std::string& source);

// The layout of a picture: a JSON file of the artist's, in pixels of the 1920 x 1080 picture from its upper left corner.
// Names of pictures in it become paths.
Json ReadLayout(const std::string& path);

Vec2 PlaceInPicture(Vec2 pixel);  // in the world

// What has a "box" in a layout stands on its "foot", or else in the middle of the box at the height "sort". Adds how its
// picture lies there, in units of the world: "pivot", "size", "middle" and "feet".
void AddOutline(Json& values);
