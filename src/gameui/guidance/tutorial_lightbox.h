#pragma once

#include <string_view>

#include "foundation/locks/qz_locker.h"
#include "foundation/signals/signal.h"

namespace grindle {

class ButtonSymbol;
class Container;
class FrontEndPostMatchDisplay;
class GameConfigHandle;
class LightboxTutorialOverlay;
class RootUI;
class UserProfile;

// Points out controls of the menus, when a step of the player's tutorial is about them. There is
// one at a time.
class TutorialLightbox : public Live {
  public:
    Signal<> LightBoxClosed;
    // Keeps lightboxes away: while somebody holds it, none comes.
    QZLocker<> Lock;

    // Whether a lightbox has come. The element is what the data calls the control.
    bool TryShow(std::string_view element, ButtonSymbol& button);
    // True when nothing is in front of the screens, or about to come there.
    bool IsScreenFree() const;
    bool IsFree() const { return IsScreenFree() && Lock.Unlocked(); }
    // Whether a button has come: what is still on its way in does not work yet.
    static bool HasCome(const ButtonSymbol& button);

    void Inject(Container& session);

  private:
    FrontEndPostMatchDisplay* postMatchDisplay_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    RootUI* ui_ = nullptr;
    UserProfile* user_ = nullptr;
    Weak<LightboxTutorialOverlay> shown_;
};

}  // namespace grindle
