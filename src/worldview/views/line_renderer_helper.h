#pragma once

#include <string>

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"

namespace grindle {

class EntityView;
class WorldView;

enum class LineTargetType {
    FromProducerToTarget,
    FromProducerParentToTarget,  // from whoever shot the shot
};

// Keeps the line on its object stretched between two views: from whoever casts or shoots to the
// target. An end without a view stays where it was put.
class LineRendererHelper : public Component {
  public:
    LineTargetType targetType = LineTargetType::FromProducerToTarget;
    float lineBaseHeight = 0;      // above the floor
    std::string attachToBoneFrom;  // as long as that hero lives
    std::string attachToBoneTo;

    void Inject(Container& scope) override;
    void Init(EntityView& producer, EntityView* target);
    // The offset is that of an end that hangs on no bone.
    void UpdatePositioning(glm::vec3 additionalOffset = glm::vec3(0));
    void SetPosTo(glm::vec3 position);

    static constexpr auto Fields() {
        using L = LineRendererHelper;
        return FieldsOf<&L::targetType, &L::lineBaseHeight, &L::attachToBoneFrom,
                        &L::attachToBoneTo>();
    }

  private:
    struct End {
        Weak<EntityView> view;
        Weak<SceneObject> bone;
    };
    static End FindEnd(EntityView* view, const std::string& bone);
    glm::vec3 PlaceOf(const End& end, glm::vec3 offset) const;

    WorldView* worldView_ = nullptr;
    End from_;
    End to_;
};

}  // namespace grindle
