/*
 * Looks up the key for the button's primary weapon once at the start, then picks every frame
 * between the hint for keys and the one for thumbs.
 */
#include "match/controls/key_hint.h"

#include "engine/frame/engine.h"
#include "foundation/text/qz_lang.h"
#include "match/controls/button_control_item.h"
#include "match/controls/hero_controls.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void KeyHint::OnStart() {
    const auto* button = Object().Get<ButtonControlItem>();
    const HeroControls::WeaponKey* key =
        button ? HeroControls::KeyOf(button->PrimaryWeapon()) : nullptr;
    // Without a button there is no weapon to look up, so the hint for keys may show. A button
    // whose weapon has no key hides it.
    hasKey_ = key || !button;
    if (key && keyName) keyName->SetText(QZLang::Tran(key->name));
    if (key && keyIcon) keyIcon->SetIcon(key->icon);
    OnUpdate();
}

void KeyHint::OnUpdate() {
    const bool usesFingers = GetEngine().input.usesFingers;
    SetActiveIfExists(keyHint, hasKey_ && !usesFingers);
    SetActiveIfExists(thumbHint, usesFingers);
}

}  // namespace grindle
