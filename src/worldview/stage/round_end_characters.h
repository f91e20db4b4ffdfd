#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/render/stage/camera.h"
#include "gameui/heroes/loaded_skin_set.h"
#include "worldview/stage/round_results_name_display.h"

namespace grindle {

class CharacterSkinGenerator;
class GameAssetLoader;
class GameRootUI;
class GameWorld;
class WorldScenoHooks;
struct EmoteTemplate;

// The winners, the best player first, with their names. They cheer on and on, and wave after a
// draw; who sends an emote now is seen to do that first.
class RoundEndCharacters : public Component {
  public:
    std::vector<SceneObject*> CharacterPositions;
    RoundResultsNameDisplay* namePrototype = nullptr;
    Camera* cam = nullptr;
    SceneObject* forWinners = nullptr;  // is there unless it was a draw
    SceneObject* overhead = nullptr;    // what only tall windows show
    float namePlateOffsetStart = 1.5f;
    float namePlateOffset = 1;

    void Populate();
    // The plates of neighbours stand at different heights, so that long names find room.
    float PlateHeight(size_t index) const;

    void Inject(Container& scope) override;
    void OnWake() override;
    void OnUpdate() override;
    void OnDestroy() override;

    static constexpr auto Fields() {
        using R = RoundEndCharacters;
        return FieldsOf<&R::CharacterPositions, &R::namePrototype, &R::cam, &R::forWinners,
                        &R::overhead, &R::namePlateOffsetStart, &R::namePlateOffset>();
    }

  private:
    bool HasWinner() const;
    std::vector<WorldPlayer*> Winners() const;
    void AddCharacter(const WorldPlayer& player, size_t index, SceneObject& model);
    Routine RevealNames();
    void OnEmoteReceived(WorldPlayer& player, const EmoteTemplate& emote);

    GameWorld* world_ = nullptr;
    const WorldScenoHooks* hooks_ = nullptr;
    CharacterSkinGenerator* skinGenerator_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    GameRootUI* ui_ = nullptr;
    std::vector<std::unique_ptr<LoadedSkinSet>> skins_;
    std::unordered_map<const WorldPlayer*, Weak<SceneObject>> charsByPlayer_;
    std::vector<Weak<RoundResultsNameDisplay>> names_;
    float fieldOfView_ = 0;  // the field of view in wide windows
    int expected_ = 0;       // models that are still on their way
};

}  // namespace grindle
