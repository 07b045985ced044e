#pragma once

#include <optional>
#include <string>

// The level catalogue of a group of players, "NewBalanceBehavior/B_newbalance": the usual one with what
// data/levels/catalogues.json says about it. As text, like one that was downloaded; none if nothing differs.
std::optional<std::string> MakeCatalogueVariant(const std::string& path);

// How many levels must be won before an offer, where hotels are shorter.
int LevelsBeforeOffer(int usual);
