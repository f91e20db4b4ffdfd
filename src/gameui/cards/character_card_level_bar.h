#pragma once

#include <string>

#include "engine/tweens/tween.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/graphics/label.h"

namespace grindle {

struct CharacterCardTemplate;

// How many copies of a card the player has, of those that the next level takes.
class CharacterCardLevelBar : public Component {
  public:
    Label* cardsTxt = nullptr;  // all parts are optional
    Label* levelTxt = nullptr;
    Slider* bar = nullptr;
    SceneObject* readyToLevelUpHolder = nullptr;
    SceneObject* notReadyToLevelUpHolder = nullptr;
    bool ShowRequiredNumCards = true;
    std::string barIncreasesSound;

    void Populate(const CharacterCardTemplate& card, int level, int numCards);
    // Counts to that number, ever slower. The bar may run empty meanwhile.
    void AnimateToCardNumber(int count, float seconds, bool forceShowBarGoingDown);
    void KillAni();

    void OnDestroy() override { KillAni(); }

    static constexpr auto Fields() {
        using C = CharacterCardLevelBar;
        return FieldsOf<&C::cardsTxt, &C::levelTxt, &C::bar, &C::readyToLevelUpHolder,
                        &C::notReadyToLevelUpHolder, &C::ShowRequiredNumCards,
                        &C::barIncreasesSound>();
    }

  private:
    void Draw();
    void CountTo(int count, float progress, bool drains);

    const CharacterCardTemplate* card_ = nullptr;
    int level_ = 0;
    int numCards_ = 0;
    float progress_ = 0;
    TweenPtr tweenAni_;
};

}  // namespace grindle
