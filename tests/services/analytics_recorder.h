/*
 * Registers two test providers with the analytics manager and keeps what they are told as plain
 * lines, so that a test can compare whole lists of events. Both write to one shared list, each
 * line beginning with its provider's name. Connect has to come first, as it registers the
 * providers, empties the list and creates the manager; Take then hands over the lines of the
 * provider "1 " and leaves the list empty.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/core/scene_object.h"
#include "engine/core/text.h"
#include "framework/config/service_configs.h"
#include "framework/core/log.h"
#include "profile/analytics_node.h"
#include "services/analytics_manager.h"

// An analytics service that writes down what it is told.
class AnalyticsRecorder : public IAnalyticsProvider {
public:
    // Static, because the providers are built by the factories below and a test never holds one of
    // them.
    static inline std::vector<std::string> told;

    // Two of them, of which the second one was there first.
    static AnalyticsManager& Connect() {
        // Two separate bits, 1024 and 2048, so that their sum 3072 in UsingAnalytics switches on
        // both.
        static constexpr int First = 1 << 10, Second = 1 << 11;
        AnalyticsManager::AddProvider(Second, [] { return Make("2 "); });
        AnalyticsManager::AddProvider(First, [] { return Make("1 "); });
        // The list outlives a single test, so the lines of the one before are dropped here.
        told.clear();
        AnalyticsConfigManager::Main().UsingAnalytics = First | Second;
        return SceneObject::Create("Analytics").AddComponent<AnalyticsManager>();
    }
    // Without what the second one was told.
    static std::vector<std::string> Take() {
        std::vector<std::string> taken;
        // The exchange empties the list, lines of the second provider included, so the next Take
        // begins where this one ended. "1 start FreeLife" becomes "start FreeLife", while "2 start
        // FreeLife" is left out.
        for (const std::string& line : std::exchange(told, {}))
            if (line.starts_with("1 ")) taken.push_back(line.substr(2));
        return taken;
    }

    void TimerEvent(int time, int sessions, int days, int minutes, int sessionsSoFar) override {
        std::string event = "time";
        for (const int value : {time, sessions, days, minutes, sessionsSoFar}) event += " " + std::to_string(value);
        Tell(event);
    }
    void SendCustomEvent(Text eventName) override { Tell(eventName); }
    void SendCustomSplitTestEvent(Text eventName, const AnalyticsParameters& parameters) override { Tell(eventName + ": " + Log::GetDictLog(parameters)); }
    // The sum is read from the profile at the moment of the call, so the line also shows whether
    // the purchase had been added before it was reported.
    void SendEventRealPurchase(Text productId, Text, Text, double, int, Text, Text, Text, Text) override {
        Tell(productId + ", in all " + NumberText(AnalyticsNode::Data().AllPurchasesValue));
    }
    void SendEventProgress(Text, Text levelName, int, Text status, Text, Text boosters, Text required, Text reached, Text, Text) override {
        Tell(levelName + " " + status + " " + boosters + " " + required + " " + reached);
    }
    void SendEventOfferPurchase(Text offerId, Text, Text placement, Text, Text, Text) override { Tell(offerId + " bought " + placement); }
    void SendEventRewardedStart(Text placement, float) override { Tell("start " + placement); }
    // As with purchases, the number comes from the profile and not from the arguments: "number 1"
    // means that the video was counted first and reported afterwards.
    void SendEventRewardedFinish(Text reward, int, Text, Text, Text) override {
        Tell("finish " + reward + ", number " + std::to_string(AnalyticsNode::Data().RewardedVideoWatched));
    }
    void SendEventTutorialStepCompleted(Text step) override { Tell("learned " + step); }
    void SendEventDialogSpeed(Text id, Text readability) override { Tell(id + " " + readability); }
    void SendEventGuestCurrency(Text variant, Text source, Text chanceCount, Text conversion) override {
        Tell(variant + " " + source + " " + chanceCount + " " + conversion);
    }
    void SendEventRewardedWatchedDay0(int count) override { Tell("day 0: " + std::to_string(count)); }

private:
    static std::unique_ptr<IAnalyticsProvider> Make(const char* name) {
        auto recorder = std::make_unique<AnalyticsRecorder>();
        recorder->name = name;
        return recorder;
    }
    void Tell(const std::string& what) { told.push_back(name + what); }

    std::string name;
};
