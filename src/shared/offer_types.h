/*
 * Defines two independent choices for an offer: the look of its panel and the special thing it
 * brings.
 */
#pragma once

#include "engine/core/describe.h"

// How the panel of an offer looks.
enum class OfferGraphicSet {
    // Base is 0, so a zero-initialized value means the plain set.
    Base, PellarinSkinBlack, BubbleGum, Clock, RedPanda, Shopping, Mexican, IslandPhotobooth, ForestLakeBinoculars, SakuraManeki,
    HoneymoonUkulele, PellarinSkinGod, CastleChristmasTree, CastleChristmasDecor, SubmarinePearlVending, ArabianNightSkin, CastleSkin,
    ForestLakeSkin, HoneymoonSkin, SubmarineSkin, SakuraLeafSkin, OffInspector, MiniGameTokens,
};
DESCRIBE_ENUM(OfferGraphicSet, Base, PellarinSkinBlack, BubbleGum, Clock, RedPanda, Shopping, Mexican, IslandPhotobooth, ForestLakeBinoculars,
              SakuraManeki, HoneymoonUkulele, PellarinSkinGod, CastleChristmasTree, CastleChristmasDecor, SubmarinePearlVending, ArabianNightSkin,
              CastleSkin, ForestLakeSkin, HoneymoonSkin, SubmarineSkin, SakuraLeafSkin, OffInspector, MiniGameTokens);

// What an offer brings besides resources and boosters.
enum class UniqueRewards {
    // There is no None: 0 is already PellarinSkinBlackCostume, so an offer without a special
    // reward has to be expressed in some other way. The numbers don't follow those of
    // OfferGraphicSet either: BubbleGum is 2 there, BubbleGumMachine is 4 here.
    PellarinSkinBlackCostume, RecomendedUpgrade, ClockPassive, PandaPet, BubbleGumMachine, PellarinSkinGodCostume, PellarinSkinGodShoes,
    ChristmasGraphics, GirlSkinBlackCostume, OffInspectorWestRoad, OffInspectorIsland,
};
DESCRIBE_ENUM(UniqueRewards, PellarinSkinBlackCostume, RecomendedUpgrade, ClockPassive, PandaPet, BubbleGumMachine, PellarinSkinGodCostume,
              PellarinSkinGodShoes, ChristmasGraphics, GirlSkinBlackCostume, OffInspectorWestRoad, OffInspectorIsland);
