#pragma once

#include <string>
#include <vector>

#include "engine/objects/fields.h"
#include "scenekit/pools/poolable.h"

namespace grindle {

// Stands on gear of several pieces that belong on different bones, such as a sword and a shield.
// Below a hero it puts a copy of each where it belongs, and hides the gear itself.
class GearWeaponAttacher : public Component, public IPoolableScenoObject {
  public:
    struct AttachmentPoint {
        SceneObject* transformReference = nullptr;  // the piece
        std::string boneName;
        bool showJustWeapon = false;  // the piece is seen in pictures of the gear alone, too

        static constexpr auto Fields() {
            using P = AttachmentPoint;
            return FieldsOf<&P::transformReference, &P::boneName, &P::showJustWeapon>();
        }
    };
    std::vector<AttachmentPoint> attachmentPoints;

    // Shows the gear itself, without a hero. Disabled first, it is not attached later.
    void ShowJustWeapon();

    void OnStart() override { Attach(); }
    void OnPoolAwake() override { Attach(); }
    void OnPoolSleep() override;

    static constexpr auto Fields() { return FieldsOf<&GearWeaponAttacher::attachmentPoints>(); }

  private:
    void Attach();
    void DestroyCreatedGOs();

    std::vector<Weak<SceneObject>> createdGOs_;
};

}  // namespace grindle
