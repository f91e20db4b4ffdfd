#pragma once

#include <string>

#include "foundation/signals/connection.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class RootUI;
class TutorialLightbox;

// Stands beside a button that the tutorial may want to point out when its screen is seen.
class LightboxTutorial : public Component {
  public:
    ButtonSymbol* buttonToHilight = nullptr;
    std::string stepElement;       // what the tutorial calls it
    bool retryAfterOther = false;  // when the lightbox or dialog before it has closed

    void Inject(Container& scope) override;
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;

    static constexpr auto Fields() {
        using L = LightboxTutorial;
        return FieldsOf<&L::buttonToHilight, &L::stepElement, &L::retryAfterOther>();
    }

  private:
    void TryShow();
    void Listen();
    void OnOtherClosed();
    Routine AskOnceSeen();

    RootUI* ui_ = nullptr;
    TutorialLightbox* lightboxes_ = nullptr;  // none where nobody is signed in
    bool needToListenForClose_ = false;
    bool isInDialog_ = false;
    Connection lightboxCloses_;
    Connection dialogsClose_;
};

}  // namespace grindle
