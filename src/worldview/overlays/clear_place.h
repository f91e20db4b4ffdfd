#pragma once

#include <vector>

#include "engine/objects/fields.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

class TakenRoom;
class WorldScenoHooks;

// Moves its element to the first of several places that covers neither the user's hero, nor the
// controls that he needs, nor the marks that it belongs to. It stays as long as it can.
class ClearPlace : public Component {
  public:
    std::vector<UiRect*> places;  // siblings without a look
    std::vector<UiRect*> marks;   // while they are seen

    void Inject(Container& scope) override;
    void OnStart() override { MoveTo(0); }
    void OnLateUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&ClearPlace::places, &ClearPlace::marks>(); }

  private:
    void MoveTo(size_t place);
    bool IsClear(const UiRect& place) const;

    const WorldScenoHooks* hooks_ = nullptr;
    const TakenRoom* taken_ = nullptr;
    size_t place_ = 0;
};

}  // namespace grindle
