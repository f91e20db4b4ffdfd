#pragma once

#include "engine/render/stage/stage_painter.h"
#include "gameui/root/root_ui.h"
#include "main/program/game_program.h"
#include "meta/profile/user_profile.h"

namespace grindle {

class LevelScene;

// How much a screen has to show.
enum class TourData { Ordinary, None, Most };

// Ends the tutorial, so that nobody needs to be shown the way.
void FinishTutorial(PlayerProfile& profile);

// The whole game, for screens to be shown on. Each gets a session of its own.
class TourStage {
  public:
    explicit TourStage(glm::ivec2 size);

    GameProgram program{{.signsIn = true}, {}};
    Engine& engine = program.engine;
    StagePainter* painter = nullptr;  // takes the portraits that screens show

    Container& Session() { return *program.scopes.Session(); }
    RootUI& Ui() { return Session().Get<RootUI>(); }
    // The player of this session: a newcomer, somebody who knows the game, or one who has it all.
    PlayerProfile& SignIn(TourData data);

    // A match that this device plays alone, with heroes in turn. Throws when it does not start.
    LevelScene& Play(const std::string& level, int seed);

    // A prototype that no record names: on the HUD, or as a part of something. Throws when there is
    // none.
    SceneObject& Show(std::string_view prototype, SceneObject* parent = nullptr);
    template <class T>
    T& Show(std::string_view prototype, SceneObject& parent) {
        return *Show(prototype, &parent).template Get<T>();
    }

    // What a row holds for as long as its screen is shown: locks of covers, rooms, lists.
    std::vector<std::shared_ptr<void>> held;

    void Run(double seconds);
    // Ends the session, with all that is seen.
    void Clear();
};

}  // namespace grindle
