#pragma once

// A split test: some players get a variant of the game, and it is measured which one they like better.
class GameBehavior {
public:
    virtual ~GameBehavior() = default;

    bool isTesting = false;  // the player takes part
    bool Enabled = false;    // what the test tries out is on
    int CurrentVariant = 0;  // the player's group by its number
};

// A test that is over. Its class stays, but nobody finds it any more.
class RetiredBehavior : public GameBehavior {};
