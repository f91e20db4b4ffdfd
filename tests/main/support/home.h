#pragma once

#include "config/meta/tutorials.h"
#include "engine/ui/ui_rect.h"
#include "main/flow/start_up.h"
#include "main/program/game_program.h"
#include "menus/main/main_menu.h"
#include "menus/menu_loader.h"
#include "meta/profile/player_tutorial.h"
#include "meta/profile/user_profile.h"
#include "net/backend/rpc/rpc_services.h"

namespace grindle {

// The whole program but its window, played by a test.
struct Home {
    explicit Home(const std::filesystem::path& folder)
        : program({.signsIn = true}, MatchServices(), folder) {
        program.scopes.App()->Get<StartUp>().ForceRestart();
    }
    // In the menu, as somebody who needs no guidance any more.
    Home() : program({.signsIn = true}, MatchServices(), {}) {
        auto& startUp = program.scopes.App()->Get<StartUp>();
        startUp.Launch = [](Container& session) {
            auto& user = session.Get<UserProfile>();
            user.EnsureLoaded({});
            for (const auto& step : user.Profile.Config().tutorialSteps) {
                user.Profile.Tutorial.MarkStepFinished(step.Get());
            }
            session.Get<MenuLoader>().Load();
        };
        startUp.ForceRestart();
    }

    template <class T>
    T* Wait(double seconds = 20) {
        T* found = nullptr;
        for (double time = 0; time < seconds && !(found = Find<T>()); time += kFrame) Frame();
        Run(1);  // covers go
        return found;
    }
    template <class T>
    T* Find() {
        return program.engine.scenes.FindFirst<T>();
    }
    void Run(double seconds) {
        for (double time = 0; time < seconds; time += kFrame) Frame();
    }
    void Frame() { program.engine.RunFrame(kFrame); }
    void Press(const Component& element) {
        const glm::vec2 middle = MiddleOf(element);
        for (const auto kind : {WindowEvent::Kind::PointerDown, WindowEvent::Kind::PointerUp}) {
            program.engine.input.incoming.push_back(
                {.kind = kind, .position = middle, .pointer = pointer});
            Frame();
        }
    }
    // So many times within one frame.
    void PressAtOnce(const Component& element, int times) {
        const glm::vec2 middle = MiddleOf(element);
        for (int i = 0; i < 2 * times; ++i) {
            const auto kind =
                i % 2 == 0 ? WindowEvent::Kind::PointerDown : WindowEvent::Kind::PointerUp;
            program.engine.input.incoming.push_back({.kind = kind, .position = middle});
        }
        Frame();
    }
    static glm::vec2 MiddleOf(const Component& element) {
        const auto corners = element.Object().Get<UiRect>()->WorldCorners();
        return glm::vec2(corners[0] + corners[2]) * 0.5f;
    }
    PlayerProfile& Profile() { return program.scopes.Session()->Get<UserProfile>().Profile; }

    int64_t pointer = 0;  // the mouse, or a finger
    static constexpr double kFrame = 1 / 60.0;
    GameProgram program;
};

}  // namespace grindle
