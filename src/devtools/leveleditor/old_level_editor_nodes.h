/*
 * Turns node components into typed records and back, with one class template that does the common
 * work for every kind. Callers use GetNodeTemplate and SetNodeTemplate; these treat the shared
 * part first and then call two hooks that a kind overrides for its own fields. Each kind with
 * fields also names them in Fields, joined to those of its base. A new field therefore has to be
 * thought of in three places: that list, the saving hook and the loading hook.
 */
#pragma once

#include "config/gameplay/level_nodes_actions.h"
#include "config/gameplay/level_nodes_modes.h"
#include "config/gameplay/level_nodes_triggers.h"
#include "devtools/leveleditor/level_editor_node_style.h"
#include "devtools/leveleditor/level_editor_root.h"

namespace grindle {

// Nodes as scenes had them before each carried its record: one class for each kind, with fields of
// its own. Such scenes open and save; what refers to other nodes is not read back.

class OldBaseLevelEditorNode : public Component, public ILevelEditorNode {
  public:
    // A record's parent is 0 when there is none, so a node that has others below it needs a uid
    // other than 0.
    int uid = 0;

    int Uid() const override { return uid; }
    void SetUid(int value) override { uid = value; }
    Component& Part() override { return *this; }
    // The colour of the node's name; none for most.
    virtual std::optional<LabelIcon> Label() const { return std::nullopt; }

    static constexpr auto Fields() { return FieldsOf<&OldBaseLevelEditorNode::uid>(); }

  protected:
    // Writes and reads what all kinds have in common.
    void Save(LvlNodeTemplate& record) const;
    void Load(const LvlNodeTemplate& record);
};

// T has to derive from LvlNodeTemplate, be default constructible and carry a kType whose name goes
// into the error text.
template <class T>
class OldBaseLevelEditorNodeT : public OldBaseLevelEditorNode {
  public:
    Box<LvlNodeTemplate> GetNodeTemplate(LevelEditorSaveContext&) override {
        // The unique_ptr owns the record while it is filled, so an exception on the way frees it.
        // After release the box is the owner.
        auto record = std::make_unique<T>();
        // The common part comes first, so a kind's hook finds it filled in and has the last word
        // on it.
        Save(*record);
        SaveToNodeTemplate(*record);
        return Box<LvlNodeTemplate>(AnyBox(record.release()));
    }
    void SetNodeTemplate(const LvlNodeTemplate& node, LevelEditorLoadContext&) override {
        // This needs only the common base, so it runs before the kind is known; uid and place have
        // changed even when the check below throws.
        Load(node);
        const T* record = As<T>(&node);
        if (!record) {
            throw ArgumentError(std::string(node.Type().name) + " is not " +
                                std::string(T::kType.name));
        }
        PopulateFromNodeTemplate(*record);
    }

  protected:
    // Both hooks do nothing by default, so a kind without fields of its own needs no code for
    // them.
    virtual void SaveToNodeTemplate(T&) const {}
    virtual void PopulateFromNodeTemplate(const T&) {}
};

// Holds at most one entity id, where the template it is turned into has a list.
struct OldLvlFilterEntitySerialized {
    int Team = -1;
    uint32_t entityTemplateId = 0;  // 0: any

    Box<EntityFilterConditionTemplate> CreateTemplate() const;
    void PopulateFromTemplate(const EntityFilterConditionTemplate& filter);

    static constexpr auto Fields() {
        using O = OldLvlFilterEntitySerialized;
        return FieldsOf<&O::Team, &O::entityTemplateId>();
    }
};

// Adds no fields, so its record gets just the uid, place, parent and name from the shared Save.
class OldLvlBasicNode : public OldBaseLevelEditorNodeT<LvlBasicNodeTemplate> {};

class OldLvlObjective : public OldBaseLevelEditorNodeT<LvlObjectiveTemplate> {
  public:
    std::string Name;
    std::string Tip;
    int Count = 0;
    OldLvlFilterEntitySerialized forWho;

    std::optional<LabelIcon> Label() const override { return LabelIcon::Green; }

    static constexpr auto Fields() {
        using O = OldLvlObjective;
        // The base's fields are handed in as well, so that uid is part of the list.
        return FieldsOf<&O::Name, &O::Tip, &O::Count, &O::forWho>(OldBaseLevelEditorNode::Fields());
    }

  private:
    // The base template reaches these through virtual calls, so they can stay private here.
    void SaveToNodeTemplate(LvlObjectiveTemplate& record) const override;
    void PopulateFromNodeTemplate(const LvlObjectiveTemplate& record) override;
};

class OldLvlOnEntityAbility : public OldBaseLevelEditorNodeT<LvlOnEntityAbilityTemplate> {
  public:
    OldLvlFilterEntitySerialized who;
    std::string onProduceAbility;
    std::string onProduceOutputTag;
    int onProduceUltimateTier = 0;
    int minTargets = 1;
    int maxTargets = -1;
    // Saved as uids, so entries that are null or have no node do not reach the record.
    std::vector<SceneObject*> action;  // the nodes that it triggers

    static constexpr auto Fields() {
        using O = OldLvlOnEntityAbility;
        return FieldsOf<&O::who, &O::onProduceAbility, &O::onProduceOutputTag,
                        &O::onProduceUltimateTier, &O::minTargets, &O::maxTargets, &O::action>(
            OldBaseLevelEditorNode::Fields());
    }

  private:
    void SaveToNodeTemplate(LvlOnEntityAbilityTemplate& record) const override;
    void PopulateFromNodeTemplate(const LvlOnEntityAbilityTemplate& record) override;
};

class OldLvlSpawnEntity : public OldBaseLevelEditorNodeT<LvlActSpawnEntityTemplate> {
  public:
    uint32_t Entity = 0;
    int Team = 0;
    std::vector<SceneObject*> spawnPoints;
    int RespawnAfterSeconds = 0;
    // Saved in the order of this list, by the same rule as the spawn points: uids only, without
    // entries that have no node.
    std::vector<SceneObject*> wayPoints;

    std::optional<LabelIcon> Label() const override { return LabelIcon::Red; }

    static constexpr auto Fields() {
        using O = OldLvlSpawnEntity;
        return FieldsOf<&O::Entity, &O::Team, &O::spawnPoints, &O::RespawnAfterSeconds,
                        &O::wayPoints>(OldBaseLevelEditorNode::Fields());
    }

  private:
    void SaveToNodeTemplate(LvlActSpawnEntityTemplate& record) const override;
    void PopulateFromNodeTemplate(const LvlActSpawnEntityTemplate& record) override;
};

}  // namespace grindle
