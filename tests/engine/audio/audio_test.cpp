/*
 * Checks sounds without needing speakers. The first tests render the sounds of the game and look
 * at the samples and at messages about bad books. The others post requests to an Audio with a
 * small book of its own, let time pass with Pass and listen by mixing the next tenth of a second.
 * The last ones attach a device with a silent driver, or with none, and watch the requests.
 */
#include "engine/audio/audio.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <fstream>
#include <sstream>
#include <thread>

#include "engine/audio/audio_device.h"
#include "engine/objects/scene_object.h"
#include "foundation/core/errors.h"

namespace grindle {
namespace {

// The path is relative to the working directory, and a file that cannot be opened gives an empty
// text.
std::string GameSounds() {
    std::stringstream text;
    text << std::ifstream("content/sounds/sounds.json").rdbuf();
    return text.str();
}

// Every sound of the game can be made, is heard, and breaks nobody's ears.
TEST(Sounds, OfTheGameAreSound) {
    const SoundBook book(GameSounds());
    // Makes sure that the loops below have something to go through.
    EXPECT_GT(book.Events().size(), 50u);
    for (const auto& [name, event] : book.Events()) {
        for (const auto& [item, made] : event.items) {
            const std::vector<int16_t>& samples = made.Made()->samples;
            // The result is dereferenced below, so each sound must have at least one sample.
            const auto [low, high] = std::minmax_element(samples.begin(), samples.end());
            double energy = 0;
            // One factor is a double because the sum of squares would soon overflow an int.
            for (const int16_t sample : samples) energy += double(sample) * sample;
            // The root of the mean square, as a share of the highest sample value, tells how loud
            // a sound is as a whole, not just at its peak.
            const double loudness = std::sqrt(energy / samples.size()) / 32767;
            EXPECT_GT(loudness, 0.015) << name << " " << item;
            EXPECT_LT(loudness, 0.25) << name << " " << item;
            // The signs turn both samples into int. The negative of -32768 is thus 32768 and does
            // not wrap, and max gets two values of one type. A sample at the limit already counts
            // as cut off.
            EXPECT_LT(std::max(-*low, +*high), 32767) << name << " " << item << " is cut off";
        }
    }
}

TEST(Sounds, SayWhatIsWrongInTheBook) {
    // An event given as a string refers to an earlier one, so the third case fails because no b
    // comes before it.
    const std::pair<const char*, const char*> cases[] = {
        {"[]", "The sound book is no JSON object."},
        {R"({"a": {}})", "Sound a: tones are missing"},
        {R"({"a": "b"})", "Sound a: there is no earlier event of its name"},
        {R"({"a": {"tones": [{"wave": "saw", "notes": "C4"}]}})", "Sound a: there is no wave saw"},
        {R"({"a": {"tones": [{"notes": "C4", "step": "x"}]}})", "Sound a: step is no number"},
    };
    for (const auto& [json, message] : cases) {
        try {
            SoundBook{json};
            ADD_FAILURE() << json;
        } catch (const Error& error) {
            EXPECT_STREQ(error.what(), message);
        }
    }
    // The first note is valid and the second is not, so every note has to be read.
    const Tone wrong{.notes = "C4 H4"};
    EXPECT_THROW(Render({&wrong, 1}), ArgumentError);
}

class AudioTest : public testing::Test {
  protected:
    AudioTest() {
        // The tap ends after half a second, while the hum and the music repeat. The two tracks
        // differ only in their volume, 0.2 and 0.8, which lets a test hear which one plays.
        audio_.SetBook(SoundBook(R"({
            "tap": {"tones": [{"notes": "C5", "length": 0.5}]},
            "hum": {"loop": 1, "reach": 24, "tones": [{"notes": "C5", "length": 1}]},
            "Music": {"group": "Music", "items": {
                "calm": {"loop": 4, "tones": [{"notes": "C4", "length": 4, "volume": 0.2}]},
                "wild": {"loop": 4, "tones": [{"notes": "C4", "length": 4, "volume": 0.8}]}}}
        })"));
    }
    void Pass(double seconds) { audio_.Update(seconds); }
    // How loud the loudest samples of the next moments are on each side.
    Gain Sides() {
        // Left and right samples alternate, so a tenth of a second needs two values per frame, and
        // Mix is told half the size of the buffer.
        std::vector<float> mix(2 * kSampleRate / 10);
        audio_.mixer.Mix(mix.data(), mix.size() / 2);
        Gain loudest{0, 0};
        for (size_t i = 0; i < mix.size(); i += 2) {
            // The peak starts at 0 and takes no absolute values, so only the positive half of the
            // wave counts.
            loudest = {std::max(loudest.left, mix[i]), std::max(loudest.right, mix[i + 1])};
        }
        return loudest;
    }
    float Loudness() { return Sides().left; }

    Audio audio_;
    SceneObject hero_{"Hero"};
};

TEST_F(AudioTest, SoundsBelongToAnObjectOrNobody) {
    EXPECT_TRUE(audio_.Post("tap"));
    EXPECT_TRUE(audio_.IsActive("tap"));
    EXPECT_FALSE(audio_.IsActive("tap", &hero_));
    // After 0.4 seconds the tap of 0.5 is still active, and after 0.2 more it is over.
    Pass(0.4);
    EXPECT_TRUE(audio_.Post("hum", &hero_));
    EXPECT_TRUE(audio_.IsActive("tap"));
    Pass(0.2);
    EXPECT_FALSE(audio_.IsActive("tap"));
    Pass(100);
    EXPECT_TRUE(audio_.IsActive("hum", &hero_));
    // A request without a parent means only sounds that belong to nobody, so the hum of the hero
    // goes on until the parent is named.
    audio_.Post({.event = "hum", .action = AudioAction::Stop});
    EXPECT_TRUE(audio_.IsActive("hum", &hero_));
    audio_.Post({.event = "hum", .action = AudioAction::Stop, .parent = &hero_});
    EXPECT_FALSE(audio_.IsActive("hum", &hero_));
    EXPECT_FALSE(audio_.Post("tup"));
    EXPECT_FALSE(audio_.IsActive("tup"));
}

TEST_F(AudioTest, WhatRepeatsEndsWithItsObject) {
    auto hero = std::make_unique<SceneObject>("Hero");
    audio_.Post("hum", hero.get());
    audio_.Post("hum", hero.get());
    const float once = Loudness();
    EXPECT_GT(once, 0.1f);
    // Nobody stops the two hums. Update has to notice that their object is gone, and both must
    // end, since the mix is to be exactly silent.
    hero.reset();
    for (int frame = 0; frame < 2; ++frame) Pass(0.1);
    EXPECT_EQ(Loudness(), 0);
}

TEST_F(AudioTest, MusicChangesItsTrackWhileItPlays) {
    const auto change = [&](std::string_view track) {
        return audio_.Post({.event = "Music", .action = AudioAction::SetSwitch, .item = track});
    };
    EXPECT_FALSE(audio_.Post("Music")) << "no track was chosen";
    // Choosing a track before the music plays is remembered but starts nothing.
    EXPECT_TRUE(change("calm"));
    EXPECT_FALSE(audio_.IsActive("Music"));
    EXPECT_TRUE(audio_.Post("Music"));
    const float calm = Loudness();
    // An unknown track is refused.
    EXPECT_FALSE(change("odd"));
    EXPECT_TRUE(change("wild"));
    EXPECT_TRUE(audio_.IsActive("Music"));
    // The change of tracks gets a second to finish before the new one is measured.
    Pass(1);
    const float wild = Loudness();
    EXPECT_GT(wild, 1.5f * calm);

    audio_.SetVolume("Music", 0.1f);
    Pass(0.1);
    EXPECT_LT(Loudness(), 0.3f * wild);
    // A sound that fades out no longer counts as active, although it can still be heard until the
    // half second is over.
    audio_.Post({.event = "Music", .action = AudioAction::FadeOut, .value = 0.5f});
    EXPECT_FALSE(audio_.IsActive("Music"));
    EXPECT_GT(Loudness(), 0);
    Pass(1);
    EXPECT_EQ(Loudness(), 0);
}

TEST_F(AudioTest, NothingBeginsInAGroupThatIsOff) {
    audio_.Post("hum");
    // What already plays in the group stays active; only new sounds are refused. Music is a group
    // of its own and starts as usual.
    audio_.SetEnabled("Sfx", false);
    EXPECT_FALSE(audio_.Post("tap"));
    EXPECT_TRUE(audio_.IsActive("hum"));
    EXPECT_TRUE(audio_.PostSwitch("Music", "calm"));
    audio_.SetEnabled("Sfx", true);
    EXPECT_TRUE(audio_.Post("tap"));
}

TEST_F(AudioTest, SoundsComeFromWhereTheirObjectIs) {
    SceneObject ear("Ear");
    audio_.listener = &ear;
    audio_.Post("hum", &hero_);
    // Update takes over the new place. The first tenth of a second is mixed and dropped, so that
    // what is measured does not include the change from the old place.
    const auto at = [&](float x, float z) {
        hero_.transform.SetPosition({x, 0, z});
        Pass(0.1);
        Sides();
        return Sides();
    };
    const auto [left, right] = at(0, 2);
    EXPECT_GT(left, 0.1f);
    EXPECT_EQ(left, right);
    // The hum has a reach of 24: at 15 it is weaker but there, and at 25 it is gone.
    EXPECT_LT(at(0, 15).left, 0.5f * left);
    EXPECT_GT(at(0, 15).left, 0);
    const Gain fromRight = at(4, 0);
    EXPECT_LT(fromRight.left, 0.5f * fromRight.right);
    const Gain fromLeft = at(-4, 0);
    EXPECT_LT(fromLeft.right, 0.5f * fromLeft.left);
    EXPECT_LT(at(0, 25).left, 1e-5f);
}

// The device takes the mix by itself; here it is one that nobody hears.
TEST_F(AudioTest, EndsSoundsOnADevice) {
    // The driver must be chosen before the device is made. The setting holds for the whole
    // process, so each test with a device sets its own.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    const AudioDevice device(audio_);
    ASSERT_TRUE(audio_.heard);
    audio_.Post("tap");
    const auto start = std::chrono::steady_clock::now();
    while (audio_.IsActive("tap")) {
        audio_.Update(100);
        // Ends the test after 20 seconds if the device never plays the tap to its end, where the
        // loop would otherwise run forever.
        ASSERT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(20));
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
}

TEST_F(AudioTest, FindsSpeakersThatComeLater) {
    // No driver has this name, so the device finds no output. It is made nevertheless, without an
    // exception.
    setenv("SDL_AUDIODRIVER", "none of ours", 1);
    AudioDevice device(audio_);
    device.Update(10);
    EXPECT_FALSE(audio_.heard);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    // One second after the last search is too soon for another, but after eleven the device must
    // have looked again.
    device.Update(1);
    EXPECT_FALSE(audio_.heard) << "it does not look in each frame";
    device.Update(10);
    EXPECT_TRUE(audio_.heard);
}

TEST_F(AudioTest, TellsEveryRequest) {
    std::string heard;
    audio_.observer = [&](const AudioPost& post) {
        // Requests that fail are told as well, marked here by an exclamation mark. Setting a
        // parameter of a hum that does not play counts as done.
        heard += std::string(post.event) + (post.done ? " " : "! ");
    };
    audio_.Post("tap");
    audio_.Post("tup");
    audio_.Post({.event = "hum", .action = AudioAction::SetParameter, .item = "speed", .value = 2});
    EXPECT_EQ(heard, "tap tup! hum ");
}

}  // namespace
}  // namespace grindle
