#pragma once

#include <functional>
#include <vector>

#include "config/transfer/match.h"
#include "engine/ui/graphics/label.h"
#include "foundation/math/fixed_number.h"
#include "gameui/portraits/entity_portrait_panel.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class GameConfigHandle;
class GameWorld;
struct EntityTemplate;

// A hero to choose, or one of his weapons: whether he is free, and how much stronger it makes him.
class InGameChooseClassMenuItem : public Component {
  public:
    EntityPortraitPanel* portrait = nullptr;
    Label* nameTxt = nullptr;
    std::vector<SceneObject*> selectedGOs;
    std::vector<SceneObject*> notAvailableGOs;
    std::vector<SceneObject*> notOwnedGOs;
    Label* powerChangeTxt = nullptr;
    SceneObject* powerChangeUpGO = nullptr;
    SceneObject* powerChangeDownGO = nullptr;

    // How many others of the team play a hero.
    using HeroUsed = std::function<int(const EntityTemplate*)>;
    void Populate(const CharacterTO& character, std::string_view name, HeroUsed heroUsed);
    // Shows the same hero with another weapon.
    void SetCharacter(const CharacterTO& character);
    void UpdateAgainstPower(FixedNumber power) const;
    void SetSelected(bool selected) { selected_ = selected; }

    const CharacterTO* CharTO() const { return character_; }
    FixedNumber CardPower() const { return power_; }
    bool IsOwned() const { return character_ && character_->card->level > 0; }
    bool IsAvailable() const;
    // The id of the text that says why the hero is not free.
    const char* GetAvailableMessage() const;
    Signal<InGameChooseClassMenuItem&> Clicked;

    void Inject(Container& scope) override;
    void OnWake() override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using I = InGameChooseClassMenuItem;
        return FieldsOf<&I::portrait, &I::nameTxt, &I::selectedGOs, &I::notAvailableGOs,
                        &I::notOwnedGOs, &I::powerChangeTxt, &I::powerChangeUpGO,
                        &I::powerChangeDownGO>();
    }

  private:
    void OnClicked(ButtonSymbol&) { Clicked.Dispatch(*this); }

    GameWorld* world_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    ButtonSymbol* button_ = nullptr;
    const CharacterTO* character_ = nullptr;
    HeroUsed heroUsed_;
    FixedNumber power_;
    bool selected_ = false;
};

}  // namespace grindle
