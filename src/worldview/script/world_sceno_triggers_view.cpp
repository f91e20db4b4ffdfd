/*
 * Turns what the level's nodes trigger into objects, dialogs, texts, bubbles and sounds. The
 * handlers bound in OnInjected only note events while the match computes a frame; OnUpdate shows
 * them in the order of the notes once the match is live. Before that it tells the script which
 * objects are gone. objects_ ties objects to the nodes that made them, and ObjectOf uses it so
 * that later events, messages and sounds reach the same object. While the match catches up, the
 * notes on spawned objects are cut down to what still matters.
 */
#include "worldview/script/world_sceno_triggers_view.h"

#include <algorithm>

#include "app/pools/sceno_object_pooling.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "foundation/text/qz_lang.h"
#include "gameui/root/root_ui.h"
#include "gameui/texts/full_text_ui.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/world_io.h"
#include "simulation/level/nodes/spawn_entity_node.h"
#include "simulation/level/nodes/view_nodes.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/players/world_players.h"
#include "uikit/sequences/ui_anim_sequence.h"
#include "worldview/overlays/emote_bubble_overlay.h"
#include "worldview/script/lvl_text_dialog.h"
#include "worldview/views/entity_vfx_view.h"
#include "worldview/views/world_view.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

void WorldScenoTriggersView::Inject(Container& scope) {
    scope.Get(world_, worldView_, assets_, gameConfig_, ui_, worldUi_, fullText_, pool_);
}

void WorldScenoTriggersView::OnInjected() {
    world_->Nodes->TriggeredNode.Add(Bind<&WorldScenoTriggersView::OnTriggeredNode>(this));
    // Nodes are bound one by one, so this covers the nodes that exist now. events_ and objects_
    // keep bare pointers to them, so the nodes must outlive both.
    for (const auto& node : world_->Nodes->AllNodes()) {
        if (auto* dialog = dynamic_cast<LvlActTextDialogNode*>(node.get())) {
            dialog->RemoveTriggered.Add(Bind<&WorldScenoTriggersView::OnDialogRemoved>(this));
        }
        auto* spawner = dynamic_cast<LvlActSpawnPrototypeNode*>(node.get());
        if (!spawner) continue;
        spawner->SpawnChanged.Add(Bind<&WorldScenoTriggersView::SpawnPrototypeNodeChanged>(this));
        // What spawned before the handler was bound gave its signal unheard, so its present state
        // is noted here.
        if (spawner->HasSpawned()) SpawnPrototypeNodeChanged(*spawner);
    }
}

// --- Notes

bool WorldScenoTriggersView::IsLive() const {
    return world_->IO->CaughtUpToLive() && !world_->IO->FramesPaused();
}

// Who comes back into a match sees what lasts, and is told nothing that is over.
void WorldScenoTriggersView::OnTriggeredNode(TriggableNode& node) {
    // These nodes report through SpawnChanged, which brings their state along. A plain note from
    // here would have both flags false, and ShowSpawned would hide the object.
    if (dynamic_cast<LvlActSpawnPrototypeNode*>(&node)) return;
    const bool lasts = dynamic_cast<LvlActTextDialogNode*>(&node) ||
                       dynamic_cast<LvlActPrototypeMessageNode*>(&node);
    if (IsLive() || lasts) events_.push_back({&node});
}

// A player who was away sees the end of such an object, if he knew it, and what has become of it
// since.
void WorldScenoTriggersView::SpawnPrototypeNodeChanged(LvlActSpawnPrototypeNode& node) {
    // The state is copied now, as the node may change again before OnUpdate shows it.
    const Event event{&node, node.HasSpawned(), node.HasRemoved};
    if (!IsLive()) {
        // Finds the note with the latest state of this node. A noted removal does not count, so a
        // spawn after it gets its own note: the old object ends first, then the new one is made.
        const auto isState = [&](const Event& old) { return old.node == &node && !old.isRemoved; };
        const auto state = std::ranges::find_if(events_, isState);
        // The newer state takes the place of the older one, so spawned and then hidden leaves one
        // note, hidden. Its place in the order stays, and a message noted after it still comes
        // after it.
        if (state != events_.end() && !event.isRemoved) {
            *state = event;
            return;
        }
        // A removal makes the earlier states pointless. It is noted itself only if an object of
        // this node is on show and has to be ended.
        std::erase_if(events_, isState);
        if (event.isRemoved && !ObjectOf(&node)) return;
    }
    events_.push_back(event);
}

// A dialog may be removed before it was ever seen.
void WorldScenoTriggersView::OnDialogRemoved(LvlActTextDialogNode& node) {
    // This only drops notes that still wait. For a dialog already on the screen, LvlTextDialog has
    // a handler of its own.
    std::erase_if(events_, [&](const Event& event) { return event.node == &node; });
}

void WorldScenoTriggersView::OnUpdate() {
    // The notes stay in events_ while the match is paused or catching up, and are shown when it is
    // live again.
    if (world_->HasEnded() || !IsLive()) return;
    // Runs before the events are shown, so an object that ends in this update is reported in the
    // next one at the earliest.
    TellWhatIsGone();
    // The list is emptied first, so an event noted while these are shown goes to the next update
    // and does not disturb the loop.
    for (const Event& event : std::exchange(events_, {})) Show(event);
}

void WorldScenoTriggersView::Show(const Event& event) {
    LevelNode& node = *event.node;
    if (auto* spawner = dynamic_cast<LvlActSpawnPrototypeNode*>(&node)) {
        ShowSpawned(*spawner, event);
    } else if (auto* dialog = dynamic_cast<LvlActTextDialogNode*>(&node)) {
        ShowDialog(*dialog);
    } else if (auto* sound = dynamic_cast<LvlActSoundNode*>(&node)) {
        PlaySound(node, sound->NodeTemplate);
    } else if (auto* message = dynamic_cast<LvlActPrototypeMessageNode*>(&node)) {
        SendMessage(node, message->NodeTemplate);
    } else if (auto* bubble = dynamic_cast<LvlActSpeechBubbleNode*>(&node)) {
        ShowBubble(node, bubble->NodeTemplate);
    } else if (auto* text = dynamic_cast<LvlActFullTextUINode*>(&node)) {
        ShowText(text->NodeTemplate);
    }
}

// --- Objects

SceneObject* WorldScenoTriggersView::ObjectOf(const LevelNode* node) const {
    // A null node gives null, since the entries of objects_ are made with the address of a node.
    // Hidden objects are found too, which is how they can be switched on again.
    const auto found = std::ranges::find_if(objects_, [&](const Shown& each) {
        return each.node == node && each.object && !each.isEnding;
    });
    return found == objects_.end() ? nullptr : found->object.Get();
}

// An ended object is there until the picture ends, but the next one of its node may come at once.
void WorldScenoTriggersView::End(SceneObject& object) {
    // Without this mark, a spawn right behind a removal would find the old object, only switch it
    // on and then lose it when the picture ends.
    for (Shown& each : objects_) each.isEnding |= each.object.Get() == &object;
    object.Destroy();
}

void WorldScenoTriggersView::ShowSpawned(const LvlActSpawnPrototypeNode& node, const Event& event) {
    SceneObject* shown = ObjectOf(&node);
    // Not spawned has two meanings: with isRemoved the object ends for good, without it the object
    // is only hidden and can come back.
    if (shown && !event.isSpawned && event.isRemoved) return End(*shown);
    if (shown) return shown->SetActive(event.isSpawned);
    // There is nothing to hide or end when no object was made.
    if (!event.isSpawned) return;
    // A layer that SpawnPrototype does not know gives null, and nothing is recorded for it.
    if (SceneObject* made = SpawnPrototype(node)) objects_.push_back({&node, made});
}

SceneObject* WorldScenoTriggersView::SpawnPrototype(const LvlActSpawnPrototypeNode& node) const {
    const ScenoAsset* prototype = node.NodeTemplate.prototype();
    const glm::vec3 place = WorldViewUtils::ToVector3XZ(node.Position);
    // Used by the two layers in the world, which need the node's place. The layers on the screen
    // do not use the node's position.
    const auto put = [&](SceneObject& parent, const glm::quat& rotation) {
        return assets_->InstantiateInjected(assets_->Load<SceneObject>(prototype), &parent, place,
                                            rotation);
    };
    switch (node.NodeTemplate.layer) {
        case PrototypeSpawnLayer::World:
            return put(Object(), WorldViewUtils::ToRotationY(node.Facing));
        case PrototypeSpawnLayer::UiWorld:
            // The identity rotation: the node's facing does not count here, only its place.
            return put(worldUi_->Object(), {1, 0, 0, 0});
        case PrototypeSpawnLayer::UiUnderlay:
            return ui_->AddPrototypeToUnderlayFromAsset(prototype);
        case PrototypeSpawnLayer::UiHud:
        case PrototypeSpawnLayer::UiOverlay:
            return ui_->AddPrototypeToHudFromAsset(prototype);
        case PrototypeSpawnLayer::Dialog:
            return ui_->AddDialogPrototypeFromAsset(prototype);
        default:
            return nullptr;
    }
}

// The script hears that an object is gone, whoever took it away: itself, the player, or the object
// when it had done its work.
void WorldScenoTriggersView::TellWhatIsGone() {
    // The partition puts the living first and returns the rest. It is stable, so both groups keep
    // the order in which the objects were made.
    const auto gone = std::ranges::stable_partition(
        objects_, [](const Shown& each) { return each.object.Get() != nullptr; });
    // Copied before the erase, which ends the life of the elements in this range. objects_ is thus
    // already up to date when the script is told.
    const std::vector ended(gone.begin(), gone.end());
    objects_.erase(gone.begin(), gone.end());
    for (const Shown& each : ended) {
        const LevelNode* node = each.node;
        const auto* spawner = dynamic_cast<const LvlActSpawnPrototypeNode*>(node);
        // Sound sources stand in objects_ too, but their nodes are no spawners, so they go without
        // a word to the script.
        if (!spawner || !spawner->NodeTemplate.actionOnRemove) continue;
        for (int uid : spawner->NodeTemplate.actionOnRemove->triggers) {
            // An id that belongs to no node is skipped, and the other triggers are still sent.
            if (node->NodesContext->FindFromId(uid)) world_->IO->UserNodeInteraction(uid);
        }
    }
}

// An object hears a message through its animations: those with that tag play.
void WorldScenoTriggersView::SendMessage(const LevelNode& node,
                                         const LvlActPrototypeMessageTemplate& message) {
    SceneObject* target = ObjectOf(node.NodesContext->FindFromId(message.target));
    if (!target) return;
    // "Destroy" is a word of its own here: it ends the object and is not passed on to the
    // animations as a tag.
    if (message.scenoBroadcastMessage == "Destroy") {
        End(*target);
    } else if (!message.scenoBroadcastMessage.empty()) {
        std::vector<UIAnimSequence*> sequences;
        target->FindAll(sequences);
        for (auto* sequence : sequences) sequence->OnTriggerSequence(message.scenoBroadcastMessage);
    }
    // This part stands apart from the broadcast above, and one message may carry both.
    const std::string& move = message.animationTrigger;
    if (move.empty()) return;
    // The same word is a trigger for an Animator or the name of a clip. A ClipPlayer is looked for
    // only when the object has no Animator.
    if (auto* animator = target->Get<Animator>()) {
        animator->SetTrigger(move);
    } else if (auto* clips = target->FindFirst<ClipPlayer>()) {
        clips->Play(move);
    }
}

// --- Texts and sounds

void WorldScenoTriggersView::ShowDialog(LvlActTextDialogNode& node) const {
    const auto& general = InGameUiOf(gameConfig_->Data());
    const ScenoAsset* own = node.NodeTemplate.customPrototype();
    // The node's own prototype goes before the general one. The dialog is not put into objects_,
    // so script messages cannot reach it and its end is not reported.
    auto* dialog =
        ui_->AddPrototypeToHudFromAsset<LvlTextDialog>(own ? own : general.defaultTextDialog());
    if (dialog) dialog->Populate(node);
}

void WorldScenoTriggersView::ShowText(const LvlActFullTextUITemplate& text) const {
    const std::string shown = QZLang::Tran(text.text, text.text);
    switch (text.style) {
        case FullTextUIStyle::Full:
            fullText_->Show(shown, text.durationSecs);
            break;
        case FullTextUIStyle::Small:
            fullText_->ShowSmall(shown, text.durationSecs);
            break;
        case FullTextUIStyle::Top:
            fullText_->ShowAtTop(shown, text.durationSecs);
            break;
        default:
            break;
    }
}

void WorldScenoTriggersView::PlaySound(const LevelNode& node, const LvlActSoundTemplate& sound) {
    Engine& engine = GetEngine();
    if (!sound.sfx.empty()) {
        // A node that triggers again uses the source it made before, so sources do not pile up.
        SceneObject* source = ObjectOf(&node);
        if (!source) {
            const Camera* camera = engine.stage.MainCamera();
            // Under the main camera the sound goes wherever the player looks. If that is not asked
            // for, or there is no camera, the source stands at the node's place.
            const bool isHeardAnywhere = sound.usePlayerPosition && camera;
            source = &engine.Create("soundNode", isHeardAnywhere ? &camera->Object() : &Object());
            if (!isHeardAnywhere) {
                source->transform.SetPosition(WorldViewUtils::ToVector3XZ(node.Position));
            }
            objects_.push_back({&node, source});
        }
        engine.audio.Post(sound.sfx, source);
    }
    // The voice does not depend on the effect above: a node may have either or both.
    if (sound.vo.empty()) return;
    const EntityView* speaker = FindSpeaker(node, sound.fromSpawned);
    auto* voice = speaker ? speaker->Object().Get<EntityVfxView>() : nullptr;
    if (voice) voice->PostVoiceEvent(sound.vo);
}

EntityView* WorldScenoTriggersView::FindSpeaker(const LevelNode& node, int fromSpawned) const {
    // Id 0 means the user's hero; other ids name the node that spawned the speaker.
    if (fromSpawned == 0) return worldView_->Get(world_->Players->UserEntity());
    const auto* spawner = node.NodesContext->FindFromId<LvlActSpawnEntityNode>(fromSpawned);
    return spawner ? worldView_->Get(spawner->SpawnedEntity()) : nullptr;
}

void WorldScenoTriggersView::ShowBubble(const LevelNode& node,
                                        const LvlActSpeechBubbleTemplate& bubble) const {
    EntityView* speaker = FindSpeaker(node, bubble.fromSpawned);
    // A bubble needs somebody to hang on, so it is left out when the speaker has no view.
    if (!speaker) return;
    const auto* prototype = assets_->Load<EmoteBubbleOverlay>(
        world_->Setup.Gameplay.defaultEmotePrototypeLevelScript());
    if (auto* shown = pool_->TryGetC(prototype, &ui_->GameUi().BottomLayer())) {
        shown->Populate(*speaker, bubble.duration, QZLang::Tran(bubble.text, bubble.text),
                        bubble.icon());
    }
}

}  // namespace grindle
