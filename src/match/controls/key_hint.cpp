#include "match/controls/key_hint.h"

#include "engine/container/container.h"
#include "foundation/text/qz_lang.h"
#include "match/controls/button_control_item.h"
#include "match/controls/hero_controls.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void KeyHint::Inject(Container& scope) {
    scope.Find(controls_);
}

void KeyHint::OnStart() {
    const auto* button = Object().Get<ButtonControlItem>();
    const HeroControls::WeaponKey* key =
        button ? HeroControls::KeyOf(button->PrimaryWeapon()) : nullptr;
    hasKey_ = key || !button;
    if (key && keyName) keyName->SetText(QZLang::Tran(key->name));
    if (key && keyIcon) keyIcon->SetIcon(key->icon);
    OnUpdate();
}

void KeyHint::OnUpdate() {
    const bool usesKeys = !controls_ || controls_->UsesKeys();
    SetActiveIfExists(keyHint, hasKey_ && usesKeys);
    SetActiveIfExists(thumbHint, !usesKeys);
}

}  // namespace grindle
