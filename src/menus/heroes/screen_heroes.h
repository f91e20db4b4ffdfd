#pragma once

#include "gameui/screens/screen_base.h"
#include "menus/heroes/main_hero_button.h"

namespace grindle {

class DeviceSettings;
class GameStartingUtils;
class TutorialLightbox;

// All heroes, those that the player does not have yet among them. They fly to their places.
class ScreenHeroes : public ScreenBase {
  public:
    Label* countTxt = nullptr;
    SceneObject* entityPositionsContainer = nullptr;  // the places in their order; one is enough
    MainHeroButton* buttonPrototype = nullptr;
    SceneObject* centerContainer = nullptr;  // where cards fly from
    ButtonSymbol* trainingBtn = nullptr;
    ButtonSymbol* runesBtn = nullptr;
    float heroRevealDelaySecs = 0;
    float heroRevealSecs = 0;

    // Takes the hero to show.
    void SetCustomScreenLaunchData(const ScreenLaunchData& data) override;

    void OnWake() override;
    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() {
        using S = ScreenHeroes;
        return FieldsOf<&S::countTxt, &S::entityPositionsContainer, &S::buttonPrototype,
                        &S::centerContainer, &S::trainingBtn, &S::runesBtn, &S::heroRevealDelaySecs,
                        &S::heroRevealSecs>(ScreenBase::Fields());
    }

  private:
    void AddHeroes();
    void MakePlaces(size_t count) const;
    void FlyIn(SceneObject& button, float delay) const;
    void ShowCount(int owned, int total);
    void OnHeroClicked(ButtonSymbol& button);
    void OnTrainingClicked(ButtonSymbol& button);
    void OnRunesClicked(ButtonSymbol& button);

    GameAssetLoader* assets_ = nullptr;
    UserProfile* user_ = nullptr;
    const DeviceSettings* device_ = nullptr;
    GameStartingUtils* starter_ = nullptr;
    GotoTabSignal* gotoTab_ = nullptr;
    TutorialLightbox* lightboxes_ = nullptr;
    int counted_ = 0;
};

}  // namespace grindle
