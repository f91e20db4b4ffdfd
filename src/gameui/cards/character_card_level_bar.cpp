/*
 * Shows a card's level and copies as text, a bar and a ready or not ready object, and can count
 * the copies to another number over time. Populate stores the card and its numbers, and Draw
 * paints from them. The animation changes the stored count step by step and draws again, so
 * Populate has to come first.
 */
#include "gameui/cards/character_card_level_bar.h"

#include <algorithm>

#include "config/meta/cards.h"
#include "config/rules/levels.h"
#include "engine/frame/engine.h"
#include "engine/tweens/value_tween.h"
#include "foundation/text/number_text.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void CharacterCardLevelBar::Populate(const CharacterCardTemplate& card, int level, int numCards) {
    // A tween still running would overwrite the new count at its next step.
    KillAni();
    card_ = &card;
    level_ = level;
    numCards_ = numCards;
    Draw();
}

// A card at the top level needs no more copies.
void CharacterCardLevelBar::Draw() {
    if (levelTxt) levelTxt->SetText(level_ < 1 ? "" : AddCommasToInt(level_));
    const CharacterCardLevelTemplate* next = GetCardLevel(card_->leveling(), level_ + 1);
    // At least 1, so that the division below is never by zero: 3 copies of 10 fill the bar to 0.3,
    // and 12 of 10 are clamped to 1.
    const int required = next ? std::max(next->cardsRequired, 1) : 0;
    if (cardsTxt) {
        std::string text = next ? AddCommasToInt(numCards_) : "";
        if (next && ShowRequiredNumCards) text += " / " + AddCommasToInt(required);
        cardsTxt->SetText(text);
    }
    const float full = next ? static_cast<float>(numCards_) / static_cast<float>(required) : 1;
    if (bar) bar->SetValue(std::clamp(full, 0.0f, 1.0f));
    SetActiveIfExists(readyToLevelUpHolder, next && numCards_ >= required);
    SetActiveIfExists(notReadyToLevelUpHolder, next && numCards_ < required);
}

void CharacterCardLevelBar::AnimateToCardNumber(int count, float seconds,
                                                bool forceShowBarGoingDown) {
    KillAni();
    const Property<float> progress{
        this, [this] { return progress_; },
        [=, this](float value) { CountTo(count, value, forceShowBarGoingDown); }};
    tweenAni_ = GetEngine().tweens.Start(FromTo(progress, 0, 1, {.seconds = seconds}));
}

void CharacterCardLevelBar::CountTo(int count, float progress, bool drains) {
    progress_ = progress;
    const int shown = Between(numCards_, count, progress);
    // Stores the new count and compares it with the old one, so a step that leaves the whole
    // number unchanged makes no sound.
    if (shown != std::exchange(numCards_, shown) && !barIncreasesSound.empty()) {
        GetEngine().audio.Post(barIncreasesSound);
    }
    Draw();
    // Has to follow Draw, which sets the bar from the copies: at a progress of 0.25 the draining
    // bar stands at 0.75.
    if (drains && bar) bar->SetValue(1 - progress);
}

void CharacterCardLevelBar::KillAni() {
    if (tweenAni_) tweenAni_->Kill();
    tweenAni_ = nullptr;
}

}  // namespace grindle
