#pragma once

#include "uikit/transitions/qz_ui_transitions.h"

namespace grindle {

class Container;
class GameAssetLoader;
class GameConfigHandle;
struct ScenoAsset;

// The game's covers. Those that records name follow each other without a gap.
class GameUiTransitions : public QZUITransitions {
  public:
    static constexpr const char* NAME = "UITransitionTransitioner";

    // Shows the cover that a record names, or the default one, if there is none such.
    [[nodiscard]] QZUITransitionLockPtr ShowTransitionable(const ScenoAsset* asset);

    void Inject(Container& scope) override;

  private:
    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
};

}  // namespace grindle
