#pragma once

#include <functional>
#include <map>

#include "gameui/gems/gem_panel.h"

namespace grindle {

class BuyingHelper;
struct EntityTemplate;
struct ValueModifierTag;

// The perks of a hero, or of all heroes of the player. A hero's perks are bought one after the
// other, as his levels bring them.
class GemList : public Component {
  public:
    GemPanel* prototype = nullptr;
    SceneObject* parent = nullptr;
    bool CanMarkRoosterSeen = false;

    void ShowHero(const EntityTemplate& hero);
    // Shows the perks that change the value.
    void ShowCategory(const ValueModifierTag& tag);

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnEnable() override { Refresh(); }

    static constexpr auto Fields() {
        return FieldsOf<&GemList::prototype, &GemList::parent, &GemList::CanMarkRoosterSeen>();
    }

  private:
    void Show(std::function<void()> addPerks);
    void Refresh();
    void AddPerksOf(const EntityTemplate& entity, const ValueModifierTag* tag);
    // Adds a perk. True when the player has it.
    bool AddPerk(const EntityTemplate& hero, const GemTemplate& perk, int level, bool isNext);
    void OnBuyClicked(GemPanel* panel, int priceIndex);

    GameAssetLoader* assets_ = nullptr;
    UserProfile* user_ = nullptr;
    BuyingHelper* buying_ = nullptr;
    std::function<void()> refreshAction_;
};

// Chooses what the perks of a GemList are about.
class GemListCategories : public Component {
  public:
    GemList* gemList = nullptr;
    ButtonSymbol* categoryPrototype = nullptr;
    SceneObject* categoryParent = nullptr;

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() {
        using G = GemListCategories;
        return FieldsOf<&G::gemList, &G::categoryPrototype, &G::categoryParent>();
    }

  private:
    std::vector<const ValueModifierTag*> FindTags() const;
    void AddCategory(const ValueModifierTag& tag);
    void SelectCategory(const ValueModifierTag& tag);
    void OnCategoryClicked(ButtonSymbol& button);

    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    UserProfile* user_ = nullptr;
    std::map<const ValueModifierTag*, ButtonSymbol*> categoryButtons_;
};

}  // namespace grindle
