#pragma once

#include "gameui/heroes/hero_detail_signals.h"
#include "gameui/portraits/entity_portrait_panel.h"
#include "gameui/portraits/portrait_3d_panel.h"
#include "gameui/screens/screen_base.h"
#include "uikit/layouts/tabbed_ui.h"

namespace grindle {

class UserProfile;
struct ScreenHeroPopulationData;

// One hero: his model, with the weapon that the player looks at, and beside it all that belongs to
// him.
class ScreenHero : public ScreenBase {
  public:
    TabbedUI* tabs = nullptr;
    EntityPortraitPanel* entityPortrait = nullptr;
    Portrait3DPanel* portraitView = nullptr;
    ButtonSymbol* closeBtn = nullptr;

    // Takes the hero to show.
    void SetCustomScreenLaunchData(const ScreenLaunchData& data) override;

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override { DrawPortraitIfRequired(); }

    static constexpr auto Fields() {
        using S = ScreenHero;
        return FieldsOf<&S::tabs, &S::entityPortrait, &S::portraitView, &S::closeBtn>(
            ScreenBase::Fields());
    }

  private:
    UiImage* Picture() const;
    void DrawPortraitIfRequired();
    void AnimatePortraitIn();
    void OnCloseClicked(ButtonSymbol& button);

    UserProfile* user_ = nullptr;
    ScreenHeroPopulationData* heroPopulateData_ = nullptr;
    GotoTabSignal* gotoTab_ = nullptr;
    ScreenHeroesDetailPopulateSignal* detailPopulate_ = nullptr;
    const CharacterCardTemplate* previewingCard_ = nullptr;  // the card that is drawn
};

}  // namespace grindle
