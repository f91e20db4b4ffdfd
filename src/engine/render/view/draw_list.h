#pragma once

#include <glm/mat4x4.hpp>
#include <span>
#include <vector>

#include "engine/render/material/material.h"
#include "engine/render/mesh/mesh.h"
#include "engine/render/sprites/sprite_batch.h"
#include "engine/render/view/lighting.h"
#include "engine/render/view/view.h"

namespace grindle {

// Everything that one camera sees in one frame. Filled anew each time; keeps its memory.
class DrawList {
  public:
    static constexpr size_t kMaxBones = 48;

    explicit DrawList(SpriteAtlas& atlas) : marks(atlas), sprites(atlas) {}

    void Start(const View& view, const Lighting& lighting, float seconds);

    // A mesh at its place in the world. It must exist until the list is drawn; the material is
    // copied. What the camera cannot see is left out.
    void Add(const Mesh& mesh, const Material& material, const glm::mat4& pose);
    // A skinned mesh: each vertex goes where its bone takes it, from the mesh's space into the
    // world.
    void Add(const Mesh& mesh, const Material& material, std::span<const glm::mat4> bones);

    // Draws everything that is as solid as this shader with it, instead of with its own.
    void ReplaceShaders(Shader shader);

    // Lets the marks that follow lie flat at a place: x to the right, y along z.
    void MarkFloor(glm::vec3 place);
    // The same, above whatever is painted there or grows there: no part of the marks is hidden.
    void MarkAboveFloor(glm::vec3 place);

    SpriteBatch marks;    // lie on the floor: shadows, rings, aim indicators
    SpriteBatch sprites;  // particles, lines, texts in the air

    // A mesh as the renderer reads it.
    struct Item {
        const Mesh* mesh;
        Material material;
        glm::mat4 pose;
        size_t firstBone;
        size_t bones;  // none: not skinned
        float distance;

        bool operator==(const Item&) const = default;
    };
    const View& GetView() const { return view_; }
    const Lighting& GetLighting() const { return lighting_; }
    float Seconds() const { return seconds_; }
    const std::vector<glm::mat4>& Bones() const { return bones_; }
    const std::vector<Item>& Items() const { return items_; }
    // Items as they are to be drawn: solid ones by mesh, small before large and near before far, so
    // that what is hidden is not drawn; then the transparent ones, the farthest first.
    const std::vector<Item>& Sorted();

  private:
    View view_;
    Lighting lighting_;
    float seconds_ = 0;
    std::vector<Item> items_;
    std::vector<glm::mat4> bones_;
};

}  // namespace grindle
