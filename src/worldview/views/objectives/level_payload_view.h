#pragma once

#include <vector>

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "foundation/signals/connection.h"
#include "scenekit/pools/pooled_reference.h"
#include "worldview/views/entity_view_component.h"
#include "worldview/views/objectives/level_payload_checkpoint_view.h"
#include "worldview/views/objectives/payload_controller.h"

namespace grindle {

class GameWorld;
class LevelPayloadManager;
class ScenoObjectPooling;
class WorldView;
struct UIWorldspaceConfig;

// The cart on its road, how fast it goes, and the checkpoints beside it.
class LevelPayloadView : public AbstactEntityViewComponent {
  public:
    float rotationSpeed = 0.5f;  // full turns in a second
    LevelPayloadCheckpointView* checkpointPrototype = nullptr;
    LevelPayloadCheckpointView* lastCheckpointPrototype = nullptr;  // at both ends
    Label* speedDisplayTxt = nullptr;
    UiImage* speedDisplayImage = nullptr;
    PayloadController* payloadController = nullptr;

    void Inject(Container& scope) override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using L = LevelPayloadView;
        return FieldsOf<&L::rotationSpeed, &L::checkpointPrototype, &L::lastCheckpointPrototype,
                        &L::speedDisplayTxt, &L::speedDisplayImage, &L::payloadController>();
    }

  protected:
    void Init(Entity& entity) override;
    void CleanUp() override;

  private:
    // Called in the middle of a frame of the match: only takes a note.
    void OnTeamScoreChanged(int, int);

    void MakeCheckpoints();
    void PlaceCheckpoint(const LevelPayloadCheckpointView& marker, FixedNumber progress) const;
    void UpdateCheckPointPositions();
    void UpdateReached(bool justReached);
    void Move();
    float CalculateCurrentSpeedValue() const;
    void SetSpeedDisplay(float value);

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    const UIWorldspaceConfig* looks_ = nullptr;
    LevelPayloadManager* payloadManager_ = nullptr;
    Connection scored_;
    std::vector<PooledReference> checkPoints_;  // in their order along the road
    float speed_ = 0;                           // as it is shown
    bool hasScored_ = false;
    bool isNews_ = false;
};

}  // namespace grindle
