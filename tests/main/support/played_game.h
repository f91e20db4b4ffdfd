#pragma once

#include <utility>

#include "config/meta/tutorials.h"
#include "engine/ui/ui_rect.h"
#include "gameui/root/game_root_ui.h"
#include "main/flow/start_up.h"
#include "main/program/game_program.h"
#include "meta/profile/player_tutorial.h"
#include "meta/profile/unmarked_changes.h"
#include "meta/profile/user_profile.h"
#include "net/backend/rpc/rpc_services.h"
#include "uikit/transitions/qz_ui_transitions.h"

namespace grindle {

// The whole game but its window, played by a test: picture by picture, with a hand that presses
// what it sees. Whoever needs more for it, services or a match, derives from this.
class PlayedGame : public GameProgram {
  public:
    explicit PlayedGame(const Player& player, MatchServices services = {},
                        const std::filesystem::path& folder = {})
        : GameProgram(player, std::move(services), folder) {
        engine.chance = Chance(5);  // a test has the same luck every time
    }
    virtual ~PlayedGame() = default;

    // Begins the game, from the login on.
    void Begin() { scopes.App()->Get<StartUp>().ForceRestart(); }

    // Runs the next picture, and returns how many seconds that are for the test.
    virtual double Frame() {
        engine.RunFrame(speed * frame);
        return frame;
    }
    template <class Condition>
    bool RunUntil(const Condition& condition, double seconds = 30) {
        for (double time = 0; !condition(); time += Frame()) {
            if (time >= seconds) return false;
        }
        return true;
    }
    void Run(double seconds) {
        RunUntil([] { return false; }, seconds);
        auto* user = scopes.Session() ? scopes.Session()->Find<UserProfile>() : nullptr;
        if (user) unmarked_.Look(user->Profile);
    }
    // Finds something as soon as it is there and nothing covers it any more.
    template <class T>
    T* Wait(double seconds = 30) {
        RunUntil([this] { return Find<T>() && !Ui().Transitions().Transitioning(); }, seconds);
        Run(1 / speed);  // it comes in
        return Find<T>();
    }

    template <class T>
    T* Find() {
        return engine.scenes.FindFirst<T>();
    }
    template <class T>
    T& Get() {
        return scopes.Session()->Get<T>();
    }
    GameRootUI& Ui() { return scopes.App()->Get<GameRootUI>(); }
    PlayerProfile& Profile() { return Get<UserProfile>().Profile; }
    // Ends the tutorial: the player needs no guidance in the menu any more.
    void FinishTutorial() {
        for (const auto& step : Profile().Config().tutorialSteps) {
            Profile().Tutorial.MarkStepFinished(step.Get());
        }
    }

    // Presses the middle of an element with a finger, or the mouse; nothing may lie in front.
    void Press(const Component& element) { Tap(MiddleOf(element)); }
    void Tap(glm::vec2 pixel) {
        for (const auto kind : {WindowEvent::Kind::PointerDown, WindowEvent::Kind::PointerUp}) {
            Point(kind, pixel);
            Frame();
        }
    }
    // Presses an element so many times within one picture.
    void PressAtOnce(const Component& element, int times) {
        for (int i = 0; i < times; ++i) {
            Point(WindowEvent::Kind::PointerDown, MiddleOf(element));
            Point(WindowEvent::Kind::PointerUp, MiddleOf(element));
        }
        Frame();
    }
    void Point(WindowEvent::Kind kind, glm::vec2 pixel) { Point(kind, pixel, pointer); }
    void Point(WindowEvent::Kind kind, glm::vec2 pixel, int64_t with) {
        engine.input.incoming.push_back({.kind = kind, .position = pixel, .pointer = with});
    }
    void Hold(Key key, bool down) {
        const auto kind = down ? WindowEvent::Kind::KeyDown : WindowEvent::Kind::KeyUp;
        engine.input.incoming.push_back({.kind = kind, .key = key});
    }
    static glm::vec2 MiddleOf(const Component& element) {
        const auto corners = element.Object().Get<UiRect>()->WorldCorners();
        return glm::vec2(corners[0] + corners[2]) * 0.5f;
    }

    double frame = 1 / 60.0;  // seconds from one picture to the next
    double speed = 1;         // speed of the game's clock, towards that of the test
    int64_t pointer = 0;      // the mouse, or a finger

  private:
    UnmarkedChanges unmarked_;
};

}  // namespace grindle
