/*
 * Lets the player send an emote with one press, slide and release. OnInjected builds a button for
 * each category; pressing one fills subCatItems_ with its emotes, and sliding to another category
 * swaps them. The release is reported by the category button, so OnReleased looks for the item
 * under the pointer, closes the list and dispatches the emote. The shared cooldown blocks both
 * opening and sending.
 */
#include "match/hud/emotes/emote_selection_hud.h"

#include <algorithm>
#include <utility>

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/emotes.h"
#include "config/gameplay/level_rules.h"
#include "config/root/game_config.h"
#include "foundation/text/qz_lang.h"
#include "gameui/texts/full_text_ui.h"
#include "match/hud/emotes/emotes_in_order.h"
#include "match/runtime/match_signals.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void EmoteSelectionHud::Inject(Container& scope) {
    MatchPanel::Inject(scope);
    scope.Get(assets_, cooldown_, sendEmote_);
    scope.Find(fullText_);
}

void EmoteSelectionHud::OnInjected() {
    HideIfParented(btnPrototype);
    DestroyChildren(subBtnsGrid, true);
    SetActiveIfExists(subBtnsGridHolder, false);
    // A match for a single player has no use for the panel, which switches itself off before any
    // button is made.
    if (world_->Setup.Ruleset.maxPlayers < 2) return Object().SetActive(false);
    for (const EmoteTemplate* category : EmotesOf(nullptr)) {
        auto* button = AddButton(*category, btnsGrid ? *btnsGrid : Object());
        if (!button) return;
        button->Pressed.Add(Bind<&EmoteSelectionHud::OnCategoryPressed>(this));
        button->Entered.Add(Bind<&EmoteSelectionHud::OnCategoryEntered>(this));
        button->Released.Add(Bind<&EmoteSelectionHud::OnReleased>(this));
    }
}

// The emotes of a category; without one, the categories themselves.
std::vector<const EmoteTemplate*> EmoteSelectionHud::EmotesOf(const EmoteTemplate* category) const {
    // Categories are emotes without a parent, so a null category yields the top level.
    return EmotesInOrder(world_->Setup.Config, [=](const EmoteTemplate& emote) {
        return emote.showInHud && emote.parent() == category;
    });
}

EmoteSelectionItem* EmoteSelectionHud::AddButton(const EmoteTemplate& emote,
                                                 SceneObject& parent) const {
    auto* button = assets_->InstantiateInjected(btnPrototype, &parent);
    if (!button) return nullptr;
    // The copy is made from a prototype that may be hidden, so it has to be switched on.
    button->Object().SetActive(true);
    button->Populate(emote);
    return button;
}

void EmoteSelectionHud::OnLateUpdate() {
    const bool hasHero = hooks_->UserEntity() != nullptr;
    SetActiveIfExists(btnsGrid, hasHero);
    // Losing the hero in the middle of a choice discards the open list. Close does no harm when
    // repeated each frame with nothing open.
    if (!hasHero) Close();
}

// --- The emotes of a category

void EmoteSelectionHud::OnCategoryPressed(EmoteSelectionItem& category) {
    if (!subBtnsGrid || !subBtnsGridHolder || !category.Emote() || cooldown_->TimeLeft() > 0)
        return;
    // Removes the items of the category opened before; without this both sets would share the
    // grid.
    Close();
    for (const EmoteTemplate* emote : EmotesOf(category.Emote())) {
        subCatItems_.push_back(AddButton(*emote, *subBtnsGrid));
    }
    Transform& holder = subBtnsGridHolder->Object().transform;
    glm::vec3 place = holder.Position();
    // Only the height is taken from the category, so the list opens level with its button and
    // keeps its own x and z.
    place.y = category.Object().transform.Position().y;
    holder.SetPosition(place);
    subBtnsGridHolder->Object().SetActive(!subCatItems_.empty());
}

// A finger that slides across the categories opens one after the other.
void EmoteSelectionHud::OnCategoryEntered(EmoteSelectionItem& category) {
    // An open list shows that a press is under way; merely passing over a category opens nothing.
    if (!subCatItems_.empty()) OnCategoryPressed(category);
}

// A mere click has chosen nothing, and is told how it works.
void EmoteSelectionHud::OnReleased(EmoteSelectionItem& category, const PointerEvent& event) {
    constexpr float kWait = 1;
    const auto chosen = std::find_if(subCatItems_.begin(), subCatItems_.end(),
                                     [](const auto* item) { return item->IsUnderPointer(); });
    // The choice and the click test are read before Close, which destroys the items and empties
    // the list.
    const EmoteTemplate* emote = chosen == subCatItems_.end() ? nullptr : (*chosen)->Emote();
    const bool isClick = !emote && !subCatItems_.empty() && category.IsUnderPointer();
    Close();
    if (isClick && !event.cancelled && fullText_) {
        fullText_->ShowSmall(QZLang::Tran("hud-emote-how"), 3);
    }
    // Checked again at the release, because the hero may be gone or the gesture cancelled since
    // the press.
    if (!emote || event.cancelled || cooldown_->TimeLeft() > 0 || !hooks_->UserEntity()) return;
    cooldown_->Start(kWait);
    sendEmote_->Dispatch(*emote);
}

void EmoteSelectionHud::Close() {
    // The member is emptied before the first item is destroyed, so it holds no pointers to items
    // on their way out.
    for (const EmoteSelectionItem* item : std::exchange(subCatItems_, {})) item->Object().Destroy();
    SetActiveIfExists(subBtnsGridHolder, false);
}

}  // namespace grindle
