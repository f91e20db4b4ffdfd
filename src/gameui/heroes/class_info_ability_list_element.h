/*
 * Declares the element that shows one ability and the list that makes such elements for a hero.
 * The list owns its copies from one Populate to the next, and both get the asset loader by
 * injection, which has to come before they are filled. The labels, image and containers of an
 * element may each be missing.
 */
#pragma once

#include <vector>

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"

namespace grindle {

class GameAssetLoader;
struct EntityAbilityInfoTemplate;
struct EntityTemplate;

// What one of a hero's abilities does.
class ClassInfoAbilityElement : public Component {
  public:
    UiImage* iconImg = nullptr;
    Label* nameTxt = nullptr;
    Label* descTxt = nullptr;
    Label* typeDescTxt = nullptr;
    Label* lockedAtTxt = nullptr;
    SceneObject* unlockedContainer = nullptr;
    SceneObject* lockedContainer = nullptr;

    void Populate(const EntityAbilityInfoTemplate& info) const;
    // Shows one container and hides the other, and sets the text in either case.
    void SetLocked(bool locked, std::string_view lockedAt) const;

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using C = ClassInfoAbilityElement;
        return FieldsOf<&C::iconImg, &C::nameTxt, &C::descTxt, &C::typeDescTxt, &C::lockedAtTxt,
                        &C::unlockedContainer, &C::lockedContainer>();
    }

  private:
    GameAssetLoader* assets_ = nullptr;
};

// All that a hero can do.
class ClassInfoAbilityListElement : public Component {
  public:
    // The pattern that is copied for each ability; it is never filled itself.
    ClassInfoAbilityElement* abilityInfoPrototype = nullptr;
    SceneObject* abilityInfosHolder = nullptr;

    // Shows the abilities of a hero; nothing else has any.
    void Populate(const EntityTemplate* hero);

    void Inject(Container& scope) override;
    void OnWake() override;

    static constexpr auto Fields() {
        using C = ClassInfoAbilityListElement;
        return FieldsOf<&C::abilityInfoPrototype, &C::abilityInfosHolder>();
    }

  private:
    GameAssetLoader* assets_ = nullptr;
    // The copies from the last Populate, kept so that the next one can destroy them.
    std::vector<SceneObject*> elements_;
};

}  // namespace grindle
