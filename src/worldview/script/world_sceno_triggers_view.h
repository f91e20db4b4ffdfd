#pragma once

#include <utility>
#include <vector>

#include "engine/objects/component.h"

namespace grindle {

class EntityView;
class FullTextUI;
class GameAssetLoader;
class GameConfigHandle;
class GameWorld;
class LevelNode;
class LvlActSpawnPrototypeNode;
class LvlActTextDialogNode;
class RootUI;
class ScenoObjectPooling;
class TriggableNode;
class WorldSpaceUI;
class WorldView;
struct LvlActFullTextUITemplate;
struct LvlActPrototypeMessageTemplate;
struct LvlActSoundTemplate;
struct LvlActSpeechBubbleTemplate;

// Shows what the level's script wants to be seen and heard: texts, dialogs, sounds, bubbles, and
// objects on the floor or on the screen. The script hears when such an object is gone.
class WorldScenoTriggersView : public Component {
  public:
    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;

  private:
    // What a node did, noted in the middle of a frame of the match with what it was then.
    struct Event {
        LevelNode* node;
        bool isSpawned = false;
        bool isRemoved = false;
    };
    struct Shown {
        const LevelNode* node;
        Weak<SceneObject> object;
        bool isEnding = false;
    };
    void OnTriggeredNode(TriggableNode& node);
    void SpawnPrototypeNodeChanged(LvlActSpawnPrototypeNode& node);
    void OnDialogRemoved(LvlActTextDialogNode& node);
    bool IsLive() const;

    void Show(const Event& event);
    void ShowSpawned(const LvlActSpawnPrototypeNode& node, const Event& event);
    SceneObject* SpawnPrototype(const LvlActSpawnPrototypeNode& node) const;
    void ShowDialog(LvlActTextDialogNode& node) const;
    void PlaySound(const LevelNode& node, const LvlActSoundTemplate& sound);
    void SendMessage(const LevelNode& node, const LvlActPrototypeMessageTemplate& message);
    void ShowText(const LvlActFullTextUITemplate& text) const;
    void ShowBubble(const LevelNode& node, const LvlActSpeechBubbleTemplate& bubble) const;
    // Who speaks: the user's hero, or whom a node has spawned; null when he is not seen.
    EntityView* FindSpeaker(const LevelNode& node, int fromSpawned) const;
    SceneObject* ObjectOf(const LevelNode* node) const;
    void End(SceneObject& object);
    void TellWhatIsGone();

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    RootUI* ui_ = nullptr;
    WorldSpaceUI* worldUi_ = nullptr;
    FullTextUI* fullText_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    std::vector<Event> events_;
    std::vector<Shown> objects_;  // in the order in which they were made
};

}  // namespace grindle
