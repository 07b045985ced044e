#pragma once

#include <string>
#include <vector>

#include "profile/profile_node.h"

struct InappSplitTestData {
    std::string OfferId, PlacementId, TestVariantId, ProductId;

    DESCRIBE(InappSplitTestData, (), (OfferId, PlacementId, TestVariantId, ProductId))
};

struct RecommendationsDataContainer {
    std::vector<InappSplitTestData> Items, Sets;

    DESCRIBE(RecommendationsDataContainer, (), (Items, Sets))
};

// What the recommendation service last said. Its manager writes it.
class RecommendationsNode : public ProfileNode<RecommendationsDataContainer, RecommendationsNode> {
public:
    static RecommendationsDataContainer GetDefaultData() { return {}; }
    static void Join(RecommendationsDataContainer&, const RecommendationsDataContainer&) {}  // asked for at each start
};
