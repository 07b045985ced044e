#pragma once

#include <vector>

// A corner of a floor, on a fine grid: whole numbers leave no doubt about which side of a line it is on.
struct GridPoint {
    int x = 0, y = 0;
    bool operator==(const GridPoint&) const = default;
};
using GridOutline = std::vector<GridPoint>;

// Makes one outline of a floor and its holes, by cuts that lead from hole to hole and out. Runs clockwise.
GridOutline CutOpen(GridOutline floor, std::vector<GridOutline> holes);

// Gives each outline the corners that others have on its edges: only whole edges connect two floors.
void ShareCorners(std::vector<GridOutline>& outlines);
