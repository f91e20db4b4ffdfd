#pragma once

#include <glm/mat4x4.hpp>
#include <memory>
#include <optional>
#include <vector>

#include "engine/render/rect.h"
#include "engine/render/sprites/sprite_batch.h"

namespace grindle {

class CanvasGroup;
class Graphic;
class SceneObject;
class UiRect;

// Everything that is seen below an object, from back to front. The tree is only looked at again
// when it has changed. Each graphic keeps what it has drawn, and draws again only when it looks
// different: it has changed itself, moved, faded or is cut off elsewhere.
class CanvasPicture {
  public:
    // Looks at the tree again if the structure, the UI's count of such changes, is another one.
    void Collect(const SceneObject& root, uint32_t structure);

    // Draws a canvas whose world is the batch's own space.
    void Draw(SpriteBatch& batch);
    // Draws a canvas that a camera sees, every time anew.
    void DrawInWorld(SpriteBatch& batch, float pixelsPerUnit);

    // The foremost graphic that pointers meet at a point of the canvas's world, or null. With a
    // reach, whoever points beside a small control means that, unless the picture of another one is
    // there.
    Graphic* Find(glm::vec2 point, float reach = 0);

  private:
    static constexpr int kNone = -1;

    struct Group {
        const CanvasGroup* group;
        int outer;
        float alpha = 1;
        bool blocksTouches = true;
    };
    struct Clip {
        const UiRect* rect;
        int outer;
        Rect area{};
    };
    struct Look {
        glm::mat4 place{0};
        Rect area{};
        float alpha = -1;
        std::optional<Rect> clip{};
        bool operator==(const Look&) const = default;
    };
    struct Item {
        Graphic* graphic;
        const UiRect* rect;
        int group;
        int clip;
        Look look{};
        std::unique_ptr<SpriteBatch> drawn{};
    };

    void Add(const SceneObject& object, int group, int clip);
    void UpdateGroups();
    Look LookOf(const Item& item) const;
    static void DrawItem(const Item& item, const Look& look, SpriteBatch& batch, float scale);

    uint32_t structure_ = 0;
    std::vector<Group> groups_;
    std::vector<Clip> clips_;
    std::vector<Item> items_;
    std::vector<Item> before_;
};

}  // namespace grindle
