#pragma once

#include "uikit/bars/abstract_level_bar.h"

namespace grindle {

class Container;
class GameConfigHandle;
struct CharacterEntityTemplate;
struct GearTemplate;
struct PlayerHeroTO;

// The bars of everything that has levels: they know what each level takes.

class GameLevelBar : public AbstractLevelBar {
  public:
    void Inject(Container& scope) override;

  protected:
    GameConfigHandle* gameConfig_ = nullptr;
};

class PlayerLevelBar : public GameLevelBar {
  protected:
    int GetXpRequiredForLevel(int level) const override;
    int GetTotalXpRequiredForLevel(int level) const override;
};

// A second bar shows how far the hero may get with his cards, and a mark says that he is there.
class HeroLevelBar : public GameLevelBar {
  public:
    const CharacterEntityTemplate* Hero = nullptr;  // needed before anything is shown
    SceneObject* reachedCapGO = nullptr;
    Label* capRisesTxt = nullptr;  // what a new cap means, while the cap rises

    using AbstractLevelBar::Set;
    using AbstractLevelBar::SetAnimated;
    void Set(int level, int xp, int barIndex) override;
    void SetAnimated(int level, int xp, int barIndex, float seconds) override;
    void Set(LevelAndXp current, LevelAndXp cap);
    void Set(const PlayerHeroTO& heroTo);

    static constexpr auto Fields() {
        return FieldsOf<&HeroLevelBar::reachedCapGO, &HeroLevelBar::capRisesTxt>(
            AbstractLevelBar::Fields());
    }

  protected:
    int GetXpRequiredForLevel(int level) const override;
    int GetTotalXpRequiredForLevel(int level) const override;
    void SetXpTexts(int xp, int xpRequired) override;
    std::string GetXpPostFix() const override { return " XP"; }

  private:
    void UpdateReachedCap(int level, int xp, int barIndex);

    LevelAndXp current_;
    LevelAndXp cap_;
};

class GearLevelBar : public GameLevelBar {
  public:
    const GearTemplate* Gear = nullptr;  // needed before anything is shown

  protected:
    int GetXpRequiredForLevel(int level) const override;
    int GetTotalXpRequiredForLevel(int level) const override;
};

// A bar of trophies, with divisions for levels.
class DivisionLevelBar : public GameLevelBar {
  protected:
    int GetXpRequiredForLevel(int level) const override;
    int GetTotalXpRequiredForLevel(int level) const override;
    void SetLevelTexts(int level, bool isLast) override;
};

}  // namespace grindle
