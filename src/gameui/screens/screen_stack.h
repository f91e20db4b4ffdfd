#pragma once

#include <vector>

#include "engine/ui/ui_rect.h"
#include "gameui/screens/screen_base.h"

namespace grindle {

class GameAssetLoader;
struct ScenoAsset;

// The screens of the main menu, one on top of the other. Only the top one is seen; when it goes,
// the one below comes back.
class ScreenStack : public Component {
  public:
    UiRect* Contents = nullptr;  // where screens lie, between the bars of the menu

    Signal<> ScreensChanged;  // a screen was added or removed
    Signal<ScreenBase&> ScreenActivated;
    Signal<> ScreenUpdatedSignal;  // a screen has changed what it shows

    // Opens a screen in place of all others. The top one stays if it is the same, unless it has to
    // be made anew. Null when there is no such screen; then nothing changes.
    ScreenBase* SetScreen(const ScenoAsset* screenAsset, bool forceRefresh = false);
    ScreenBase* AddScreen(const ScenoAsset* screenAsset);
    // Removes the top screen, unless it is the last.
    void RemoveScreen(ScreenOutroDirection direction);

    ScreenBase* Top() const { return screens_.empty() ? nullptr : screens_.back().screen.Get(); }
    size_t GetScreenCount() const { return screens_.size(); }
    void ScreenUpdated() { ScreenUpdatedSignal.Dispatch(); }

    void OnWake() override;
    void Inject(Container& scope) override;

    static constexpr auto Fields() { return FieldsOf<&ScreenStack::Contents>(); }

  private:
    struct Entry {
        Weak<ScreenBase> screen;
        std::string asset;
    };
    ScreenBase* Push(const ScenoAsset* asset, bool removeAll);
    void Activate(ScreenBase& screen);

    GameAssetLoader* assets_ = nullptr;
    ScreenChangedSignal* screenChanged_ = nullptr;
    std::vector<Entry> screens_;  // the last one is the top
    // The edges of the contents as authored, which leave room for the bars.
    float contentsTopOffset_ = 0;
    float contentsBottomOffset_ = 0;
};

}  // namespace grindle
