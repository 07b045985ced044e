#pragma once

// What all kinds of products do to the wallet when they are granted.
namespace purchase_marks {

void MarkFirstPurchase();
void MarkForCascade();        // who pays early gets no cascade reward
void AddPaidGems(int count);  // the first ones that a player buys come double

}  // namespace purchase_marks
