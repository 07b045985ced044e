/*
 * Loads clips in the background, plays them through an AudioSource and reads from the mixer which
 * voices there are. Most tests compare the text made by Heard(), so they need no device and time
 * passes by frames. The last one uses a real sound card where there is one, and there time is that
 * of the wall clock.
 */
#include <chrono>
#include <thread>

#include "engine/base/application.h"
#include "engine/base/jobs.h"
#include "engine/sound/audio_clip.h"
#include "engine/sound/audio_mixer.h"
#include "engine/sound/audio_source.h"
#include "world.h"

class AudioTest : public WorldTest {
protected:
    AudioClip* Load(const std::string& path) {
        AudioClip* loaded = nullptr;
        bool answered = false;
        // The call writes to locals by reference, so it has to come before this method returns:
        // WaitForAll finishes the job, and the frame after it delivers the answer. Even a clip
        // that is already loaded must not be answered at once.
        AudioClip::LoadInBackground(path, Bind(nullptr, [&](AudioClip* clip) { loaded = clip, answered = true; }));
        EXPECT_FALSE(answered);
        Jobs::WaitForAll();
        RunFrame();
        EXPECT_TRUE(answered);
        return loaded;
    }

    // What sounds now, with its volume where it isn't full.
    static std::string Heard() {
        std::string heard;
        for (const Voice& voice : AudioMixer::Voices()) {
            heard += (heard.empty() ? "" : " ") + voice.clip;
            // A voice at volume 0 is still listed, so "(unheard)" differs from one that has ended.
            if (voice.volume < 1) heard += voice.volume == 0 ? "(unheard)" : "(quiet)";
        }
        return heard;
    }

    SceneObject& object = SceneObject::Create("speaker");
    AudioSource& source = object.AddComponent<AudioSource>();
};

TEST_F(AudioTest, ClipsAreLoadedInTheBackground) {
    AudioClip* tap = Load("Sound/simpletap");
    ASSERT_TRUE(tap);
    EXPECT_EQ(tap->Name(), "SimpleTap");
    EXPECT_GT(tap->Length(), 0.02f);
    // The case of the path doesn't matter, and a second request gives the same clip, not a copy.
    EXPECT_EQ(Load("sound/SimpleTap"), tap);
    EXPECT_EQ(Load("sound/Silence"), nullptr);

    WriteData("Broken.ogg", "this is no sound");
    EXPECT_EQ(Load("Broken"), nullptr);
    // Only the broken file is reported. The missing one above gave null without an error.
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("Broken.ogg: this is no sound")));
    EXPECT_EQ(Load("Broken"), nullptr) << "each request is answered";

    source.PlayOnce(tap);
    const Ref<AudioClip> kept = tap;
    AudioClip::Unload(tap);
    // Unload empties every Ref to the clip, yet the voice that began before it goes on.
    EXPECT_FALSE(kept);
    EXPECT_EQ(Heard(), "SimpleTap");  // what sounds plays on
}

TEST_F(AudioTest, OneShotsSoundOverTheSourcesOwnClip) {
    source.clip = Load("sound/Timer");
    source.loop = true;
    source.Play();
    AudioClip* tap = Load("sound/SimpleTap");
    source.PlayOnce(tap);
    source.PlayOnce(tap);
    EXPECT_EQ(Heard(), "Timer SimpleTap SimpleTap(quiet)") << "two at once are hardly louder than one";
    Run(tap->Length() + 0.1);
    EXPECT_EQ(Heard(), "Timer");
    Run(60);
    EXPECT_TRUE(source.IsPlaying());

    source.SetEnabled(false);
    EXPECT_EQ(Heard(), "");
    // A one-shot on a disabled source is dropped, not kept for later: after enabling, only the
    // looping clip is back.
    source.PlayOnce(tap);
    EXPECT_EQ(Heard(), "");
    source.SetEnabled(true);
    EXPECT_EQ(Heard(), "Timer");
    object.Destroy();
    RunFrame();
    EXPECT_EQ(Heard(), "");
}

TEST_F(AudioTest, GroupsHaveTheirVolume) {
    source.clip = Load("sound/Timer");
    source.loop = true;
    source.group = "music";
    source.Play();
    // Another group, so the music stays at full volume.
    AudioMixer::SetVolume("effects", -80);
    EXPECT_EQ(Heard(), "Timer");
    // 0 is full volume and lower numbers are quieter: -6 can still be heard, -80 comes out as 0.
    AudioMixer::SetVolume("music", -6);
    EXPECT_EQ(Heard(), "Timer(quiet)");
    source.SetMuted(true);
    EXPECT_EQ(Heard(), "Timer(unheard)");
    source.SetMuted(false);
    AudioMixer::SetVolume("music", -80);
    EXPECT_EQ(Heard(), "Timer(unheard)");
    AudioMixer::SetVolume("music", 0);
    EXPECT_EQ(Heard(), "Timer");
}

// The tests' own sound card hears nothing, but takes as long as any other.
TEST_F(AudioTest, PlaysThroughASoundCard) {
    Application::SetHeadless(false);
    if (!AudioMixer::IsAudible()) GTEST_SKIP() << "there is no sound card";
    source.PlayOnce(Load("sound/SimpleTap"));
    EXPECT_EQ(Heard(), "SimpleTap");
    // Waits 300 times 10 ms at most, so 3 s, and stops as soon as the clip has ended. No frame is
    // run, so the end must come from the card's side.
    for (int i = 0; i < 300 && source.IsPlaying(); i++) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_FALSE(source.IsPlaying());

    // Music is unpacked while it plays, one piece at a time.
    AudioSource& other = object.AddComponent<AudioSource>();
    source.clip = Load("sound/Main_Menu");
    other.clip = Load("sound/Lift_Game");
    source.Play();
    EXPECT_EQ(Heard(), "Main_Menu");
    // One piece of music replaces another, even when it comes from a different source.
    other.Play();
    EXPECT_EQ(Heard(), "Lift_Game");
    EXPECT_FALSE(source.IsPlaying());
    // source no longer owns what sounds, so its Stop must leave the other's music alone.
    source.Stop();
    EXPECT_EQ(Heard(), "Lift_Game") << "who was replaced stops nobody";
}
