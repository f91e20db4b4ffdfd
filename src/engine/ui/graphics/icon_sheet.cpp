#include "engine/ui/graphics/icon_sheet.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/vector_relational.hpp>
#include <vector>

#include "engine/content/json_fields.h"
#include "engine/render/palette.h"

namespace grindle {

namespace {

constexpr int kCell = 128;    // pixels
constexpr int kStride = 136;  // or a small icon would show the edge of its neighbour
constexpr float kSize = 100;  // units
constexpr float kOutline = 5;

struct Shape {
    Colour colour;
    std::vector<glm::vec2> points;  // one: a disc; two: a line; more: a polygon
    float radius = 0;
    bool bare = false;

    // Whether any of it, or of its outline, may be seen there.
    bool IsNear(glm::vec2 point) const {
        const float reach = radius + kOutline + 1;
        return glm::all(glm::greaterThan(point, lowest - reach)) &&
               glm::all(glm::lessThan(point, highest + reach));
    }
    glm::vec2 lowest{kSize}, highest{0};  // of its points
};

float DistanceToLine(glm::vec2 point, glm::vec2 from, glm::vec2 to) {
    const glm::vec2 along = to - from;
    const float length = glm::dot(along, along);
    const float part = length > 0 ? glm::dot(point - from, along) / length : 0;
    return glm::distance(point, from + along * std::clamp(part, 0.0f, 1.0f));
}

// How far a point is outside of a shape; below 0 inside.
float Distance(const Shape& shape, glm::vec2 point) {
    const std::vector<glm::vec2>& points = shape.points;
    if (points.size() == 1) return glm::distance(point, points[0]) - shape.radius;
    if (points.size() == 2) return DistanceToLine(point, points[0], points[1]) - shape.radius;
    float distance = kSize;
    bool inside = false;
    for (size_t i = 0, before = points.size() - 1; i < points.size(); before = i++) {
        const glm::vec2 a = points[i], b = points[before];
        distance = std::min(distance, DistanceToLine(point, a, b));
        const bool crosses = (a.y > point.y) != (b.y > point.y);
        if (crosses && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x)
            inside = !inside;
    }
    return (inside ? -distance : distance) - shape.radius;
}

std::vector<float> Numbers(const Json& list, size_t count) {
    std::vector<float> numbers;
    if (!list.IsArray() || list.Size() != count) throw Error("a shape has too many numbers or few");
    for (const Json& number : list.GetArray()) {
        if (!number.IsNumber()) throw Error("a shape is made of numbers");
        numbers.push_back(number.GetFloat());
    }
    return numbers;
}

Shape ReadShape(const Json& json) {
    Shape shape;
    const std::string colour = TextField(json, "colour", "#FFFFFF");
    shape.colour = Colour::Hex(static_cast<uint32_t>(std::stoul(colour.substr(1), nullptr, 16)));
    shape.bare = BoolField(json, "bare", false);
    shape.radius = NumberField(json, "radius", 0);
    if (const Json* disc = FindField(json, "disc")) {
        const auto n = Numbers(*disc, 3);
        shape.points = {{n[0], n[1]}};
        shape.radius = n[2];
    } else if (const Json* line = FindField(json, "line")) {
        const auto n = Numbers(*line, 5);
        shape.points = {{n[0], n[1]}, {n[2], n[3]}};
        shape.radius = n[4] / 2;
    } else if (const Json* box = FindField(json, "box")) {
        const auto n = Numbers(*box, 5);
        const float corner = n[4];
        shape.points = {{n[0] + corner, n[1] + corner},
                        {n[2] - corner, n[1] + corner},
                        {n[2] - corner, n[3] - corner},
                        {n[0] + corner, n[3] - corner}};
        shape.radius = corner;
    } else {
        ForEachIn(json, "polygon", [&](const Json& point) {
            const auto n = Numbers(point, 2);
            shape.points.emplace_back(n[0], n[1]);
        });
        if (shape.points.size() < 3) throw Error("there is a shape that is none");
    }
    for (const glm::vec2 point : shape.points) {
        shape.lowest = glm::min(shape.lowest, point);
        shape.highest = glm::max(shape.highest, point);
    }
    return shape;
}

// Everything in front covers what is behind, and the outline is behind all.
void Draw(const std::vector<Shape>& shapes, Image& sheet, glm::ivec2 corner) {
    constexpr float kUnit = kSize / kCell;
    const auto coverage = [](float distance) {
        return std::clamp(0.5f - distance / kUnit, 0.0f, 1.0f);
    };
    std::vector<float> distances(shapes.size());
    for (int y = 0; y < kCell; ++y) {
        for (int x = 0; x < kCell; ++x) {
            const glm::vec2 point((x + 0.5f) * kUnit, kSize - (y + 0.5f) * kUnit);
            Colour pixel = palette::kInk.WithAlpha(0);
            for (size_t i = 0; i < shapes.size(); ++i) {
                distances[i] = shapes[i].IsNear(point) ? Distance(shapes[i], point) : kSize;
                if (!shapes[i].bare) {
                    pixel.a = std::max(pixel.a, coverage(distances[i] - kOutline));
                }
            }
            for (size_t i = 0; i < shapes.size(); ++i) {
                const float part = coverage(distances[i]);
                if (part > 0) pixel = Lerp(pixel, shapes[i].colour, part);
            }
            sheet.At(corner.x + x, corner.y + y) = pixel;
        }
    }
}

}  // namespace

IconSheet::IconSheet(std::string_view json) {
    const rapidjson::Document document = ParseJson(json);
    if (!document.IsObject()) throw Error("The icons are no JSON object.");
    const int count = static_cast<int>(document.MemberCount());
    // Sides that are powers of two: software OpenGL halts to prepare for any others.
    constexpr int kWidth = 1024;
    constexpr int kColumns = kWidth / kStride;
    const auto height = static_cast<unsigned>((count / kColumns + 1) * kStride);
    Image sheet(kWidth, static_cast<int>(std::bit_ceil(height)));
    std::vector<std::pair<std::string, glm::ivec2>> places;
    for (const auto& [name, source] : document.GetObject()) {
        const int index = static_cast<int>(places.size());
        places.emplace_back(name.GetString(),
                            glm::ivec2(index % kColumns, index / kColumns) * kStride);
        try {
            std::vector<Shape> shapes;
            if (!source.IsArray()) throw Error("it is no list of shapes");
            for (const Json& shape : source.GetArray()) shapes.push_back(ReadShape(shape));
            Draw(shapes, sheet, places.back().second);
        } catch (const std::exception& error) {
            throw Error("Icon " + places.back().first + ": " + error.what());
        }
    }
    const glm::vec2 size(sheet.width, sheet.height);
    const auto texture = std::make_shared<Texture>(std::move(sheet));
    for (const auto& [name, corner] : places) {
        const Rect part{glm::vec2(corner) / size, glm::vec2(corner + kCell) / size};
        icons_.emplace(name, std::make_shared<Sprite>(Sprite{texture, part}));
    }
}

std::shared_ptr<const Sprite> IconSheet::Find(std::string_view name) const {
    const auto found = icons_.find(name);
    return found == icons_.end() ? nullptr : found->second;
}

}  // namespace grindle
