/*
 * Draws levels and experience on sliders and remembers for each bar what it was last set to. All
 * drawing ends in Set: SetRawXpOfBar first splits a total into a level and a rest, and SetAnimated
 * runs a tween that calls one of the two at every step. The main bar rules the texts and the level
 * in which the others are drawn. How much a level needs is answered by the derived class.
 */
#include "uikit/bars/abstract_level_bar.h"

#include <algorithm>

#include "engine/frame/engine.h"
#include "engine/tweens/value_tween.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"

namespace grindle {

AbstractLevelBar::BarState* AbstractLevelBar::GetState(int index) {
    if (index < 0 || index >= std::ssize(bars)) return nullptr;
    // The states follow the number of bars when asked for. Growing may move them, so a pointer
    // from here must not be kept once bars are added.
    barStates_.resize(bars.size());
    return &barStates_[static_cast<size_t>(index)];
}

void AbstractLevelBar::Set(int level, int xp, int barIndex) {
    BarState* state = GetState(barIndex);
    if (!state) return;
    level = std::max(level, 1);
    // The way from this level to the next; negative when this is the last one.
    const int required = GetXpRequiredForLevel(level + 1);
    if (barIndex == mainBarIndex_) {
        // Bars left at another level are drawn against the new one: a lower level shows as empty,
        // a higher one as full.
        for (size_t i = 1; i < bars.size(); ++i) {
            const int other = barStates_[i].Level;
            if (other != level) bars[i]->SetValue(other < level ? 0 : 1);
        }
        SetLevelTexts(level, required < 0);
        SetXpTexts(xp, std::max(required, 0));
    } else if (const BarState* main = GetState(mainBarIndex_); main->Level != level) {
        // With the main bar at level 3, a bar set to level 4 gets all that is required and shows
        // full, while one set to level 2 gets 0 and shows empty.
        xp = main->Level < level ? required : 0;
        level = main->Level;
    }
    // At the last level the bar is full, which also keeps the division below from a zero or
    // negative divisor. Otherwise 50 of 200 gives 0.25.
    const bool isFull = required <= 0;
    bars[static_cast<size_t>(barIndex)]->SetValue(
        isFull ? 1 : static_cast<float>(xp) / static_cast<float>(required));
    state->Level = level;
    state->Xp = xp;
}

void AbstractLevelBar::SetLevelTexts(int level, bool isLast) {
    const auto name = [](int number) {
        return QZLang::Tran("level-number", {{"level", AddCommasToInt(number)}}, "Level [level]");
    };
    // The full bar has led from the level before to this one.
    const int from = isLast ? level - 1 : level;
    // The short text has the level itself even at the end: at last level 10 it says 10, while the
    // other two say 9 and 10.
    if (currentLvlShortTxt) currentLvlShortTxt->SetText(AddCommasToInt(level));
    if (currentLvlTxt) currentLvlTxt->SetText(name(from));
    if (nextLvlTxt) nextLvlTxt->SetText(name(from + 1));
}

void AbstractLevelBar::SetXpTexts(int xp, int xpRequired) {
    // Set passes 0 at the last level, which clears the text instead of writing a fraction.
    if (xpRequired < 1) return SetXpText({});
    SetXpText(AddCommasToInt(xp) + "/" + AddCommasToInt(xpRequired) + GetXpPostFix());
}

void AbstractLevelBar::SetXpText(std::string_view text) const {
    if (xpTxt) xpTxt->SetText(text);
}

// Without a redraw, the texts tell of the former main bar until the next Set.
void AbstractLevelBar::SetMainBarIndex(int index, bool andRedraw) {
    const BarState* state = GetState(index);
    if (!state) return;
    mainBarIndex_ = index;
    if (andRedraw) Set(state->Level, state->Xp, index);
}

int AbstractLevelBar::GetRawXpOfBar(int barIndex) const {
    const BarState* state = GetState(barIndex);
    return state ? std::max(GetTotalXpRequiredForLevel(state->Level), 0) + state->Xp : 0;
}

void AbstractLevelBar::SetRawXpOfBar(int barIndex, int rawXp) {
    int level = 0;
    int before = 0;
    int next = GetTotalXpRequiredForLevel(1);
    // Climbs until the next total is out of reach or there is no further level. With totals 0,
    // 100, 300 and 600 for levels 1 to 4, 350 stops at level 3 with before at 300, so Set gets
    // level 3 and 50. Past the last level the rest counts as 0.
    while (next >= 0 && rawXp >= next) {
        before = next;
        next = GetTotalXpRequiredForLevel(++level + 1);
    }
    Set(std::max(level, 1), next < 0 ? 0 : rawXp - before, barIndex);
}

bool AbstractLevelBar::IsAnimating(int barIndex) const {
    const BarState* state = GetState(barIndex);
    return state && state->Tween && state->Tween->IsPlaying();
}

void AbstractLevelBar::SetAnimated(int level, int xp, int barIndex, float seconds) {
    BarState* state = GetState(barIndex);
    if (!state) return;
    level = std::max(level, 1);
    // Two tweens on one bar would overwrite each other's values.
    if (state->Tween) state->Tween->Kill();
    Property<int> way{this, nullptr, nullptr};
    // Within one level the experience itself can run. Across levels it has no steady course, as it
    // starts again at each level, so the total runs instead and the target is turned into a total
    // too.
    if (level == state->Level) {
        way.get = [this, barIndex] { return GetState(barIndex)->Xp; };
        way.set = [this, level, barIndex](int value) { Set(level, value, barIndex); };
    } else {
        way.get = [this, barIndex] { return GetRawXpOfBar(barIndex); };
        way.set = [this, barIndex](int value) { SetRawXpOfBar(barIndex, value); };
        xp += GetTotalXpRequiredForLevel(level);
    }
    state->Tween = GetEngine().tweens.Start(To(std::move(way), xp, {.seconds = seconds}));
}

}  // namespace grindle
