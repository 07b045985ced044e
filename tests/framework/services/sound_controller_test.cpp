/*
 * Plays effects, loops and music through SoundController and SoundFXController and looks at the
 * mixer's voices to see what is really heard. Clips load in the background, so a request sounds
 * only after Load has run the jobs and some frames. Several tests act between request and loading
 * on purpose, since a stop or a newer request in that gap must still win. Pauses and ads are
 * brought in through PauseManager and events.
 */
#include "framework/services/sound_controller.h"

#include <set>

#include "engine/base/jobs.h"
#include "engine/draw/screen.h"
#include "engine/sound/audio_mixer.h"
#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "framework/services/pause_manager.h"
#include "framework/services/sound_fx_controller.h"
#include "world.h"

class SoundControllerTest : public WorldTest {
protected:
    // The member sound below is initialised before this body runs, so its two sources can be
    // attached here, ahead of the first request.
    SoundControllerTest() {
        sound.AudioSource = &sound.Object().AddComponent<AudioSource>();
        sound.MusicAudioSource = &sound.Object().AddComponent<AudioSource>();
    }

    // Until every sound that was asked for is there.
    static void Load() {
        // A round finishes the pending jobs and then runs a frame; repeating it also covers jobs
        // that such a frame starts.
        for (int i = 0; i < 3; i++) {
            Jobs::WaitForAll();
            RunFrame();
        }
    }

    static int Playing(const std::string& clip) {
        int count = 0;
        // Adds 1 for a voice with this clip, whichever source it belongs to.
        for (const Voice& voice : AudioMixer::Voices()) count += voice.clip == clip;
        return count;
    }

    SoundController& sound = SceneObject::Create("sound").AddComponent<SoundController>();
};

TEST_F(SoundControllerTest, EffectsSoundOnceTheyHaveLoaded) {
    SoundFXController::Play(SoundType::Unknown);
    SoundFXController::Play(SoundType::LevelSuccess);
    // Two requests made during loading are both kept and give two voices afterwards.
    SoundFXController::Play(SoundType::LevelSuccess);
    EXPECT_EQ(Playing("LevelSuccess"), 0);
    Load();
    EXPECT_EQ(Playing("LevelSuccess"), 2);
    // The clip is there by now, so the third voice starts without another Load.
    SoundFXController::Play(SoundType::LevelSuccess);
    EXPECT_EQ(Playing("LevelSuccess"), 3);
}

TEST_F(SoundControllerTest, WhatIsHeardOftenVaries) {
    AudioConfigManager& table = *AudioConfigManager::Instance();
    std::set<std::string> heard;
    std::string before;
    // Thirty draws: no variant comes twice in a row, and three different ones turn up in total.
    for (int i = 0; i < 30; i++) {
        const std::string clip = table.GetInfo(SoundType::KeyGiven)->AssetName;
        EXPECT_NE(clip, before);
        heard.insert(before = clip);
    }
    EXPECT_EQ(heard.size(), 3u);
    // With an index the choice is fixed: 1 gives the file numbered 2, and an index as high as 20
    // still gets an answer.
    EXPECT_EQ(table.GetInfo(SoundType::CoinArrives, 1)->AssetName, "CoinArrives_2.ogg");
    EXPECT_EQ(table.GetInfo(SoundType::CoinArrives, 20)->AssetName, "CoinArrives_8.ogg");
}

TEST_F(SoundControllerTest, MusicGoesOnUntilAnotherHasLoaded) {
    sound.PlayMusic(SoundType::Main_Menu);
    Load();
    EXPECT_EQ(Playing("Main_Menu"), 1);
    const auto before = sound.MusicAudioSource->clip;

    // After a full stop the same music can be asked for again; it sounds once and the source holds
    // the same clip.
    sound.StopAll();
    sound.PlayMusic(SoundType::Main_Menu);
    Load();
    EXPECT_EQ(Playing("Main_Menu"), 1);
    EXPECT_EQ(sound.MusicAudioSource->clip.Id(), before.Id());

    sound.PlayMusic(SoundType::Gameplay_Music);
    // The old music keeps playing while the new clip loads, so there is no gap.
    EXPECT_EQ(Playing("Main_Menu"), 1);
    Load();
    EXPECT_EQ(Playing("Main_Menu"), 0);
    EXPECT_EQ(Playing("Gameplay_Music"), 1);
}

TEST_F(SoundControllerTest, MusicThatLoadsTooLateStaysSilent) {
    sound.PlayMusic(SoundType::Main_Menu);
    Load();
    // Both requests are made before anything loads. The last one counts, so the gameplay clip must
    // not take over when it arrives.
    sound.PlayMusic(SoundType::Gameplay_Music);
    sound.PlayMusic(SoundType::Main_Menu);  // the player left the level at once
    Load();
    EXPECT_EQ(Playing("Main_Menu"), 1);
    EXPECT_EQ(Playing("Gameplay_Music"), 0);
}

TEST_F(SoundControllerTest, LoopsEndByTheirKey) {
    SceneObject& window = SceneObject::Create("window");
    SceneObject& other = SceneObject::Create("other");
    SoundFXController::StartLoop(SoundType::Timer, &window);
    // The same sound under the same key doesn't start twice, and the request without a key adds no
    // voice either: one Timer voice is left of three calls.
    SoundFXController::StartLoop(SoundType::Timer, &window);
    SoundFXController::StartLoop(SoundType::Timer, nullptr);
    SoundFXController::StartLoop(SoundType::Candies, &other);
    SoundFXController::StopLoop(&other);  // before it has loaded
    Load();
    EXPECT_EQ(Playing("Timer"), 1);
    EXPECT_EQ(Playing("Candies"), 0);

    SoundFXController::StopLoop(&window);
    // Stopping a key that has no loop any more changes nothing.
    SoundFXController::StopLoop(&window);
    EXPECT_EQ(Playing("Timer"), 0);
}

TEST_F(SoundControllerTest, WorkIsSilentWhileTheGameIsPaused) {
    SceneObject &desk = SceneObject::Create("desk"), &room = SceneObject::Create("room"), &window = SceneObject::Create("window");
    const auto volumes = [] {
        std::vector<float> volumes;
        for (const Voice& voice : AudioMixer::Voices()) volumes.push_back(voice.volume);
        return volumes;
    };
    SoundFXController::StartLoop(SoundType::DeskWriting, &desk);
    // Loading after each start keeps the voices in the order desk, room, window, which the
    // expected volumes rely on.
    Load();
    PauseManager::PauseBy(&window);
    RunFrame();
    SoundFXController::StartLoop(SoundType::Cleaning, &room);  // whoever has just arrived there still begins
    Load();
    SoundFXController::StartLoop(SoundType::ReceptionPayment, &window);
    Load();
    // The end of an ad must not bring back the volume of loops that the pause has silenced.
    EventsController::Fire(AdStartedEvent{});
    EventsController::Fire(AdFinishedEvent{});
    EXPECT_THAT(volumes(), testing::ElementsAre(0, 0, 1)) << "only a window counts money";
    PauseManager::UnpauseBy(&window);
    RunFrame();
    EXPECT_THAT(volumes(), testing::ElementsAre(1, 1, 1));
}

TEST_F(SoundControllerTest, ALoopIsHeardWhileItsPlaceIsSeen) {
    SceneObject& taxi = SceneObject::Create("taxi");
    SoundFXController::StartLoopWithPosition(SoundType::Timer, &taxi, &taxi);
    Load();
    EXPECT_EQ(Playing("Timer"), 1);
    // Out of view the voice disappears, but the loop stays registered: it sounds again when the
    // taxi returns, without a new StartLoop call.
    taxi.SetPosition({1000, 0});
    Run(0.1);
    EXPECT_EQ(Playing("Timer"), 0);
    taxi.SetPosition({0, 0});
    Run(0.1);
    EXPECT_EQ(Playing("Timer"), 1);
}

TEST_F(SoundControllerTest, VideosSilenceTheGame) {
    sound.PlayMusic(SoundType::Main_Menu);
    Load();
    EventsController::Fire(AdStartedEvent{});
    // The music is muted rather than stopped, so it needs no new request after the video.
    EXPECT_TRUE(sound.MusicAudioSource->IsMuted());
    EventsController::Fire(AdFinishedEvent{});
    EXPECT_FALSE(sound.MusicAudioSource->IsMuted());
}
