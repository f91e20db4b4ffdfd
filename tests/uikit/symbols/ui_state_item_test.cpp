/*
 * Checks that a state item switches objects on and off to match the state that Calculate returns,
 * both by its own regular look and at once through UpdateState.
 */
#include "uikit/symbols/ui_state_item.h"

#include "uikit/prototype_fixture.h"

namespace grindle {
namespace {

enum class Door { Closed, Ajar, Open };

class DoorItem : public UIStateItemOf<Door> {
  public:
    Door door = Door::Closed;

  protected:
    Door Calculate() const override { return door; }
};

TEST_F(PrototypeUiTest, AStateItemShowsTheLookOfItsState) {
    prototypes.Register<DoorItem>();
    SceneObject& object = Show(R"({"DoorItem": {"states": [
            {"State": "Ajar", "ToEnable": ["light", "gap"]}, {"State": "Open", "ToEnable": ["light"]}]},
        "children": {"light": {}, "gap": {}}})");
    auto& item = *object.Get<DoorItem>();
    const SceneObject& light = *object.FindInChildren("light");
    const SceneObject& gap = *object.FindInChildren("gap");
    // Closed has no entry among the states, so nothing is enabled.
    EXPECT_FALSE(light.Active() || gap.Active());
    item.door = Door::Ajar;
    Run(0.5);
    EXPECT_FALSE(light.Active());
    Run(0.6);  // it looks once a second
    EXPECT_TRUE(light.Active() && gap.Active());
    item.door = Door::Open;
    item.UpdateState();
    // The light is listed for both states and stays on, while the gap is missing from the list of
    // Open and has to go off.
    EXPECT_TRUE(light.Active() && !gap.Active());
    EXPECT_EQ(item.GetCurrentStateString(), "Open");
}

}  // namespace
}  // namespace grindle
