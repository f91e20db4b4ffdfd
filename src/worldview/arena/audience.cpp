#include "worldview/arena/audience.h"

#include <algorithm>
#include <string>
#include <vector>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/mesh/mesh_builder.h"
#include "engine/render/stage/mesh_drawable.h"
#include "worldview/arena/arena_look.h"
#include "worldview/arena/arena_plan.h"
#include "worldview/arena/dice.h"
#include "worldview/arena/taken_places.h"

namespace grindle {
namespace {

constexpr float kPlace = 0.8f;  // room for each person beside the next
constexpr int kPeople = 7;      // people in a row
constexpr float kLength = kPlace * kPeople;
constexpr float kDepth = 0.95f;
constexpr float kStep = 0.5f;

// A stand looks at the arena along -z; each row is behind and above the one before.
class Stand {
  public:
    Stand(const ArenaLook& look, unsigned seed) : look_(look), dice_(seed) {}

    std::shared_ptr<const Mesh> Build(int rows) {
        for (int row = 0; row < rows; ++row) {
            const float z = static_cast<float>(row) * kDepth;
            const float floor = kStep * static_cast<float>(row + 1);
            mesh_.Bone("seats").Paint(look_.seat.Shaded(row % 2 == 0 ? 1 : 0.9f));
            mesh_.Box({0, floor / 2, z}, {kLength, floor, kDepth});
            for (int i = 0; i < kPeople && !look_.people.empty(); ++i) {
                if (dice_.Between(0, 1) < 0.16f) continue;
                mesh_.Bone(std::to_string(row) + " " + std::to_string(i));
                const float x = (static_cast<float>(i) - 0.5f * (kPeople - 1)) * kPlace;
                AddPerson({x + dice_.Between(-0.08f, 0.08f), floor, z});
            }
        }
        return mesh_.Build();
    }

  private:
    void AddPerson(glm::vec3 feet) {
        constexpr Colour kHeads[] = {palette::kSkin, palette::kSkin.Shaded(0.6f),
                                     Colour::Hex(0x6B4630), Colour::Hex(0x3A3040)};
        const glm::vec3 neck = feet + glm::vec3(0, dice_.Between(0.6f, 0.76f), 0);
        mesh_.Paint(dice_.OneOf(look_.people));
        mesh_.Tube(feet, neck, 0.2f, 0.26f, 5);
        for (const float side : {-1.0f, 1.0f}) {
            if (dice_.Between(0, 1) > 0.45f) continue;  // an arm that is down is not seen
            const glm::vec3 hand = neck + glm::vec3(side * 0.36f, 0.5f, -0.05f);
            mesh_.Tube(neck + glm::vec3(side * 0.24f, -0.12f, 0), hand, 0.09f, 0.07f, 3);
        }
        mesh_.Paint(dice_.OneOf(kHeads));
        mesh_.Ball(neck + glm::vec3(0, 0.17f, 0), glm::vec3(0.24f), 5);
    }

    const ArenaLook& look_;
    Dice dice_;
    MeshBuilder mesh_;
};

// A side of the arena.
struct Side {
    int rows;
    float turn;
    float away;  // from the arena's middle
    float half;  // half of the side's length
};

// The places of the stands, from the middle of a side.
std::vector<float> PlacesAlong(const Side& side) {
    constexpr float kCorner = 3;  // what stays free at the corners
    constexpr float kBetween = 0.5f;
    constexpr float kStand = kLength + kBetween;
    const auto count = static_cast<int>((side.half - kCorner) * 2 / kStand);
    std::vector<float> places;
    for (int i = 0; i < count; ++i) {
        places.push_back((static_cast<float>(i) - 0.5f * static_cast<float>(count - 1)) * kStand);
    }
    return places;
}

}  // namespace

void Audience::TakeSeats(const ArenaPlan& plan, const ArenaLook& look) {
    constexpr float kFromWall = 1.7f;
    const glm::vec2 half = plan.half;
    const glm::ivec3 rows(look.seats);
    const TakenPlaces taken(Object());
    material_->shader = Shader::Crowd;
    for (const Side& side :
         {Side{rows.x, 0, half.y, half.x}, Side{rows.y, 90, half.x, half.y},
          Side{rows.y, 270, half.x, half.y}, Side{rows.z, 180, half.y, half.x}}) {
        if (side.rows < 1) continue;
        const std::shared_ptr<const Mesh> kinds[] = {Stand(look, 3).Build(side.rows),
                                                     Stand(look, 8).Build(side.rows)};
        const glm::quat turn = FromEuler({0, side.turn, 0});
        int next = 0;
        for (const float aside : PlacesAlong(side)) {
            const std::shared_ptr<const Mesh>& kind = kinds[next++ % 2];
            const glm::vec3 place = turn * glm::vec3(aside, kOutside, side.away + kFromWall);
            if (taken.IsFree({place.x, place.z}, kLength / 2)) Place(kind, place, turn);
        }
    }
}

void Audience::Place(const std::shared_ptr<const Mesh>& kind, glm::vec3 place, glm::quat turn) {
    SceneObject& stand = GetEngine().Create("stand", &Object());
    stand.transform.SetPose(place, turn);
    auto& drawn = stand.Add<MeshRenderer>();
    drawn.mesh = kind;
    drawn.material = material_;
}

void Audience::Cheer(float strength) {
    joy_ = std::max(joy_, strength);
}

void Audience::OnUpdate() {
    constexpr float kCalmsDown = 0.4f;  // a second
    joy_ = std::max(0.0f, joy_ - kCalmsDown * GetEngine().time.delta);
    material_->timeFill = std::min(joy_, 1.0f);
}

}  // namespace grindle
