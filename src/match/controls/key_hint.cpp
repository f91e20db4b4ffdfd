#include "match/controls/key_hint.h"

#include "engine/container/container.h"
#include "match/controls/button_control_item.h"
#include "match/controls/hero_controls.h"

namespace grindle {

void KeyHint::Inject(Container& scope) {
    scope.Get(controls_);
}

void KeyHint::OnStart() {
    const auto* button = Object().Get<ButtonControlItem>();
    const HeroControls::WeaponKey* key =
        button ? HeroControls::KeyOf(button->PrimaryWeapon()) : nullptr;
    hasKey_ = key;
    if (key && keyName) keyName->SetText(key->name);
    if (key && keyIcon) keyIcon->SetIcon(key->icon);
    OnUpdate();
}

void KeyHint::OnUpdate() {
    if (keyHint) keyHint->SetActive(hasKey_ && controls_->UsesKeys());
}

}  // namespace grindle
