#pragma once

// What somebody does between two levels, by the prices and waits of the real game.

// Opens the chapter's chest, receives what was delivered, and takes what the game gives away: the day's gift, the
// wheel's free turns, and what his hotels have earned.
void TakeWhatIsThere();

// Upgrades first, as many as he can pay; what he won't need for the next one makes the hotel prettier.
void GoShopping(bool followsAdvice);

// One pack of each kind that he has run out of.
void BuyBoosters();

int CountBoughtUpgrades();  // in this hotel or live event, those on their way too
