/*
 * Turns boxes, discs, pies, lines, text and pictures into quads of four vertices, listed in runs
 * that carry a texture, a clip and a paint. Each shape fills a Field with colours and with the
 * atlas values at which they begin, then goes through Add, which applies the current space and
 * clip. Append takes over another batch as it is. AppendSeen first finds large opaque quads,
 * leaves out what they hide, and sorts the rest into open runs that CloseRuns writes out. Later
 * quads lie over earlier ones, and the sorting has to preserve that.
 */
#include "engine/render/sprites/sprite_batch.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <utility>

#include "foundation/text/unicode.h"

namespace grindle {
namespace {

Colour32 Premultiplied(Colour c, bool glow = false) {
    // With an alpha of 0, a premultiplied colour adds to what lies below it instead of covering
    // it.
    return Colour{c.r * c.a, c.g * c.a, c.b * c.a, glow ? 0 : c.a};
}

// Where the atlas has what a box shows at a place. Its corners begin outside of the inner part.
glm::vec2 PlaceInDisc(glm::vec2 place, const Rect& inner, float radius) {
    // Inside of the inner part the offset is zero, so all of it shows the disc's centre. With a
    // radius of 10, a place 5 to the right of it lies 5 / 10 * 40 = 20 atlas pixels right of the
    // centre.
    const glm::vec2 out = place - glm::clamp(place, inner.min, inner.max);
    return SpriteAtlas::kDiscCentre + out / radius * SpriteAtlas::kDiscRadius;
}

// Hidden parts of fewer pixels are cheaper to draw than to leave out.
constexpr float kWorthCutting = 40'000;

float Pixels(const Rect& area) {
    return area.Width() * area.Height();
}

// The corners have to come as lower left, lower right, upper right, upper left. Only such a quad
// fills its bounding rectangle, which both cutting and covering rely on; a turned or mirrored one
// fails here.
bool IsUpright(std::span<const SpriteVertex, 4> quad) {
    return quad[0].position.x == quad[3].position.x && quad[1].position.x == quad[2].position.x &&
           quad[0].position.y == quad[1].position.y && quad[2].position.y == quad[3].position.y &&
           quad[0].position.x < quad[2].position.x && quad[0].position.y < quad[2].position.y;
}

// A part of an upright quad.
SpriteQuad Cut(SpriteQuad quad, const Rect& piece) {
    // Two opposite corners are enough, because uv runs evenly between them: a piece that begins a
    // quarter of the way across also begins a quarter of the way through the uv. Colours and
    // thresholds stay as they are.
    const SpriteVertex low = quad[0];
    const SpriteVertex high = quad[2];
    const glm::vec2 size = high.position - low.position;
    const glm::vec2 places[] = {
        piece.min, {piece.max.x, piece.min.y}, piece.max, {piece.min.x, piece.max.y}};
    for (size_t i = 0; i < 4; ++i) {
        const glm::vec2 part = (places[i] - glm::vec2(low.position)) / size;
        quad[i].position = glm::vec3(places[i], low.position.z);
        quad[i].uv = low.uv + (high.uv - low.uv) * part;
    }
    return quad;
}

}  // namespace

// For a turned quad this is the bounding rectangle, so it may be larger than what is drawn but not
// smaller. It comes out empty when the clip lies elsewhere.
Rect SeenPart(std::span<const SpriteVertex, 4> quad, const std::optional<Rect>& clip) {
    Rect area{quad[0].position, quad[0].position};
    for (const SpriteVertex& corner : quad) {
        area.min = glm::min(area.min, glm::vec2(corner.position));
        area.max = glm::max(area.max, glm::vec2(corner.position));
    }
    return clip ? area.Intersection(*clip) : area;
}

// What the four vertices of a quad have in common. Distance values fall from 1 deep inside a shape
// to 0.5 on its outline and lower outside; the border begins at borderFrom and the fill at
// fillFrom, while sharpness says how steeply they set in.
struct SpriteBatch::Field {
    Colour32 fill;
    Colour32 border;
    float sharpness = 0;
    float borderFrom = 0;
    float fillFrom = 0;
    Paint paint = Paint::Shape;
};

void SpriteBatch::Clear() {
    vertices_.clear();
    runs_.clear();
    clips_.clear();
    SetSpace(glm::mat4(1), 1);
}

void SpriteBatch::Append(const SpriteBatch& drawn) {
    const size_t before = vertices_.size() / 4;
    vertices_.insert(vertices_.end(), drawn.vertices_.begin(), drawn.vertices_.end());
    for (const Run& run : drawn.runs_) {
        // The vertices are copied already and lie right behind those of the last run, so a run of
        // the same kind only has to be counted. Clips pushed on this batch are not applied here,
        // unlike in AppendSeen.
        if (!runs_.empty() && runs_.back().GoesOnWith(run)) {
            runs_.back().quads += run.quads;
        } else {
            runs_.push_back(run);
            runs_.back().firstQuad += before;
        }
    }
}

void SpriteBatch::AppendSeen(const SpriteBatch& drawn) {
    // Has to come first: a quad is hidden by those drawn after it, so all covers must be known
    // before the first quad is placed.
    FindCovers(drawn);
    SpriteQuad quad;
    for (Run run : drawn.runs_) {
        run.clip = Clipped(run.clip);
        for (size_t i = run.firstQuad; i < run.firstQuad + run.quads; ++i) {
            std::copy_n(drawn.vertices_.begin() + static_cast<ptrdiff_t>(i * 4), 4, quad.begin());
            AddSeen(run, i, quad, 0);
        }
    }
    CloseRuns();
}

std::optional<Rect> SpriteBatch::Clipped(const std::optional<Rect>& clip) const {
    // The last clip already holds the intersection with those below it, because PushClip stores it
    // that way. No value means that nothing is clipped, while an empty rectangle hides everything.
    if (clips_.empty()) return clip;
    return clip ? clip->Intersection(clips_.back()) : clips_.back();
}

void SpriteBatch::FindCovers(const SpriteBatch& drawn) {
    covers_.clear();
    for (const Run& run : drawn.runs_) {
        // Only solid paint without a texture counts as hiding what is below. PaintOf gives it to
        // fills of full alpha.
        if (run.paint != Paint::Solid || run.texture) continue;
        const std::optional<Rect> clip = Clipped(run.clip);
        for (size_t i = run.firstQuad; i < run.firstQuad + run.quads; ++i) {
            const std::span<const SpriteVertex, 4> quad(&drawn.vertices_[i * 4], 4);
            // A cover hides no more than its clip lets through, so the clipped area is what gets
            // measured and kept.
            const Rect area = SeenPart(quad, clip);
            if (IsUpright(quad) && Pixels(area) >= kWorthCutting) covers_.push_back({area, i});
        }
    }
}

// A quad that is hidden in part falls into those pieces that are not.
void SpriteBatch::AddSeen(const Run& run, size_t place, const SpriteQuad& quad, size_t firstCover) {
    const Rect area = SeenPart(quad, run.clip);
    if (area.Empty()) return;
    for (size_t i = firstCover; i < covers_.size(); ++i) {
        // A cover hides only what was drawn before it. The equal case keeps a solid quad from
        // hiding itself.
        if (covers_[i].quad <= place) continue;
        const Rect hidden = area.Intersection(covers_[i].area);
        // This holds for turned quads too, as their bounding rectangle is covered whole.
        if (hidden == area) return;
        // Such a quad is not cut for this cover, but a later one may still hide it.
        if (hidden.Empty() || Pixels(hidden) < kWorthCutting || !IsUpright(quad)) continue;
        // The pieces are a strip below, one on each side and one above. An area of 1000 by 600
        // whose middle 600 by 400 is hidden leaves strips of 1000 by 100 below and above, and two
        // of 200 by 400 at the sides.
        for (const Rect& piece : {Rect{area.min, {area.max.x, hidden.min.y}},
                                  Rect{{area.min.x, hidden.min.y}, {hidden.min.x, hidden.max.y}},
                                  Rect{{hidden.max.x, hidden.min.y}, {area.max.x, hidden.max.y}},
                                  Rect{{area.min.x, hidden.max.y}, area.max}}) {
            // Earlier covers have been dealt with for the whole quad, so a piece starts at the
            // next one. That also ends the recursion.
            if (!piece.Empty()) AddSeen(run, place, Cut(quad, piece), i + 1);
        }
        return;
    }
    // What a clip rectangle does not cut is drawn like what has none.
    Run whole = run;
    if (run.clip && area == SeenPart(quad, std::nullopt)) whole.clip.reset();
    AddToOpenRun(whole, quad, area);
}

bool SpriteBatch::OpenRun::Touches(const Rect& area) const {
    const auto touches = [&](const Rect& other) { return !other.Intersection(area).Empty(); };
    // The bounds of the whole run are a quick first test before its single areas are searched.
    // Areas that only share an edge have an empty intersection and do not touch.
    return touches(bounds) && std::ranges::any_of(areas, touches);
}

// A quad goes to the first run of its kind above all that it covers. The lowest one of that kind is
// not searched: whatever lies there, the quad goes no further down.
void SpriteBatch::AddToOpenRun(const Run& run, const SpriteQuad& quad, const Rect& area) {
    const auto takesIn = [&](const OpenRun& open) { return open.run.GoesOnWith(run); };
    const std::span opened = std::span(open_).first(openCount_);
    const size_t first = std::ranges::find_if(opened, takesIn) - opened.begin();
    size_t place = openCount_;
    // Goes from the top run downwards, remembers the lowest run of the right kind so far, and
    // stops at one that the quad overlaps, since it must stay above that. With runs of kinds A and
    // B, a new A joins the first run if it is clear of B, and otherwise opens a third. An
    // overlapped run of its own kind can still take it, because it is appended behind the quads
    // there.
    for (size_t i = openCount_; i-- > first;) {
        if (takesIn(open_[i])) place = i;
        if (i == first || open_[i].Touches(area)) break;
    }
    if (place == openCount_) {
        // Runs past openCount_ are left from earlier rounds and keep their memory, so a new one is
        // made only when none of them is free.
        if (openCount_++ == open_.size()) open_.emplace_back();
        OpenRun& next = open_[place];
        next.run = run;
        next.bounds = area;
        next.areas.clear();
        next.vertices.clear();
    }
    OpenRun& open = open_[place];
    open.bounds = {glm::min(open.bounds.min, area.min), glm::max(open.bounds.max, area.max)};
    open.areas.push_back(area);
    open.vertices.insert(open.vertices.end(), quad.begin(), quad.end());
}

void SpriteBatch::CloseRuns() {
    // Only the count goes back to zero; the open runs stay for the next round.
    for (const OpenRun& open : std::span(open_).first(std::exchange(openCount_, 0))) {
        runs_.push_back(open.run);
        runs_.back().firstQuad = vertices_.size() / 4;
        // AddToOpenRun stores one area with each quad, so their number is the number of quads.
        runs_.back().quads = open.areas.size();
        vertices_.insert(vertices_.end(), open.vertices.begin(), open.vertices.end());
    }
}

void SpriteBatch::Add(const Run& run, const SpriteQuad& quad) {
    if (runs_.empty() || !runs_.back().GoesOnWith(run)) {
        runs_.push_back(run);
        // Read before the vertices go in. Since place and count are set here, callers may pass 0
        // for both.
        runs_.back().firstQuad = vertices_.size() / 4;
        runs_.back().quads = 0;
    }
    ++runs_.back().quads;
    vertices_.insert(vertices_.end(), quad.begin(), quad.end());
}

void SpriteBatch::SetSpace(const glm::mat4& space, float pixelsPerUnit) {
    space_ = space;
    pixelsPerUnit_ = pixelsPerUnit;
}

void SpriteBatch::PushClip(const Rect& clip) {
    // Given a rectangle, Clipped always returns one, so there is a value to take.
    clips_.push_back(*Clipped(clip));
}

void SpriteBatch::PopClip() {
    // Needs a matching PushClip before it, as popping an empty vector is undefined.
    clips_.pop_back();
}

void SpriteBatch::Add(const Texture* texture, const Corner (&corners)[4], const Field& field) {
    const std::optional<Rect> clip = Clipped(std::nullopt);
    if (clip && clip->Empty()) return;
    SpriteQuad quad;
    for (size_t i = 0; i < 4; ++i) {
        const glm::vec2 place = corners[i].position;
        // The same as the matrix times (x, y, 0, 1): shapes are flat, so the third column has no
        // part in it.
        quad[i] = {space_[0] * place.x + space_[1] * place.y + space_[3],
                   corners[i].uv,
                   field.fill,
                   field.border,
                   field.sharpness,
                   field.borderFrom,
                   field.fillFrom};
    }
    Add({texture, clip, 0, 0, field.paint}, quad);
}

void SpriteBatch::AddBox(const Rect& shape, const Rect& uv, const Field& field) {
    Add(nullptr,
        {{shape.min, uv.min},
         {{shape.max.x, shape.min.y}, {uv.max.x, uv.min.y}},
         {shape.max, uv.max},
         {{shape.min.x, shape.max.y}, {uv.min.x, uv.max.y}}},
        field);
}

// The disc of the atlas falls by half from its centre to its outline. It does so in steps, which
// would be seen along the outline of a large one that was any sharper.
SpriteBatch::Field SpriteBatch::DiscField(float radius, const Ink& ink) const {
    constexpr float kStep = 1 / 255.0f;
    Field field;
    // The radius must be above zero, as it divides below; the callers see to that.
    field.fill = Premultiplied(ink.colour, ink.glow);
    // Without a border both thresholds lead to the same colour, and no line shows between them.
    field.border = ink.borderWidth > 0 ? Premultiplied(ink.border, ink.glow) : field.fill;
    const float perUnit = 0.5f / radius;
    // The edge is as wide as the blur, but at least a pixel and two steps of the atlas. At one
    // pixel to a unit, a radius of 50 gives 0.01 for each unit and a sharpness of 100; at a radius
    // of 100 the two steps win, and it stops at 127.5.
    field.sharpness = 1 / std::max(perUnit * std::max(ink.blur, 1 / pixelsPerUnit_), 2 * kStep);
    field.borderFrom = 0.5f + ink.blur * 0.5f * perUnit;
    // With a radius of 50 and no blur, a border of 5 puts the fill at 0.5 + 5 * 0.01 = 0.55.
    field.fillFrom = field.borderFrom + ink.borderWidth * perUnit;
    return field;
}

// The field of what shows the middle of the disc alone.
SpriteBatch::Field SpriteBatch::SolidField(const Ink& ink) {
    const Colour32 fill = Premultiplied(ink.colour, ink.glow);
    // The disc's centre has the value 1, far above both thresholds, so the fill is full
    // everywhere.
    return {fill, fill, 1000, 0.5f, 0.5f};
}

// A small box is cheaper to draw among its neighbours.
SpriteBatch::Paint SpriteBatch::PaintOf(const Rect& middle, const Field& field) const {
    constexpr float kLarge = 5'000;  // pixels
    const float pixels = middle.Width() * middle.Height() * pixelsPerUnit_ * pixelsPerUnit_;
    if (pixels < kLarge) return Paint::Shape;
    // A glowing fill has an alpha of 0, so it is never solid and never becomes a cover.
    return field.fill.a == 255 ? Paint::Solid : Paint::Plain;
}

// The corners are quarters of the disc, and what lies between them stretches its middle lines.
void SpriteBatch::Box(const Rect& box, float cornerRadius, const Ink& ink) {
    const float half = std::min(box.Width(), box.Height()) * 0.5f;
    if (half <= 0) return;
    // The corner has to be wide enough for border and blur, so a square box with a border of 4
    // gets a radius of 4. Half the shorter side is the limit, where the ends become half circles.
    const float radius = std::min(half, std::max({cornerRadius, ink.borderWidth, ink.blur}));
    if (radius == 0) {
        Field field = SolidField(ink);
        field.paint = PaintOf(box, field);
        return AddBox(box, {SpriteAtlas::kDiscCentre, SpriteAtlas::kDiscCentre}, field);
    }
    Field field = DiscField(radius, ink);
    const float pixel = 1 / pixelsPerUnit_;
    // The soft edge needs a pixel outside of the box. The limit of 0.45 radii keeps its uv within
    // the disc's picture, which ends at 1.5 radii.
    const float margin = std::min(pixel, radius * (SpriteAtlas::kDiscReach - 1.05f));
    const Rect outer = box.Grown(margin);
    const Rect inner = box.Grown(-radius);
    // Along the straight sides of a large box, the fill alone is left soon behind the outline.
    // Pieces that are turned or seen from aside have to meet at their corners, or gaps would be
    // seen.
    const bool isUpright = space_[0].y == 0 && space_[1].x == 0 && space_[1].z == 0;
    const float depth = ink.borderWidth + ink.blur + pixel + 0.02f * radius;
    const float rim = isUpright ? std::min(radius, depth) : radius;
    const Paint paint = PaintOf(box.Grown(-rim), field);
    // A small box keeps the whole rim up to inner. In a large one the body reaches out further, so
    // that more of it gets the cheaper paint.
    const Rect body = paint == Paint::Shape ? inner : box.Grown(-rim);

    const auto add = [&](float left, float bottom, float right, float top) {
        const Rect piece{{left, bottom}, {right, top}};
        const Rect uv{PlaceInDisc(piece.min, inner, radius), PlaceInDisc(piece.max, inner, radius)};
        if (!piece.Empty()) AddBox(piece, uv, field);
    };
    // The four corners reach in to inner and the four sides only to body, which leaves a middle in
    // the form of a cross for the pieces below.
    add(outer.min.x, outer.min.y, inner.min.x, inner.min.y);
    add(inner.min.x, outer.min.y, inner.max.x, body.min.y);
    add(inner.max.x, outer.min.y, outer.max.x, inner.min.y);
    add(outer.min.x, inner.min.y, body.min.x, inner.max.y);
    add(body.max.x, inner.min.y, outer.max.x, inner.max.y);
    add(outer.min.x, inner.max.y, inner.min.x, outer.max.y);
    add(inner.min.x, body.max.y, inner.max.x, outer.max.y);
    add(inner.max.x, inner.max.y, outer.max.x, outer.max.y);
    if (field.fill == Colour32(0, 0, 0, 0)) return;  // nothing inside of a frame
    field.paint = paint;
    // Where body equals inner, the two pieces after this one have no width and are skipped.
    add(inner.min.x, body.min.y, inner.max.x, body.max.y);
    add(body.min.x, inner.min.y, inner.min.x, inner.max.y);
    add(inner.max.x, inner.min.y, body.max.x, inner.max.y);
}

// Along a large disc the steps of the atlas would be seen. It has a rim like that of a box instead,
// but for those in the world, which are many and seen aslant. Nothing is drawn in the hole of a
// ring.
void SpriteBatch::Disc(glm::vec2 centre, float radius, const Ink& ink) {
    constexpr float kLarge = 100;    // pixels
    constexpr float kInWorld = 8;    // pixels to a unit
    constexpr float kWideHole = 20;  // pixels: there is more to save than eight pieces cost
    if (radius <= 0) return;
    if (radius * pixelsPerUnit_ < kLarge || pixelsPerUnit_ > kInWorld) {
        const float margin =
            std::min(1 / pixelsPerUnit_, radius * (SpriteAtlas::kDiscReach - 1.05f));
        const Field whole = DiscField(radius, ink);
        // Closer to the centre than this, a ring with a clear fill has neither border nor blur
        // left to show.
        const float hole = radius - ink.borderWidth - ink.blur - margin;
        if (whole.fill == Colour32(0, 0, 0, 0) && hole * pixelsPerUnit_ > kWideHole) {
            const auto corner = [&](int i, float away) {
                const float angle = glm::quarter_pi<float>() * static_cast<float>(i);
                const glm::vec2 out = glm::vec2(std::sin(angle), std::cos(angle)) * away;
                return Corner{centre + out,
                              SpriteAtlas::kDiscCentre + out * (SpriteAtlas::kDiscRadius / radius)};
            };
            // A side of the octagon is nearest to the centre at its middle, at cos(22.5°) = 0.924
            // of the distance of its corners. Dividing by that keeps the whole arc inside.
            const float outside = (radius + margin) / std::cos(glm::pi<float>() / 8);
            for (int i = 0; i < 8; ++i) {
                Add(nullptr,
                    {corner(i, hole), corner(i, outside), corner(i + 1, outside),
                     corner(i + 1, hole)},
                    whole);
            }
            return;
        }
        const glm::vec2 reach((radius + margin) / radius * SpriteAtlas::kDiscRadius);
        return AddBox(Rect::Around(centre, glm::vec2(2 * (radius + margin))),
                      {SpriteAtlas::kDiscCentre - reach, SpriteAtlas::kDiscCentre + reach}, whole);
    }
    const float pixel = 1 / pixelsPerUnit_;
    const float rim = std::min(radius, std::max(ink.borderWidth, ink.blur) + 8 * pixel);
    // The rim spans a full disc radius in the atlas, and the pixel outside goes on at the same
    // scale: for a rim of 8 pixels, 9 / 8 * 40 = 45.
    const float reach = (rim + pixel) / rim * SpriteAtlas::kDiscRadius;
    // An arc has so many corners that it is never further than this from its chord.
    constexpr float kFlat = 0.2f;  // pixels
    // The gap between arc and chord is about radius * angle² / 8. A radius of 100 pixels gives
    // 1.571 * 15.8 = 24.8, so 25 steps to a half turn, and a gap just under 0.2.
    const int half = static_cast<int>(
        std::ceil(glm::half_pi<float>() * std::sqrt(radius / (2 * kFlat * pixel))));
    const auto at = [&](int corner, bool isOutside) {
        const float angle =
            glm::pi<float>() * static_cast<float>(corner) / static_cast<float>(half);
        const float away = isOutside ? radius + pixel : radius - rim;
        // All outer corners share one place in the atlas and all inner ones its centre, so the
        // value depends on the distance from the outline and not on the angle.
        return Corner{centre + glm::vec2(std::sin(angle), std::cos(angle)) * away,
                      SpriteAtlas::kDiscCentre + glm::vec2(isOutside ? reach : 0, 0)};
    };
    // Made for the rim's width rather than the disc's radius, because that is what the atlas
    // radius is stretched over here.
    Field field = DiscField(rim, ink);
    for (int i = 0; i < 2 * half; ++i) {
        Add(nullptr, {at(i, false), at(i, true), at(i + 1, true), at(i + 1, false)}, field);
    }
    if (field.fill == Colour32(0, 0, 0, 0)) return;  // nothing inside of a ring
    field.paint = PaintOf(Rect::Around(centre, glm::vec2(radius)), field);
    // Each quad of the fan spans two steps of the rim and uses the same corners, so no gaps open
    // between them. The number of steps is even, so the fan closes.
    for (int i = 0; i < 2 * half; i += 2) {
        Add(nullptr,
            {{centre, SpriteAtlas::kDiscCentre}, at(i, false), at(i + 1, false), at(i + 2, false)},
            field);
    }
}

// A pie is cut into wedges of at most an eighth of a turn, long enough to hold the arc.
void SpriteBatch::Pie(glm::vec2 centre, float radius, float from, float sweep, const Ink& ink) {
    if (radius <= 0 || sweep == 0) return;
    sweep = std::clamp(sweep, -glm::two_pi<float>(), glm::two_pi<float>());
    const Field field = DiscField(radius, ink);
    // A full turn makes 6.2832 / 0.7854 = 8 wedges; the 0.01 taken off keeps a rounding error from
    // adding a ninth.
    const int wedges = std::max(1, static_cast<int>(std::ceil(std::abs(sweep) / 0.7854f - 0.01f)));
    const float step = sweep / wedges;
    // A wedge also has a corner in its middle, so each chord spans half a step. For an eighth of a
    // turn 1.02 / cos(11.25°) = 1.04 radii hold the arc; the limit of 1.45 stays within the disc's
    // picture.
    const float length = std::min(SpriteAtlas::kDiscReach - 0.05f, 1.02f / std::cos(step / 4));
    const auto corner = [&](float angle) {
        // Angles start at the top and grow clockwise where y points up; a negative sweep runs the
        // other way.
        const glm::vec2 out = glm::vec2(std::sin(angle), std::cos(angle)) * length;
        return Corner{centre + out * radius,
                      SpriteAtlas::kDiscCentre + out * SpriteAtlas::kDiscRadius};
    };
    for (int i = 0; i < wedges; ++i) {
        const float start = from + step * i;
        Add(nullptr,
            {{centre, SpriteAtlas::kDiscCentre},
             corner(start),
             corner(start + step / 2),
             corner(start + step)},
            field);
    }
}

void SpriteBatch::Line(glm::vec2 from, glm::vec2 to, float width, const Ink& ink) {
    const float length = glm::length(to - from);
    // Without a length there is no direction to divide out, and what remains of the line is its
    // round end.
    if (length == 0) return Disc(from, width / 2, ink);
    const glm::vec2 along = (to - from) / length;
    glm::mat4 turned(1);
    turned[0] = glm::vec4(along, 0, 0);
    turned[1] = glm::vec4(-along.y, along.x, 0, 0);
    turned[3] = glm::vec4(from, 0, 1);
    // Later shapes need the old space, so it is put back after the box. The turned one has its x
    // axis along the line, and since turning changes no lengths, pixelsPerUnit_ can stay.
    const glm::mat4 outer = space_;
    space_ = outer * turned;
    Box({{-width / 2, -width / 2}, {length + width / 2, width / 2}}, width / 2, ink);
    space_ = outer;
}

glm::vec2 SpriteBatch::Text(std::string_view text, glm::vec2 pen, const TextStyle& style) {
    constexpr float kLean = 0.2f;
    constexpr float kBolder = 0.03f;  // of an em
    constexpr float kApart = 0.07f;   // how far apart most letters are, in ems
    // An em of the atlas in field values.
    constexpr float kPerEm = Font::kEmPixels / (2.0f * Font::kReach);
    const Font& font = atlas_.TextFont();

    Field field;
    field.fill = Premultiplied(style.ink.colour, style.ink.glow);
    field.border =
        style.ink.borderWidth > 0 ? Premultiplied(style.ink.border, style.ink.glow) : field.fill;
    // The size of an em in pixels over its size in field values: the edge comes out about a pixel
    // wide at any size of text.
    field.sharpness = style.size * pixelsPerUnit_ / kPerEm;
    // A lower threshold takes in more of the values around the outline, so bold letters grow
    // without glyphs of their own.
    field.fillFrom = 0.5f - (style.bold ? kBolder * kPerEm : 0);
    // An outline ends within the picture of its letter, or a box would be seen around that.
    field.borderFrom = std::max({0.04f, 0.6f / field.sharpness,
                                 field.fillFrom - style.ink.borderWidth / style.size * kPerEm});

    const size_t first = vertices_.size();
    char32_t before = 0;
    while (!text.empty()) {
        // This also takes the character off the front of the text, which is what ends the loop.
        const char32_t character = NextCharacter(text);
        pen.x += font.Kerning(before, character) * style.size;
        before = character;
        const SpriteAtlas::Character& found = atlas_.Find(character);
        if (!found.shape.Empty()) {
            const Rect shape{pen + found.shape.min * style.size,
                             pen + found.shape.max * style.size};
            // The atlas grows downwards and the text's space upwards, so the lower corners take
            // the larger y of the uv.
            const Rect& uv = found.place;
            // The shift follows the height above the baseline: 10 units above it a corner moves 2
            // to the right, and below it to the left, so the letter leans without leaving the pen.
            const float low = style.italic ? (shape.min.y - pen.y) * kLean : 0;
            const float high = style.italic ? (shape.max.y - pen.y) * kLean : 0;
            Add(nullptr,
                {{{shape.min.x + low, shape.min.y}, {uv.min.x, uv.max.y}},
                 {{shape.max.x + low, shape.min.y}, uv.max},
                 {{shape.max.x + high, shape.max.y}, {uv.max.x, uv.min.y}},
                 {{shape.min.x + high, shape.max.y}, uv.min}},
                field);
        }
        pen.x += font.Advance(character) * style.size;
    }
    const bool reachesNeighbour = style.ink.borderWidth > kApart * style.size;
    // The way below lays the letters over their own outlines, which would show through a fill that
    // is not opaque.
    if (!reachesNeighbour || style.ink.colour.a < 1) return pen;

    // The outline of a letter would cover a part of the one before it: all outlines lie below.
    const size_t end = vertices_.size();
    for (size_t i = first; i < end; ++i) {
        // A copy, since push_back may move the vertices. The quad in place becomes all outline,
        // and its copy behind all the others draws the letter from fillFrom on.
        SpriteVertex letter = vertices_[i];
        vertices_[i].fill = letter.border;
        letter.border = letter.fill;
        letter.borderFrom = letter.fillFrom;
        vertices_.push_back(letter);
    }
    // The letters are all of one kind and lie in the last run, so the copies behind them only have
    // to be counted. Where nothing was stored, as under an empty clip, there may be no run at all.
    if (end > first) runs_.back().quads += (end - first) / 4;
    return pen;
}

void SpriteBatch::Picture(const Texture& texture, const Rect& box, Colour tint, float greyness,
                          const Rect& uv) {
    // The uv counts from the top of the picture, so the lower corners of the box take its larger
    // y.
    Picture(texture,
            {{box.min, {uv.min.x, uv.max.y}},
             {{box.max.x, box.min.y}, uv.max},
             {box.max, {uv.max.x, uv.min.y}},
             {{box.min.x, box.max.y}, uv.min}},
            tint, greyness);
}

void SpriteBatch::Picture(const Texture& texture, const Corner (&corners)[4], Colour tint,
                          float greyness) {
    Field field;
    field.fill = Premultiplied(tint);
    // A picture has no distance values to sharpen, so this field carries the greyness instead.
    field.sharpness = greyness;
    Add(&texture, corners, field);
}

void SpriteBatch::Quad(const glm::vec2 (&corners)[4], Colour colour) {
    constexpr glm::vec2 kSolid = SpriteAtlas::kDiscCentre;
    Field field = SolidField({.colour = colour});
    // Corners 0 and 2 are taken as opposite ends of an upright rectangle to judge the size. That
    // decides the paint alone; the quad keeps all four corners.
    field.paint = PaintOf({corners[0], corners[2]}, field);
    Add(nullptr,
        {{corners[0], kSolid}, {corners[1], kSolid}, {corners[2], kSolid}, {corners[3], kSolid}},
        field);
}

}  // namespace grindle
