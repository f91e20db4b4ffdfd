#pragma once

#include <glm/vec3.hpp>
#include <vector>

#include "engine/objects/fields.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

class Entity;
class GameRootUI;
class WorldView;

// Marks places of the arena on the screen: as many as its owner names in each picture.
class TutorialEntityPointer : public Component {
  public:
    class PositionsPopulator {
      public:
        virtual void PopulatePositions(std::vector<glm::vec3>& positions) = 0;

      protected:
        ~PositionsPopulator() = default;
    };

    UiRect* pointerPrototype = nullptr;
    PositionsPopulator* Populator = nullptr;  // an owner that ends no sooner

    // Adds a mark over the head of a hero; none for one that is not seen.
    static void AddMarker(std::vector<glm::vec3>& positions, const WorldView& views,
                          const Entity& hero);

    void Inject(Container& scope) override;
    void OnWake() override;
    void OnLateUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&TutorialEntityPointer::pointerPrototype>(); }

  private:
    UiRect& PointerAt(size_t index);

    GameRootUI* rootUi_ = nullptr;
    std::vector<UiRect*> pointers_;
    std::vector<glm::vec3> positions_;
};

}  // namespace grindle
