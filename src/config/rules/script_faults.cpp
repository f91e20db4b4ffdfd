/*
 * Walks through the configuration and lists faulty uids as texts. Each layout that is met replaces
 * the known uids with its own, and the records visited after it are checked against those. Which
 * fields hold uids is decided by name, from the two tables below.
 */
#include "config/rules/script_faults.h"

#include <algorithm>
#include <set>
#include <span>
#include <string_view>

#include "config/gameplay/layout.h"
#include "config/gameplay/level_nodes.h"
#include "config/gameplay/levels.h"
#include "protostore/records/field_access.h"
#include "protostore/records/record_walk.h"

namespace grindle {
namespace {

// Fields that name nodes by their uids, and those of a layout that name its shapes. 0 is none.
constexpr std::string_view kNamesNodes[] = {
    "parent",
    "triggers",
    "removeOn",
    "area",
    "areas",
    "enables",
    "disables",
    "toggles",
    "spawnPoints",
    "wayPoints",
    "wayPointsPerTeam",
    "fromSpawned",
    "target",
    "teamFlagDropAreas",
    "spawnCloneFlagTrigger",
    "spawnTrigger",
    "triggerStartsPerTeam",
    "triggerStopsPerTeam",
};
// Looked up in layouts and node id lists only; records whose type name starts with "Lvl" use the
// table above.
constexpr std::string_view kNamesShapes[] = {
    "teamSpawnPoints",      "powerUps",  "tugOfWarPath", "controlZones",
    "roundEndPosePosition", "teamAreas", "nodeIds",
};

// Holds the uids of one scene at a time, so a layout has to be visited before the records that
// belong to it.
class ScriptFaults {
  public:
    void Visit(const std::string& place, const ProtoItem& record) {
        const auto* layout = As<WorldLayoutTemplate>(&record);
        if (layout) Enter(place, *layout);
        if (layout || As<LvlNodeIdListTemplate>(&record)) {
            Check(place, record, kNamesShapes, shapes_, "shape");
        } else if (record.Type().name.starts_with("Lvl")) {
            Check(place, record, kNamesNodes, nodes_, "node");
        }
    }

    std::vector<std::string> Found;

  private:
    void Enter(const std::string& place, const WorldLayoutTemplate& layout) {
        const auto add = [&](std::set<int>& uids, int uid, const char* what) {
            // A uid of 0 may occur any number of times. For others, insert reports whether the uid
            // was new, so each repeat adds a text.
            if (uid == 0 || uids.insert(uid).second) return;
            Found.push_back(place + " has the " + what + " " + std::to_string(uid) + " twice");
        };
        // Uids need to be unique within one layout only. Without clearing, a second scene that
        // reuses a uid would be reported, and references could match nodes of the scene before.
        nodes_.clear();
        shapes_.clear();
        for (const auto& node : layout.nodes) add(nodes_, node->uid, "node");
        for (const auto& layer : layout.layers) {
            for (const auto& circle : layer->circles) add(shapes_, circle->uid, "shape");
            for (const auto& line : layer->lines) add(shapes_, line->uid, "shape");
        }
    }

    void Check(const std::string& place, const ProtoItem& record,
               std::span<const std::string_view> names, const std::set<int>& uids,
               const char* what) {
        // Goes up through the base types as well, so that inherited fields are checked, too.
        for (const RecordType* type = &record.Type(); type; type = type->base) {
            for (const FieldType& field : type->fields) {
                if (std::ranges::count(names, field.name) == 0) continue;
                ForEachUid(ValueOf(record, field), field, [&](int uid) {
                    if (uid == 0 || uids.contains(uid)) return;
                    Found.push_back(place + "." + std::string(field.name) + " names the " + what +
                                    " " + std::to_string(uid) + ", which is not there");
                });
            }
        }
    }

    template <class Visit>
    static void ForEachUid(const void* value, const FieldType& field, Visit visit) {
        // Reads the memory as an int32 without looking at the field's type. A name added to the
        // tables must therefore stand for such a number or a list of them in each record type it
        // is checked on.
        const auto load = [&](const void* uid) { visit(Load<int32_t>(uid)); };
        field.list ? ForEachElement(value, field, load) : load(value);
    }

    // The uids of the scene that is visited.
    std::set<int> nodes_;
    std::set<int> shapes_;
};

}  // namespace

std::vector<std::string> FindScriptFaults(const GameConfig& config) {
    ScriptFaults faults;
    ForEachRecord(config, [&](const std::string& place, const ProtoItem& record) {
        faults.Visit(place, record);
    });
    return faults.Found;
}

}  // namespace grindle
