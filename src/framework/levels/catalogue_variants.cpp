#include "framework/levels/catalogue_variants.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/base/files.h"
#include "engine/core/json.h"
#include "engine/core/register.h"
#include "framework/levels/level_config.h"
#include "framework/levels/level_config_manager.h"
#include "framework/util/helper.h"

namespace {

// How a catalogue that a split test brings differs from the usual one.
struct CatalogueVariant {
    float targets = 1;                // of all levels, as shares of the usual ones
    std::map<HotelName, int> levels;  // how many of the first difficulty stay, in hotels that get shorter

    DESCRIBE(CatalogueVariant, (), (targets, levels))
};
REGISTER(CatalogueVariant);

// The last gift is given at the new end.
void EndChapter(ChapterSettings& chapter, int levels) {
    chapter.Levels.resize(static_cast<std::size_t>(levels));
    for (GiftSettings& gift : chapter.Gifts)
        if (gift.IsFinalGift) gift.Level = levels;
    std::erase_if(chapter.Gifts, [&](const GiftSettings& gift) { return gift.Level > levels || (gift.Level == levels && !gift.IsFinalGift); });
}

void Shorten(DifficultyChapters& difficulty, int levels) {
    difficulty.LevelsLeftOut = LevelCount(difficulty.Chapters) - levels;
    for (ChapterSettings& chapter : difficulty.Chapters) {
        const int stay = std::min(levels, static_cast<int>(chapter.Levels.size()));
        if (stay < static_cast<int>(chapter.Levels.size())) EndChapter(chapter, stay);
        levels -= stay;
    }
    std::erase_if(difficulty.Chapters, [](const ChapterSettings& chapter) { return chapter.Levels.empty(); });
}

void Change(LevelConfig& catalogue, const CatalogueVariant& variant) {
    for (LocationSettings& hotel : catalogue.Locations) {
        if (const auto levels = variant.levels.find(hotel.Name); levels != variant.levels.end()) Shorten(hotel.Difficulties.front(), levels->second);
        // Whatever hotel opens with its end.
        if (const auto before = variant.levels.find(hotel.LocationUnlockProgress._locationName); before != variant.levels.end())
            hotel.LocationUnlockProgress._levelInHardness = std::min(hotel.LocationUnlockProgress._levelInHardness, before->second + 1);
        for (DifficultyChapters& difficulty : hotel.Difficulties)
            for (ChapterSettings& chapter : difficulty.Chapters)
                for (LevelSettings& level : chapter.Levels)
                    level.GoalTargetValue = std::max(1, static_cast<int>(static_cast<float>(level.GoalTargetValue) * variant.targets));
    }
}

}  // namespace

std::optional<std::string> MakeCatalogueVariant(const std::string& path) {
    const std::string place = "data/levels/catalogues.json";
    const Json variants = ParseJson(Resources::ReadText("levels/catalogues", ".json").value_or("{}"), place);
    const std::optional<std::string> usual = Helper::LoadBuiltFile(LevelConfigManager::ResourcesFolder());
    if (!variants.contains(path) || !usual) return std::nullopt;
    auto catalogue = FromJson<LevelConfig>(ParseJson(*usual, place)["_localInstance"], place);
    catalogue.Version = path.substr(path.rfind('/') + 1);  // reports tell the groups apart by it
    Change(catalogue, FromJson<CatalogueVariant>(variants[path], place + ": " + path));
    Json json;
    ValueTypeOf<LevelConfig>().Write(&catalogue, json["_localInstance"]);
    return json.dump();
}

// A third fewer, and from the second hotel on as many fewer as the first one lacks. What comes in the first days stays there.
int LevelsBeforeOffer(int usual) { return usual < 10 ? usual : usual - std::min((usual + 2) / 3, 14); }
