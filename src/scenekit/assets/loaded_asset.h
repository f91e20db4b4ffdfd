#pragma once

#include <memory>
#include <type_traits>

#include "engine/objects/scene_object.h"
#include "engine/ui/graphics/sprite.h"
#include "engine/video/video_clip.h"

namespace grindle {

// What an entry of the asset catalogue stands for: a prototype, a picture, a film, or nothing.
struct LoadedAsset {
    SceneObject* prototype = nullptr;  // stays for as long as the program runs
    std::shared_ptr<const Sprite> sprite;
    std::shared_ptr<const VideoClip> video;

    explicit operator bool() const { return prototype || sprite || video; }

    // The asset as what it is wanted for: the prototype itself or one of its components, the sprite
    // or its texture. Null when it is something else.
    template <class T>
    auto As() const {
        if constexpr (std::is_same_v<T, Sprite>) {
            return sprite;
        } else if constexpr (std::is_same_v<T, VideoClip>) {
            return video;
        } else if constexpr (std::is_same_v<T, Texture>) {
            return sprite ? sprite->texture : nullptr;
        } else if constexpr (std::is_same_v<T, SceneObject>) {
            return prototype;
        } else {
            return prototype ? prototype->Get<T>() : nullptr;
        }
    }
};

}  // namespace grindle
