/*
 * Lets the pool be asked by game asset instead of by prototype, and injects what it creates.
 * Inject has to come before the first new instance, which needs the scope kept there.
 */
#include "match/views/sceno_object_pooling.h"

#include "engine/container/container.h"
#include "match/views/view_content.h"

namespace grindle {

void ScenoObjectPooling::Inject(Container& scope) {
    scope_ = &scope;
    scope.Get(content_);
}

void ScenoObjectPooling::OnInjected() {
    InstanceCreated.Add(Bind<&ScenoObjectPooling::OnInstanceCreated>(this));
}

const SceneObject* ScenoObjectPooling::PrePool(const ScenoAsset* asset, int count, int maxCount) {
    const SceneObject* prototype = Load(asset);
    // The base class's overload, kept visible by the using declaration in the header.
    PrePool(prototype, count, maxCount);
    return prototype;
}

const SceneObject* ScenoObjectPooling::Load(const ScenoAsset* asset) const {
    return content_->Find(asset);
}

void ScenoObjectPooling::OnInstanceCreated(PooledScenoObject& instance) {
    scope_->Inject(instance.Object());
}

}  // namespace grindle
