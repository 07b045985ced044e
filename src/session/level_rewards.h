#pragma once

struct LevelEarnings;

// What the player gets for a won level, as the session and the profile are now.
class LevelRewards {
public:
    static int GiveGold(const LevelEarnings& earnings, bool isHardLevel);  // says how much

    // Keys of the permanent hotel. Players who don't know yet what they are for get them without a word: then it says false.
    static bool GiveKeys(int starsBefore);

    // Players who have paid see the offer to double a reward less often.
    static void CountLevelOfPayer(int levelInHotel, bool isHardLevel);
    static bool IsDoublingOffered(bool alsoAtFirst);
};
