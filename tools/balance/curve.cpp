/*
 * Puts the stories of single levels together into averages and draws these as charts in one
 * picture. Average first sums up and then divides, and TargetFor reads a score off the sorted list
 * that it leaves. DrawCurve paints from back to front: the aims, then axes and curves, then the
 * customers' names. Averages are indexed by customer and then by level, aims by level and then by
 * customer, and the customer's index picks the colour in both.
 */
#include "balance/curve.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/camera.h"
#include "engine/draw/memory_target.h"
#include "engine/draw/painter.h"
#include "engine/draw/screen.h"
#include "engine/draw/text_layout.h"

namespace {

constexpr int Width = 1600, Height = 1200;
constexpr Color Ground{1, 0.97f, 0.9f, 1}, Ink{0.36f, 0.23f, 0.17f, 1}, Faint{0.36f, 0.23f, 0.17f, 0.15f};
// One for each entry of Customers, in the same order. The index isn't checked, so a new customer
// needs a new colour here.
constexpr Color Colors[]{{0.24f, 0.55f, 0.2f, 1}, {0.13f, 0.5f, 0.6f, 1}, {0.85f, 0.42f, 0.2f, 1}, {0.6f, 0.45f, 0.65f, 1},
                         {0.9f, 0.7f, 0.15f, 1},  {0.2f, 0.3f, 0.7f, 1},  {0.45f, 0.45f, 0.45f, 1}};

// A chart with an axis to each side, in units of a pixel, y up.
struct Chart {
    const char* title;
    // The field that the curve shows. As a pointer to a member, it lets one Draw serve every
    // chart.
    float LevelAverage::*value;
    float scale;  // what is written beside the axis for 1
    const char* unit;
    Box area;
};
// An area is given as left, bottom, width and height. The topmost one reaches from 840 to 1100,
// which leaves 100 pixels for its title and the names.
constexpr Chart Charts[]{
    {"First tries won, and how many should be", &LevelAverage::wins, 100, " %", {110, 840, 1440, 260}},
    {"Patience that guests had left", &LevelAverage::timeLeft, 100, " %", {110, 460, 1440, 260}},
    {"Gold for a win", &LevelAverage::earned, 1, "", {110, 80, 1440, 260}},
};

class Drawer {
public:
    Drawer() : target(Width, Height), painter(target, {Width, Height}) {
        Screen::SetSize(Width, Height);
        target.Clear(Ground);
        // Looking at the middle, 800 by 600, with half the height to each side makes one unit a
        // pixel and puts the origin at the lower left.
        painter.Look({{Width / 2.0f, Height / 2.0f}, Height / 2.0f});
    }

    void Write(const std::string& text, const Box& area, float size, Color color, TextStyle::Align align = TextStyle::Align::Center) {
        TextLayout layout;
        layout.Set(text, {.size = size, .color = color, .align = align, .wrap = false}, area);
        painter.Draw(layout, {});
    }
    void Line(Vec2 from, Vec2 to, float width, Color color) {
        const float degrees = std::atan2(to.y - from.y, to.x - from.x) * 180 / 3.14159265f;
        // The line is a box along the x axis, with half its width below the axis; the transform
        // turns it and moves its start to from.
        painter.FillBox(Transform2D::From(from, degrees, {1, 1}), {0, -width / 2, Distance(from, to), width}, color);
    }
    void Dot(Vec2 place, Color color) { painter.FillBox({}, {place.x - 5, place.y - 5, 10, 10}, color); }
    void Save(const std::string& file) { target.Read().SavePng(file); }

private:
    MemoryTarget target;
    Painter painter;
};

// 0.37 becomes 0.4, 430 becomes 500: the axis ends at a round number.
float RoundUp(float value) {
    // The unit is the power of ten at or below the value: 0.1 for 0.37, 100 for 430. The lower
    // bound keeps the logarithm finite for 0.
    const float unit = std::pow(10.0f, std::floor(std::log10(std::max(value, 0.01f))));
    return std::ceil(value / unit) * unit;
}

// The aims beside what came out: a bar across where a curve should pass.
void DrawAims(Drawer& drawer, const Box& area, const std::vector<std::vector<int>>& aims) {
    // The bars stand under their curve points only if aims has as many levels as the averages,
    // because Draw divides the same width by its own count.
    const float step = area.width / static_cast<float>(aims.size());
    for (std::size_t level = 0; level < aims.size(); level++)
        for (std::size_t skill = 0; skill < aims[level].size(); skill++) {
            const Vec2 middle{area.x + step * (static_cast<float>(level) + 0.5f), area.y + area.height * static_cast<float>(aims[level][skill]) / 100};
            drawer.Line(middle - Vec2{18, 0}, middle + Vec2{18, 0}, 5, Colors[skill].WithAlpha(0.5f));
        }
}

void Draw(Drawer& drawer, const Chart& chart, const std::vector<std::vector<LevelAverage>>& averages) {
    constexpr int Lines = 4;
    const Box& area = chart.area;
    float highest = 0;
    // One maximum over all customers, so that their curves share an axis and can be compared.
    for (const auto& levels : averages)
        for (const LevelAverage& level : levels) highest = std::max(highest, level.*chart.value);
    highest = RoundUp(highest);

    drawer.Write(chart.title, {area.x, area.Top() + 12, area.width, 40}, 30, Ink, TextStyle::Align::Left);
    // Lines counts the gaps, so there is one rule more. An axis that ends at 0.8 gets the labels
    // 0, 20, 40, 60 and 80 %.
    for (int i = 0; i <= Lines; i++) {
        const float y = area.y + area.height * static_cast<float>(i) / Lines;
        drawer.Line({area.x, y}, {area.Right(), y}, i == 0 ? 3 : 2, i == 0 ? Ink : Faint);
        // Only the label is rounded: on an axis up to 0.5 the first rule above the ground says 13
        // % and lies at 12.5.
        const int label = static_cast<int>(std::lround(highest * chart.scale * static_cast<float>(i) / Lines));
        drawer.Write(std::to_string(label) + chart.unit, {0, y - 15, area.x - 12, 30}, 22, Ink, TextStyle::Align::Right);
    }
    // Average makes all rows equally long, so the first one speaks for all; there must be at least
    // one level. Ten levels give a step of 144 pixels, and the first point lies 72 from the axis.
    const float step = area.width / static_cast<float>(averages[0].size());
    for (std::size_t level = 0; level < averages[0].size(); level++)
        drawer.Write(std::to_string(level + 1), {area.x + step * (static_cast<float>(level) + 0.5f) - 30, area.y - 38, 60, 30}, 22, Ink);
    for (std::size_t skill = 0; skill < averages.size(); skill++) {
        const std::vector<LevelAverage>& levels = averages[skill];
        // Customers who didn't play have a row of zeros too, which would look like a curve along
        // the ground.
        if (levels[0].players == 0) continue;
        const auto place = [&](std::size_t level) {
            // A value of 0.2 on an axis up to 0.4 lies halfway up, 130 of 260 pixels.
            return Vec2{area.x + step * (static_cast<float>(level) + 0.5f), area.y + area.height * levels[level].*chart.value / highest};
        };
        for (std::size_t level = 0; level < levels.size(); level++) {
            if (level > 0) drawer.Line(place(level - 1), place(level), 4, Colors[skill]);
            drawer.Dot(place(level), Colors[skill]);
        }
    }
}

}  // namespace

int LevelAverage::TargetFor(float share) const {
    if (scores.empty()) return 0;
    // Needs the scores sorted with the best first. Of 5 scores a share of 0.5 gives 2.5, rounded
    // up to 3, so the third best is the target. A share of 0 takes the best score; a share above 1
    // isn't allowed, as it would lead past the end.
    const float reached = std::ceil(share * static_cast<float>(scores.size()));
    return scores[static_cast<std::size_t>(std::max(reached, 1.0f)) - 1];
}

std::vector<std::vector<LevelAverage>> Average(std::span<const LevelStory> stories, int course) {
    std::vector<std::vector<LevelAverage>> averages(std::size(Customers));
    for (const LevelStory& one : stories) {
        if (one.course != course) continue;
        // All rows grow together, so each customer has an entry for each level that occurs, in
        // whatever order the stories come.
        for (auto& row : averages) row.resize(std::max(row.size(), static_cast<std::size_t>(one.level) + 1));
        LevelAverage& average = averages[static_cast<std::size_t>(one.customer)][static_cast<std::size_t>(one.level)];
        average.players++;
        average.seconds += one.seconds;
        average.timeLeft += one.timeLeft;
        average.days += one.days;
        for (const auto& [sum, value] : {std::pair(&average.gold, one.gold),
                                         {&average.gems, one.gems},
                                         {&average.silver, one.silver},
                                         {&average.keys, one.keys},
                                         {&average.upgrades, one.upgrades}})
            *sum += static_cast<float>(value);
        average.losses = std::max(average.losses, one.losses);
        average.scores.push_back(one.score);
        // The story tells of the first try, so a level won later adds neither to wins nor to
        // earned.
        if (one.isWon) average.wins++, average.earned += static_cast<float>(one.earned);
    }
    for (auto& row : averages)
        for (LevelAverage& average : row) {
            // Entries without players are divided by 1 and stay 0.
            const float count = static_cast<float>(std::max(average.players, 1));
            // Must come before the loop below turns wins into a share. If 2 of 4 players won and
            // got 300 together, earned becomes 150, and only then wins becomes 0.5.
            average.earned /= std::max(average.wins, 1.0f);
            for (float* sum : {&average.wins, &average.seconds, &average.timeLeft, &average.days, &average.gold, &average.gems, &average.silver,
                               &average.keys, &average.upgrades})
                *sum /= count;
            std::ranges::sort(average.scores, std::greater());
        }
    return averages;
}

void DrawCurve(const std::vector<std::vector<LevelAverage>>& averages, const std::vector<std::vector<int>>& aims, const std::string& file) {
    Drawer drawer;
    // Drawn first, so that the curves lie over the aims.
    DrawAims(drawer, Charts[0].area, aims);
    for (const Chart& chart : Charts) Draw(drawer, chart, averages);
    // Names are set from the right, the last customer first, so that they read in the order of
    // Customers. The first one set begins at 1550 - 130 = 1420, and customers without players take
    // up no room.
    float right = Width - 50;
    for (std::size_t skill = averages.size(); skill-- > 0;)
        if (averages[skill][0].players > 0) drawer.Write(Customers[skill].name, {right -= 130, Height - 54, 130, 40}, 26, Colors[skill]);
    drawer.Save(file);
}
