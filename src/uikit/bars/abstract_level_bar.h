#pragma once

#include <string>
#include <vector>

#include "engine/tweens/tween.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/graphics/label.h"

namespace grindle {

struct LevelAndXp {
    int Level = 0;
    int Xp = 0;  // within the level
};

// A level and the way to the next one. Further bars may lie over the main one, such as for what a
// reward adds: they are drawn within the main one's level. Classes below this one know the levels.
class AbstractLevelBar : public Component {
  public:
    std::vector<Slider*> bars;
    Label* currentLvlTxt = nullptr;       // "Level 3"; all texts are optional
    Label* nextLvlTxt = nullptr;          // "Level 4"
    Label* currentLvlShortTxt = nullptr;  // "3"
    Label* xpTxt = nullptr;               // "50/350"

    virtual void Set(int level, int xp, int barIndex);
    void Set(LevelAndXp value, int barIndex) { Set(value.Level, value.Xp, barIndex); }
    // The bar runs to a level and experience, through all levels on the way.
    virtual void SetAnimated(int level, int xp, int barIndex, float seconds);
    void SetAnimated(LevelAndXp value, int barIndex, float seconds) {
        SetAnimated(value.Level, value.Xp, barIndex, seconds);
    }
    bool IsAnimating(int barIndex) const;

    // The experience that a bar shows, with that of all levels before.
    int GetRawXpOfBar(int barIndex) const;
    void SetRawXpOfBar(int barIndex, int rawXp);

    // The main bar is the one that the texts tell of.
    int MainBarIndex() const { return mainBarIndex_; }
    void SetMainBarIndex(int index, bool andRedraw);
    void SetXpText(std::string_view text) const;

    static constexpr auto Fields() {
        using A = AbstractLevelBar;
        return FieldsOf<&A::bars, &A::currentLvlTxt, &A::nextLvlTxt, &A::currentLvlShortTxt,
                        &A::xpTxt>();
    }

  protected:
    // The experience that a level needs: from the one below, and from the very beginning. Negative
    // when there is no such level.
    virtual int GetXpRequiredForLevel(int level) const = 0;
    virtual int GetTotalXpRequiredForLevel(int level) const = 0;

    // Writes the texts. At the last level nothing is left to be gathered.
    virtual void SetLevelTexts(int level, bool isLast);
    virtual void SetXpTexts(int xp, int xpRequired);
    virtual std::string GetXpPostFix() const { return {}; }

  private:
    struct BarState : LevelAndXp {
        TweenPtr Tween;
    };
    // The state of a bar; null when there is no such bar.
    BarState* GetState(int index);
    const BarState* GetState(int index) const {
        return const_cast<AbstractLevelBar*>(this)->GetState(index);
    }

    std::vector<BarState> barStates_;
    int mainBarIndex_ = 0;
};

}  // namespace grindle
