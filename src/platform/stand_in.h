#pragma once

#include <functional>
#include <string>
#include <string_view>

// Stands in for a service that only a phone has: the cloud, the store, videos. It answers each request exactly once, on a
// later frame, also while the game is paused. A script or a test says how: "service cloud late 3".
class StandIn {
public:
    enum class Mood { Ok, Fail, Silent };
    enum class Outcome { Ok, Failed, TimedOut };

    explicit StandIn(std::string name);
    ~StandIn();
    StandIn(const StandIn&) = delete;
    StandIn& operator=(const StandIn&) = delete;

    // Says how the request ends: at once, late, or when its time is over. Seconds of real time.
    void Answer(double timeout, std::function<void(Outcome)> answer) const;

    const std::string& Name() const { return name; }
    double Delay() const { return delay; }
    bool IsPrompt() const { return mood == Mood::Ok && delay == 0; }

    static bool Set(std::string_view name, Mood mood, double delay = 0);  // false if there is none of that name

private:
    std::string name;
    Mood mood = Mood::Ok;
    double delay = 0;
};
