/*
 * Opens a UI with three tab buttons and three contents, chooses tabs by press, by index or by
 * button, and compares a short text of what is visible. The i-th button belongs to the i-th
 * content. Without animation settings a change shows at once; with them the old and the new
 * content overlap for a while.
 */
#include "uikit/layouts/tabbed_ui.h"

#include "engine/ui/canvas/canvas_group.h"
#include "uikit/prototype_fixture.h"

namespace grindle {
namespace {

class TabsTest : public PrototypeUiTest {
  protected:
    // The fields are pasted into the JSON object of the component, so they must be valid members
    // of it. The frame that follows lets the default tab take effect before a test looks.
    SceneObject& Open(const std::string& fields) {
        SceneObject& object = Show(R"({"AnimatedTabbedUI": {)" + fields + R"(}, "children": {
            "tabs": {"children": {"0": {"ButtonSymbol": {}}, "1": {"ButtonSymbol": {}}, "2": {"ButtonSymbol": {}}}},
            "tabContents": {"children": {"a": {"UiRect": {}}, "b": {"UiRect": {}}, "c": {"UiRect": {}}}}}})");
        ui = object.Get<AnimatedTabbedUI>();
        engine.RunFrame(0.01);
        return object;
    }
    // The contents as "a@-100:20": what is seen, where it stands and how visible it is, in
    // hundredths.
    std::string Seen() const {
        // A content without a CanvasGroup counts as fully visible. A "!" marks one whose group
        // takes no input.
        std::string text;
        for (const SceneObject* content : ui->tabContents) {
            if (!content->Active()) continue;
            const auto* group = content->Get<CanvasGroup>();
            text += content->name + "@" +
                    std::to_string(std::lround(content->transform.Local().position.x)) + ":" +
                    std::to_string(group ? std::lround(group->alpha * 100) : 100) +
                    (group && !group->interactable ? "! " : " ");
        }
        return text;
    }
    AnimatedTabbedUI* ui = nullptr;
};

TEST_F(TabsTest, OneContentIsShownAndItsButtonCannotBePressed) {
    Open(R"("DefaultTab": "tabs/1")");
    EXPECT_EQ(Seen(), "b@0:100 ");
    EXPECT_EQ(ui->GetTab(1)->Interactivity(), Interactivities::Disabled);
    ui->GetTab(2)->OnClick({});
    EXPECT_EQ(Seen(), "c@0:100 ");
    EXPECT_EQ(ui->GetTab(1)->Interactivity(), Interactivities::Enabled);
    ui->SetTab(top.Add<ButtonSymbol>());  // one of somebody else's
    // A button that is not among the tabs leaves none chosen, which hides every content.
    EXPECT_EQ(ui->CurrentTabIndex(), TabbedUI::kNone);
    EXPECT_EQ(Seen(), "");
}

TEST_F(TabsTest, ContentsSlidePastEachOther) {
    Open(R"("DefaultTab": "tabs/0", "AnimationMoveAmount": 100, "AnimationSeconds": 1)");
    EXPECT_EQ(Seen(), "a@0:100 ");  // the first is just there
    ui->SetTab(1);
    // No frame has run yet: the old content is still opaque but already takes no input, and the
    // new one starts 100 units to the right, invisible.
    EXPECT_EQ(Seen(), "a@0:100! b@100:0 ");
    Run(1.1);
    EXPECT_EQ(Seen(), "b@0:100 ");
}

TEST_F(TabsTest, BackWhileItStillLeavesItStays) {
    Open(R"("DefaultTab": "tabs/0", "AnimationMoveAmount": 100, "AnimationSeconds": 1)");
    ui->SetTab(1);
    Run(0.5);
    // The content comes back halfway through its exit. The end of that exit must not hide it any
    // more.
    ui->SetTab(0);
    Run(1.1);
    EXPECT_EQ(Seen(), "a@0:100 ");
    // A content that is chosen when there was none is opaque and in its place.
    ui->SetTab(TabbedUI::kNone);
    Run(0.5);
    ui->SetTab(0);
    EXPECT_EQ(Seen(), "a@0:100 ");
}

}  // namespace
}  // namespace grindle
