#include "services/analytics_manager.h"

void AnalyticsManager::SetUserProperty(Text, Text) {}
void AnalyticsManager::TimerEvent(int, int, int, int, int) {}
void AnalyticsManager::SendCustomEvent(Text) {}
void AnalyticsManager::SendCustomSplitTestEvent(Text, const Parameters&) {}
void AnalyticsManager::SendEventRealPurchase(Text, Text, Text, double, int, Text, Text, Text, Text) {}
void AnalyticsManager::SendEventOfferOpen(Text, Text, Text, Text, Text, Text) {}
void AnalyticsManager::SendEventOfferPurchase(Text, Text, Text, Text, Text, Text) {}
void AnalyticsManager::SendEventDecorationPurchase(Text, Text, Text, Text, Text, Text) {}
void AnalyticsManager::SendEventBubbleGumPurchase() {}
void AnalyticsManager::SendEventRewardedStart(Text, float) {}
void AnalyticsManager::SendEventRewardedFinish(Text, int, Text, Text, Text) {}
void AnalyticsManager::SendEventRewardedWatchedDay0(int) {}
void AnalyticsManager::SendEventTutorialStepCompleted(Text) {}
void AnalyticsManager::SendEventDialogSpeed(Text, Text) {}
void AnalyticsManager::SendEventLevelStarted(int, Text, Text, Text, bool) {}
void AnalyticsManager::SendEventLevelCompleted(int, Text, Text, Text, bool) {}
void AnalyticsManager::SendEventProgress(Text, Text, int, Text, Text, Text, Text, Text, Text, Text) {}
void AnalyticsManager::SendEventLevelFailed(int, Text, Text, Text, bool) {}
void AnalyticsManager::SendEventLevelExited(int, Text, bool) {}
void AnalyticsManager::SendEventGuestCurrency(Text, Text, Text, Text) {}
void AnalyticsManager::SendEventMechanicsUnlock(Text, Text, Text, Text, Text) {}
void AnalyticsManager::SendEventOfferSkin(Text, Text, Text, Text, Text) {}
void AnalyticsManager::SendEventPetGumTest(Text, Text, Text, Text, Text) {}
void AnalyticsManager::SendEventLocationReached(HotelName) {}
void AnalyticsManager::SendEventLevel30Reached() {}
void AnalyticsManager::SendEventGameEventStartInfo(Text, Text, int) {}
void AnalyticsManager::SendEventPermanentHotel(Text, Text, Text, Text) {}
void AnalyticsManager::SendEventClock(Text, Text, Text, Text, Text) {}
void AnalyticsManager::SendEventHardSpendDuringTimer(Text) {}
void AnalyticsManager::DialogComplete() {}
void AnalyticsManager::SendEventGemsUsed(Text, int, int, int, Text, Text, Text) {}
void AnalyticsManager::SendEventSpendCurrency(ResourceType, Text, int, int, int, Text, Text) {}
void AnalyticsManager::SendEventGetCurrency(ResourceType, Text, int, int, int, Text, Text) {}
