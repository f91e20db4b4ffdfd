#include "gameui/video/video_playback.h"

#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "gameui/support/game_ui_test.h"

namespace grindle {
namespace {

class VideoPlaybackTest : public GameUiTest {
  protected:
    VideoPlaybackTest() { BindCommand<VideoPlaybackSignal, VideoPlaybackCommand>(*scope); }

    void Play(VideoPlaybackRequest request) { scope->Get<VideoPlaybackSignal>().Dispatch(request); }
    VideoPlaybackScreen* Screen() {
        return ui->GameUi().HudLayer().FindFirst<VideoPlaybackScreen>();
    }
    // The colour in the middle of the picture.
    Colour32 Seen() {
        const Image& picture = Screen()->player->screen->GetSprite()->texture->Pixels();
        return picture.At(picture.width / 2, picture.height / 3);
    }

    // The film lasts 3.6 seconds.
    const ScenoAsset* film = UiCommonOf(scope->Get<GameConfigHandle>().Data()).introVideo();
    int ended = 0;
};

TEST_F(VideoPlaybackTest, PlaysAFilmToItsEnd) {
    Play({film, [&] { ++ended; }});
    Run(0.1);
    const Colour32 first = Seen();
    EXPECT_NEAR(first.r, 0xFF, 8) << "orange, as it was drawn";
    EXPECT_NEAR(first.b, 0x1A, 8);
    Run(2);
    EXPECT_NE(Seen(), first);
    EXPECT_EQ(ended, 0);
    Run(1.7);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(Screen(), nullptr);
}

TEST_F(VideoPlaybackTest, ATapEndsIt) {
    const auto tap = [&] {
        engine.input.incoming.push_back({WindowEvent::Kind::PointerDown, {100, 100}});
        engine.input.incoming.push_back({WindowEvent::Kind::PointerUp, {100, 100}});
        Run(0.1);
    };
    Play({.ClipAsset = film, .TapToSkip = false});
    tap();
    EXPECT_TRUE(Screen());
    Screen()->Play({film, [&] { ++ended; }});
    tap();
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(Screen(), nullptr);
}

TEST_F(VideoPlaybackTest, WhatCannotBeShownIsOverAtOnce) {
    for (const char* broken : {"", "OggS and nothing else"}) {
        Play({Add("broken", broken), [&] { ++ended; }});
        EXPECT_NE(log.Take().find("Video clip not found broken"), std::string::npos) << broken;
        Run(0.1);
        EXPECT_EQ(Screen(), nullptr);
    }
    EXPECT_EQ(ended, 2);
}

TEST_F(VideoPlaybackTest, OneFilmLeadsToTheNextOnTheSameScreen) {
    Play({film, [&] { Screen()->Play({film, [&] { ++ended; }}); }});
    VideoPlaybackScreen* const screen = Screen();
    Run(4);
    EXPECT_EQ(Screen(), screen);
    EXPECT_EQ(ended, 0);
    Run(3.5);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(Screen(), nullptr);
}

}  // namespace
}  // namespace grindle
