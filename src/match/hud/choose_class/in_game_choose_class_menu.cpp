#include "match/hud/choose_class/in_game_choose_class_menu.h"

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/entities.h"
#include "config/rules/cards.h"
#include "engine/frame/engine.h"
#include "engine/ui/graphics/label.h"
#include "gameui/portraits/entity_portrait_panel.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/players/world_players.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

void InGameChooseClassMenu::Inject(Container& scope) {
    scope.Get(assets_, world_);
}

void InGameChooseClassMenu::StartChooseSequence(const List<Box<CharacterTO>>& heroes,
                                                Callback callback) {
    callback_ = std::move(callback);
    world_->Players->UserIsChangingClass = true;
    HideIfParented(card);
    for (const auto& hero : heroes) {
        heroes_.push_back(hero.Get());
        SceneObject& shown = *assets_->InstantiateInjected(card, list);
        if (auto* portrait = shown.FindFirst<EntityPortraitPanel>(SceneObject::Search::All)) {
            portrait->Populate(*GetEntity(hero.Get()), true);
        }
        const std::string number = std::to_string(heroes_.size());
        shown.FindFirst<Label>(SceneObject::Search::All)
            ->SetText(number + "  " + GetEntity(hero.Get())->name);
        auto* button = shown.Get<ButtonSymbol>();
        button->UserData = heroes_.back();
        button->Clicked.Add(Bind<&InGameChooseClassMenu::OnClicked>(this));
        shown.SetActive(true);
    }
}

void InGameChooseClassMenu::OnDestroy() {
    if (world_) world_->Players->UserIsChangingClass = false;
}

void InGameChooseClassMenu::OnUpdate() {
    for (size_t i = 0; i < heroes_.size(); ++i) {
        const auto digit = static_cast<Key>(static_cast<size_t>(Key::Digit1) + i);
        if (GetEngine().input.Pressed(digit)) return Choose(*heroes_[i]);
    }
}

void InGameChooseClassMenu::OnClicked(ButtonSymbol& button) {
    Choose(*std::any_cast<const CharacterTO*>(button.UserData));
}

void InGameChooseClassMenu::Choose(const CharacterTO& hero) {
    if (std::exchange(waiting_, true)) return;
    callback_(hero, [menu = Weak<InGameChooseClassMenu>(this)](bool accepted) {
        if (!menu) return;
        menu->waiting_ = false;
        if (accepted) menu->Object().Destroy();
    });
}

}  // namespace grindle
