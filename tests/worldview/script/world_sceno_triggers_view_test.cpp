/*
 * Checks how the view of a level's script shows spawned objects, messages to them and text
 * dialogs. Nodes are added to the content before Start and found again by their uid in the running
 * world. A test then triggers a node, or only announces it through TriggeredNode, and draws frames
 * so that the view can respond. Pausing the world's frames stands for a user who is away while the
 * script goes on.
 */
#include "worldview/script/world_sceno_triggers_view.h"

#include "config/gameplay/level_nodes_actions.h"
#include "engine/animation/clip_player.h"
#include "gameui/root/root_ui.h"
#include "simulation/level/nodes/level_node.h"
#include "simulation/level/nodes/view_nodes.h"
#include "simulation/level/nodes/world_nodes.h"
#include "worldview/script/lvl_text_dialog.h"
#include "worldview/support/screen_fixture.h"

namespace grindle {
namespace {

class ScriptViewTest : public ScreenTest {
  protected:
    template <class Node>
    Node& Find(int uid) {
        // The context of the first node is used to find any other by its uid. At least one node
        // must exist, and so must the uid, because the result is dereferenced unchecked.
        return *World().Nodes->AllNodes().front()->NodesContext->FindFromId<Node>(uid);
    }
    SceneObject& ShowScript() {
        scope->BindInstance(root->Add<WorldSpaceUI>());
        SceneObject& view = engine.Create("script", root);
        view.Add<WorldScenoTriggersView>();
        // The view is added by hand after the scene was built, so it has to be injected
        // separately, once WorldSpaceUI is bound.
        scope->Inject(view);
        return view;
    }
    int CountDialogs() {
        std::vector<LvlTextDialog*> dialogs;
        scope->Get<GameRootUI>().Object().FindAll(dialogs);
        return static_cast<int>(dialogs.size());
    }
};

TEST_F(ScriptViewTest, ThingsMoveAsTheyAreTold) {
    constexpr int kBox = 1, kMove = 2;
    auto& box = content.AddNode<LvlActSpawnPrototypeTemplate>(kBox);
    box.prototype_id = "boxes/box";
    box.layer = PrototypeSpawnLayer::World;
    auto& move = content.AddNode<LvlActPrototypeMessageTemplate>(kMove);
    move.target = kBox;
    move.animationTrigger = "land";
    assets = {"boxes/box"};
    Start();
    const SceneObject& view = ShowScript();
    Find<LvlActSpawnPrototypeNode>(kBox).TriggerNode({});
    Run(0.1);
    // Finding the player below the view also shows that the box was spawned there. The same player
    // must start once the message arrives.
    const auto* clips = view.FindFirst<ClipPlayer>();
    ASSERT_TRUE(clips);
    EXPECT_FALSE(clips->IsPlaying());
    World().Nodes->TriggeredNode.Dispatch(Find<TriggableNode>(kMove));
    Run(0.1);
    EXPECT_TRUE(clips->IsPlaying());
}

// The match goes on while a replay runs.
TEST_F(ScriptViewTest, WhatLastsIsThereForWhoComesBack) {
    constexpr int kRead = 1, kUnread = 2, kCup = 3, kBreak = 4;
    for (const int uid : {kRead, kUnread}) {
        content.AddNode<LvlActTextDialogTemplate>(uid).customPrototype_id = "hud/text_dialog";
    }
    auto& cup = content.AddNode<LvlActSpawnPrototypeTemplate>(kCup);
    cup.prototype_id = "props/barrel";
    cup.layer = PrototypeSpawnLayer::World;
    auto& destroy = content.AddNode<LvlActPrototypeMessageTemplate>(kBreak);
    destroy.target = kCup;
    destroy.scenoBroadcastMessage = "Destroy";
    assets = {"hud/text_dialog", "props/barrel"};
    Start();
    const SceneObject& view = ShowScript();
    Find<LvlActSpawnPrototypeNode>(kCup).TriggerNode({});
    Run(0.1);
    EXPECT_EQ(view.Children().size(), 1u);

    // From here on the user is away: both dialogs are triggered, the cup is told to break, and one
    // dialog is removed again, all before he is back.
    World().IO->SetFramesPaused(true);
    for (const int uid : {kRead, kUnread, kBreak}) {
        World().Nodes->TriggeredNode.Dispatch(Find<TriggableNode>(uid));
    }
    auto& read = Find<LvlActTextDialogNode>(kRead);
    read.RemoveTriggered.Dispatch(read);
    Run(0.1);
    EXPECT_EQ(CountDialogs(), 0);

    World().IO->SetFramesPaused(false);
    Run(0.2);
    // Only the unread dialog is caught up on. The other was removed during the pause and must not
    // appear late.
    EXPECT_EQ(CountDialogs(), 1);
    // The message to the cup must not be lost either, or the barrel would still stand here.
    EXPECT_EQ(view.Children().size(), 0u);
}

// Objects may be removed and spawned again within one picture, or while somebody is away.
TEST_F(ScriptViewTest, WhatIsRemovedAndSpawnedAgainIsNew) {
    constexpr int kCup = 3;
    auto& node = content.AddNode<LvlActSpawnPrototypeTemplate>(kCup);
    node.prototype_id = "props/barrel";
    node.layer = PrototypeSpawnLayer::World;
    assets = {"props/barrel"};
    Start();
    scope->BindInstance(root->Add<WorldSpaceUI>());
    SceneObject& view = engine.Create("script", root);
    view.Add<WorldScenoTriggersView>();
    scope->Inject(view);
    auto& cup = Find<LvlActSpawnPrototypeNode>(kCup);
    cup.TriggerNode({});
    Run(0.1);
    for (const bool isAway : {false, true}) {
        SCOPED_TRACE(isAway);
        ASSERT_EQ(view.Children().size(), 1u);
        // A count of 1 would also fit an object that was never replaced, so the weak reference has
        // to show that the old one is gone.
        const Weak<SceneObject> old = view.Children()[0];
        World().IO->SetFramesPaused(isAway);
        // No frame is drawn between these two calls, so the view never gets to see the world
        // without the cup.
        cup.Remove();
        cup.TriggerNode({});
        Run(0.1);
        World().IO->SetFramesPaused(false);
        Run(0.2);
        EXPECT_FALSE(old);
        EXPECT_EQ(view.Children().size(), 1u);
    }
}

}  // namespace
}  // namespace grindle
