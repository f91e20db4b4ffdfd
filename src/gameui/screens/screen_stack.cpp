/*
 * Keeps the menu's screens in a list whose end is the top. SetScreen and AddScreen both load
 * through Push, which removes the screens below or only hides them. Push and RemoveScreen then
 * hand the new top to Activate, which fits the contents area to it and announces it.
 */
#include "gameui/screens/screen_stack.h"

#include "app/assets/game_asset_loader.h"
#include "uikit/root/stretch.h"

namespace grindle {

void ScreenStack::OnWake() {
    // Activate overwrites these offsets, so the authored ones must be read before the first screen
    // opens.
    contentsTopOffset_ = Contents->GetPlacement().OffsetMax().y;
    contentsBottomOffset_ = Contents->GetPlacement().OffsetMin().y;
}

void ScreenStack::Inject(Container& scope) {
    scope.Get(assets_, screenChanged_);
}

ScreenBase* ScreenStack::SetScreen(const ScenoAsset* screenAsset, bool forceRefresh) {
    // Screens are compared by asset id. A top that has been destroyed does not count as the same,
    // so it is loaded again.
    const bool isSame = screenAsset && !screens_.empty() && screens_.back().screen &&
                        screens_.back().asset == screenAsset->id;
    return isSame && !forceRefresh ? screens_.back().screen.Get() : Push(screenAsset, true);
}

ScreenBase* ScreenStack::AddScreen(const ScenoAsset* screenAsset) {
    return Push(screenAsset, false);
}

ScreenBase* ScreenStack::Push(const ScenoAsset* asset, bool removeAll) {
    auto* screen = assets_->LoadAndInstantiate<ScreenBase>(asset, &Contents->Object());
    if (!screen) return nullptr;
    StretchToParent(*screen->Object().Get<UiRect>());
    const ScreenOutroDirection direction = screen->PreviousScreenReplacementDirection();
    for (const Entry& below : screens_) {
        if (!below.screen) continue;
        if (!removeAll) {
            below.screen->MovedToQueue();
        } else {
            // Only the top is seen leaving; the hidden ones go at once. The test compares
            // addresses within the vector, which is therefore cleared after the loop.
            const bool wasTop = &below == &screens_.back();
            below.screen->Remove(wasTop ? direction : ScreenOutroDirection::Instant);
        }
    }
    if (removeAll) screens_.clear();
    screens_.push_back({screen, asset->id});
    screen->SetScreenStack(this);
    Activate(*screen);
    ScreensChanged.Dispatch();
    return screen;
}

void ScreenStack::Activate(ScreenBase& screen) {
    const Placement placement = Contents->GetPlacement();
    Contents->SetOffsets(
        {placement.OffsetMin().x, screen.TakeBottomBar ? 0 : contentsBottomOffset_},
        {placement.OffsetMax().x, screen.TakeTopBar ? 0 : contentsTopOffset_});
    screen.MovedToTop();
    ScreenActivated.Dispatch(screen);
    if (const auto info = screen.GetScreenInfo()) screenChanged_->Dispatch(*info);
}

void ScreenStack::RemoveScreen(ScreenOutroDirection direction) {
    if (screens_.size() < 2) return;
    const Weak<ScreenBase> top = screens_.back().screen;
    // The entry goes first, so Top() already answers with the screen below while the old one is
    // still sliding out.
    screens_.pop_back();
    if (top) top->Remove(direction);
    if (const Weak<ScreenBase> below = screens_.back().screen) Activate(*below.Get());
    ScreensChanged.Dispatch();
}

}  // namespace grindle
