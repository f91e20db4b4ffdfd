#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "engine/render/view/draw_list.h"

namespace grindle {

// Remembers what the screen shows, and finds where the next picture differs. Menus hardly change,
// and where the processor draws, all that stays the same need not cost anything.
class ScreenChanges {
  public:
    // Where the picture may look different from the last one that was given; none: everywhere.
    std::optional<Rect> Find(Colour background, const DrawList& world, const SpriteBatch& overlay);
    // A camera has drawn into a texture since then.
    void Add(const Texture& drawn) { drawn_.push_back(&drawn); }
    // Forgets the last picture, as the screen now shows one that was not compared here.
    void Forget();

  private:
    // Flat things as they were drawn. Addresses may be used again, so it knows whose they were.
    struct Flat {
        std::vector<SpriteVertex> vertices;
        std::vector<SpriteBatch::Run> runs;
        std::vector<std::pair<LifeFlag, int>> textures;  // of the runs, with their versions
    };

    bool FindIn(const DrawList& world, Rect& area) const;
    bool FindIn(const Flat& before, const SpriteBatch& now, Rect* area) const;
    static void Keep(const SpriteBatch& shown, Flat& as);

    bool isKnown_ = false;  // all of the last picture, and not its view alone
    Colour background_;
    View view_;
    Lighting lighting_;
    std::vector<DrawList::Item> items_;
    std::vector<LifeFlag> meshes_;  // of the items
    std::vector<glm::mat4> bones_;
    Flat marks_;
    Flat sprites_;
    Flat overlay_;
    std::vector<const Texture*> drawn_;
};

}  // namespace grindle
