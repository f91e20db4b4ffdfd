/*
 * Hangs copies of gear pieces on bones found under the gear's parent. The gear itself is hidden
 * meanwhile. Going to sleep in the pool, or showing the gear alone, destroys the copies.
 */
#include "gameui/heroes/gear_weapon_attacher.h"

#include "engine/frame/engine.h"

namespace grindle {

void GearWeaponAttacher::Attach() {
    const SceneObject* root = Object().Parent();
    // A list that is not empty means the copies were made already, so starting and waking may both
    // call this.
    if (!Enabled() || !createdGOs_.empty() || !root) return;
    Object().SetActive(false);
    for (const AttachmentPoint& point : attachmentPoints) {
        SceneObject* bone = root->FindInChildren(point.boneName);
        if (!bone || !point.transformReference) continue;
        SceneObject& copy = GetEngine().Instantiate(*point.transformReference, bone);
        copy.transform.SetLocalPosition(glm::vec3(0));
        copy.SetActive(true);
        createdGOs_.emplace_back(&copy);
    }
}

void GearWeaponAttacher::DestroyCreatedGOs() {
    for (const Weak<SceneObject>& copy : std::exchange(createdGOs_, {})) {
        if (copy) copy->Destroy();
    }
}

void GearWeaponAttacher::ShowJustWeapon() {
    DestroyCreatedGOs();
    Object().SetActive(true);
    for (const AttachmentPoint& point : attachmentPoints) {
        if (point.transformReference) point.transformReference->SetActive(point.showJustWeapon);
    }
}

void GearWeaponAttacher::OnPoolSleep() {
    DestroyCreatedGOs();
    // Undoes an earlier disabling, so that the next wake attaches again.
    SetEnabled(true);
}

}  // namespace grindle
