// icondrawer ICONS OUTPUT: draws the small pictures of the UI onto one sheet, which the game reads
// in no time. Each is made of a few flat shapes and outlined in ink, like everything else.
//
//     {"heart": [
//         {"colour": "#FF4D5E", "disc": [33, 62, 20]},
//         {"colour": "#FF4D5E", "polygon": [[16, 52], [50, 12], [84, 52], [50, 66]]},
//         {"colour": "#FFFFFF", "line": [26, 66, 34, 72, 7]}]}
//
// An icon is 100 units wide and high, counted from its lower left. A disc has a centre and a
// radius, a box two corners and the radius of its own corners, a line two ends and a width; a
// polygon may be rounded by a radius, too. What "bare" says true of has no outline.
#include <algorithm>
#include <bit>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/vector_relational.hpp>
#include <iostream>
#include <vector>

#include "engine/content/json_fields.h"
#include "engine/render/palette.h"
#include "engine/ui/graphics/icon_sheet.h"
#include "foundation/files/write_file_safely.h"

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

    // Whether any part of a shape, or of its outline, may be seen at a point.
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

std::vector<Shape> ReadIcon(const Json& source) {
    if (!source.IsArray()) throw Error("it is no list of shapes");
    std::vector<Shape> shapes;
    for (const Json& shape : source.GetArray()) shapes.push_back(ReadShape(shape));
    return shapes;
}

IconSheet::Drawn DrawAll(const Json& icons) {
    if (!icons.IsObject()) throw Error("The icons are no JSON object.");
    const int count = static_cast<int>(icons.MemberCount());
    // The sheet's sides are powers of two: software OpenGL halts to prepare for any others.
    constexpr int kWidth = 1024;
    constexpr int kColumns = kWidth / kStride;
    const auto height = static_cast<unsigned>((count / kColumns + 1) * kStride);
    IconSheet::Drawn drawn{Image(kWidth, static_cast<int>(std::bit_ceil(height))), kCell, {}};
    for (const auto& [name, source] : icons.GetObject()) {
        const int index = static_cast<int>(drawn.corners.size());
        const glm::ivec2 corner = glm::ivec2(index % kColumns, index / kColumns) * kStride;
        try {
            Draw(ReadIcon(source), drawn.sheet, corner);
        } catch (const std::exception& error) {
            throw Error(std::string("Icon ") + name.GetString() + ": " + error.what());
        }
        drawn.corners.emplace_back(name.GetString(), corner);
    }
    return drawn;
}

}  // namespace
}  // namespace grindle

int main(int count, char** words) {
    using namespace grindle;
    if (count != 3) return 2;
    try {
        const auto source = ReadWholeFile(words[1]).value();
        const std::string text(source.begin(), source.end());
        WriteFileSafely(words[2], IconSheet::Pack(DrawAll(ParseJson(text))));
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
