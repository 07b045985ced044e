/*
 * Measures a whole frame with 20 walking puppets: moving them, running the frame and drawing it
 * into a MemoryTarget. The same lambda runs 60 times as a warm-up and is then timed. The guests
 * are set back from time to time, so they stay on the screen however many rounds are run.
 */
#include <benchmark/benchmark.h>

#include "engine/core/frame.h"
#include "engine/core/scene_object.h"
#include "engine/draw/drawing.h"
#include "engine/draw/memory_target.h"
#include "engine/draw/screen.h"
#include "engine/puppets/puppet.h"

namespace {

// 20 guests, each 200 pixels tall, walk over the screen. Aim: well under 3 ms.
void FrameOf20Puppets(benchmark::State& state) {
    Frame::Reset();
    Screen::SetSize(1280, 720);
    const std::vector<std::string> characters = PuppetBook::Characters();
    std::vector<SceneObject*> guests;
    for (int i = 0; i < 20; i++) {
        SceneObject& guest = *guests.emplace_back(&SceneObject::Create("guest"));
        // Two rows of ten: guest 0 stands at -8, guest 9 at 9 * 1.7 - 8 = 7.3, and guest 10 begins
        // the lower row at -8 again.
        guest.SetPosition({static_cast<float>(i % 10) * 1.7f - 8, i < 10 ? 0.5f : -4.5f});
        guest.SetLocalScale({1.5f, 1.5f});
        Puppet& puppet = guest.AddComponent<Puppet>();
        // Wraps round, so fewer than 20 characters will do, but there must be at least one.
        puppet.SetCharacter(characters[i % characters.size()]);
        puppet.Play(0, "Walk", true);
    }
    MemoryTarget target(1280, 720);
    const auto frame = [&] {
        for (SceneObject* guest : guests) guest->SetPosition(guest->Position() + Vec2{0.01f, 0});
        Frame::Run(1.0 / 60);
        Drawing::Draw(target);
    };
    for (int i = 0; i < 60; i++) frame();
    for (auto _ : state) {
        frame();
        // Guest 0 starts at -8 and gains 0.01 a frame, so after about 200 frames it passes -6 and
        // the whole crowd goes back by 2.
        if (guests[0]->Position().x > -6)
            for (SceneObject* guest : guests) guest->SetPosition(guest->Position() - Vec2{2, 0});
    }
}
BENCHMARK(FrameOf20Puppets)->Unit(benchmark::kMillisecond);

}  // namespace
