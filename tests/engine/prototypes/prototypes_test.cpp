/*
 * Checks how JSON texts become prototypes, trees of scene objects whose components are filled
 * through the field lists they declare. A test puts a text into resources under Managed/ and asks
 * for it by the id that follows; Find merges what the text extends, fills the fields and binds
 * pointers to parts. The fixture registers the components first, as a text that names an unknown
 * one is an error. Other tests instantiate a prototype in the engine or compare the message that a
 * bad text raises.
 */
#include "engine/prototypes/prototypes.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "engine/objects/fields.h"
#include "foundation/core/errors.h"
#include "support/memory_resources.h"

namespace grindle {
namespace {

enum class Mood { Calm, Angry };

struct Label : Component {
    std::string text = "?";

    static constexpr auto Fields() { return FieldsOf<&Label::text>(); }
};

// No component, yet with a field list of its own, so that Panel can hold a vector of them read
// from JSON.
struct Range {
    float from = 0;
    float to = 1;
    Label* label = nullptr;

    static constexpr auto Fields() { return FieldsOf<&Range::from, &Range::to, &Range::label>(); }
};

struct Panel : Component {
    Mood mood = Mood::Calm;
    glm::vec3 size{1};
    Colour tint;
    std::vector<Range> ranges;
    // Pointers are bound to parts below the panel: by a path in the text, or by the name of the
    // field if the text is silent.
    Label* title = nullptr;
    SceneObject* holder = nullptr;
    // Takes the Label of each child of the part called rows, in their order.
    std::vector<Label*> rows;

    static constexpr auto Fields() {
        return FieldsOf<&Panel::mood, &Panel::size, &Panel::tint, &Panel::ranges, &Panel::title,
                        &Panel::holder, &Panel::rows>();
    }
};

struct BigPanel : Panel {
    int height = 3;

    // Starts from the fields of Panel; without them a BigPanel could not read mood or size.
    static constexpr auto Fields() { return FieldsOf<&BigPanel::height>(Panel::Fields()); }
};

class PrototypesTest : public testing::Test {
  protected:
    PrototypesTest() { prototypes.Register<Label, Panel, BigPanel>(); }

    std::string ErrorOf(std::string_view id) {
        try {
            prototypes.Find(id);
        } catch (const Error& error) {
            return error.what();
        }
        // Also the answer for an id that has no text, since Find gives null for that and does not
        // throw.
        return "none";
    }

    MemoryResources resources;
    // Built from resources, so that has to be declared first; texts added later are still seen.
    Prototypes prototypes{resources};
    Engine engine;
};

TEST_F(PrototypesTest, ReadsFieldsAndBindsPartsByName) {
    resources.texts["Managed/ui/score"] = R"({
        "position": [1, 2, 3], "rotation": [0, 90, 0], "scale": 2, "layer": 5, "active": false,
        "BigPanel": {
            "mood": "Angry", "size": [4, 5, 6], "tint": "#FF000080", "height": 7,
            "ranges": [{"to": 0.5, "label": "rows/second"}, {"from": 0.5}]
        },
        "children": {
            "box": {"children": {"title": {"Label": {"text": "Score"}}}},
            "rows": {"children": {"first": {"Label": {}}, "second": {"Label": {}}}}
        }
    })";
    SceneObject* top = prototypes.Find("ui/score");
    ASSERT_TRUE(top);
    // A second Find gives the same object, so a prototype is made once and kept.
    EXPECT_EQ(top, prototypes.Find("ui/score"));
    EXPECT_EQ(prototypes.Find("ui/other"), nullptr);

    EXPECT_EQ(top->name, "score");
    EXPECT_EQ(top->transform.Position(), glm::vec3(1, 2, 3));
    EXPECT_NEAR(top->transform.Forward().x, 1, 1e-6);
    EXPECT_EQ(top->layer, 5);
    EXPECT_FALSE(top->ActiveSelf());
    const auto* panel = top->Get<BigPanel>();
    ASSERT_TRUE(panel);
    EXPECT_EQ(panel->mood, Mood::Angry);
    EXPECT_EQ(panel->size, glm::vec3(4, 5, 6));
    EXPECT_EQ(Colour32(panel->tint), Colour32(255, 0, 0, 128));
    EXPECT_EQ(panel->height, 7);
    ASSERT_TRUE(panel->title);
    // The text sets no title: the part of that name is found by itself, even one level down in
    // box.
    EXPECT_EQ(panel->title->text, "Score");
    // Nothing in the text is called holder, which leaves the pointer null without an error.
    EXPECT_EQ(panel->holder, nullptr);
    ASSERT_EQ(panel->rows.size(), 2u);
    ASSERT_EQ(panel->ranges.size(), 2u);
    EXPECT_EQ(panel->ranges[0].label, panel->rows[1]);
    EXPECT_EQ(panel->ranges[0].to, 0.5f);
    EXPECT_EQ(panel->ranges[1].from, 0.5f);
}

TEST_F(PrototypesTest, ToolsSeeWhatFieldsHoldAndReferTo) {
    resources.texts["Managed/panel"] = R"({
        "BigPanel": {"mood": "Angry", "size": [4, 5, 6], "tint": "#FF000080", "height": 7,
                     "ranges": [{"to": 0.5, "label": "title"}]},
        "children": {"title": {"Label": {"text": "A"}}, "rows": {}}
    })";
    const auto* panel = prototypes.Find("panel")->Get<BigPanel>();
    const std::map<std::string_view, std::string> expected = {
        {"mood", "Angry"},
        {"size", "4 5 6"},
        {"tint", "#FF000080"},
        {"height", "7"},
        {"ranges", "[{from 0, to 0.5, label title (Label)}]"}};
    for (const auto& field : panel->Class().fields) {
        ShownValue shown;
        field.type->show(field.address(const_cast<BigPanel&>(*panel)), shown);
        const auto found = expected.find(field.name);
        if (found != expected.end()) {
            EXPECT_EQ(shown.text, found->second);
        }
        if (field.name == "ranges") {
            EXPECT_EQ(shown.objects.at(0), panel->title);
        }
        // Height is BigPanel's own; the others come from Panel's list and keep its name.
        EXPECT_EQ(field.declaredBy, field.name == "height" ? "BigPanel" : "Panel");
    }
}

TEST_F(PrototypesTest, InstancesReferToTheirOwnParts) {
    resources.texts["Managed/other"] = R"({"Label": {}})";
    resources.texts["Managed/panel"] = R"({
        "Panel": {"holder": "@other", "ranges": [{"label": "title"}]},
        "children": {"title": {"Label": {"text": "A"}}, "rows": {"children": {"a": {"Label": {}}}}}
    })";
    const SceneObject& prototype = *prototypes.Find("panel");
    SceneObject& first = engine.Instantiate(prototype);
    SceneObject& second = engine.Instantiate(first);  // of a live object, just the same
    // Ending the first before looking at the second shows that the copy's pointers do not lead
    // back into what it was made from.
    first.DestroyNow();
    const auto* panel = second.Get<Panel>();
    ASSERT_TRUE(panel->title);
    EXPECT_EQ(&panel->title->Object(), second.Children()[0]);
    EXPECT_EQ(panel->title->text, "A");
    EXPECT_EQ(panel->ranges[0].label, panel->title);
    EXPECT_EQ(&panel->rows[0]->Object(), second.Children()[1]->Children()[0]);
    // The @ names another prototype, not a part, so the instance refers to that very object
    // instead of getting a copy.
    EXPECT_EQ(panel->holder, prototypes.Find("other"));
}

TEST_F(PrototypesTest, ExtendsMergesWordByWord) {
    resources.texts["Managed/button"] = R"({"layer": 2, "children": {
        "label": {"Label": {"text": "OK"}}, "icon": {"Label": {}}, "glow": {}}})";
    // Null takes out the inherited icon, while label keeps its place and gets new text.
    resources.texts["Managed/frame"] = R"({"children": {"close": {"extends": "button",
        "children": {"label": {"Label": {"text": "Close"}}, "icon": null}}}})";
    resources.texts["Managed/dialog"] = R"({"extends": "frame", "layer": 3,
        "children": {"close": {"layer": 4}, "body": {}}})";
    const SceneObject& dialog = *prototypes.Find("dialog");
    EXPECT_EQ(dialog.layer, 3);
    ASSERT_EQ(dialog.Children().size(), 2u);
    const SceneObject& close = *dialog.Children()[0];
    // The 4 comes from dialog, which overrides the 2 that close has from button through frame.
    EXPECT_EQ(close.layer, 4);
    ASSERT_EQ(close.Children().size(), 2u);
    EXPECT_EQ(close.Children()[0]->Get<Label>()->text, "Close");
    EXPECT_EQ(close.Children()[1]->name, "glow");
}

TEST_F(PrototypesTest, ABlockSaysWhatThoseWhoExtendItMayChange) {
    // Lock forbids the named field and leaves the component's height free. Unlock frees the named
    // field and shuts out others, so even the unknown txt is refused as locked and not as missing.
    resources.texts["Managed/block"] = R"({
        "SymbolDefinition": {"Modifiers": [
            {"Component": "BigPanel", "Field": "size", "Type": "Lock"},
            {"Component": "title/Label", "Field": "text", "Type": "Unlock"}]},
        "BigPanel": {}, "children": {"title": {"Label": {}}}})";
    const struct {
        const char* own;
        const char* error;
    } cases[] = {
        {R"("BigPanel": {"height": 4}, "children": {"title": {"Label": {"text": "A"}}})", "none"},
        {R"("BigPanel": {"size": 4})", "BigPanel.size of block is not to be changed."},
        {R"("children": {"title": {"Label": {"txt": 1}}})",
         "title/Label.txt of block is not to be changed."},
    };
    for (const auto& [own, error] : cases) {
        // A fresh id for each case, x1, x2 and x3, since a prototype found once is kept. The count
        // grows with the text that each case adds.
        const std::string id = "x" + std::to_string(resources.texts.size());
        resources.texts["Managed/" + id] = R"({"extends": "block", )" + std::string(own) + "}";
        EXPECT_EQ(ErrorOf(id), error);
    }
}

TEST_F(PrototypesTest, ABlockKeepsItsOwnWidth) {
    struct UiRect : Component {
        glm::vec2 sizeDelta{0};
        static constexpr auto Fields() { return FieldsOf<&UiRect::sizeDelta>(); }
    };
    prototypes.Register<UiRect>();
    // Both sides are marked, but the block's height is 0: the 30 from the text that extends it
    // goes through, while the width stays 80 against 200.
    resources.texts["Managed/block"] =
        R"({"UILockedSizeSymbol": {"LockWidth": true, "LockHeight": true},
        "UiRect": {"sizeDelta": [80, 0]}})";
    resources.texts["Managed/wide"] = R"({"extends": "block", "UiRect": {"sizeDelta": [200, 30]}})";
    EXPECT_EQ(prototypes.Find("wide")->Get<UiRect>()->sizeDelta, glm::vec2(80, 30));
}

TEST_F(PrototypesTest, PartsMakesAComponentUsableAlone) {
    resources.texts["Managed/panel"] =
        R"({"parts": true, "Panel": {}, "children": {"title": {"Label": {"text": "A"}}}})";
    const auto* panel = prototypes.Find("panel")->Get<Panel>();
    EXPECT_EQ(panel->title->text, "A");
    // No child is called holder; with parts, the missing object is made below the panel instead of
    // leaving the pointer null.
    ASSERT_TRUE(panel->holder);
    EXPECT_EQ(panel->holder->Parent(), &panel->Object());
}

TEST_F(PrototypesTest, ErrorsSayWhereTheyAre) {
    // A part that is absent leaves its pointer null if the text is silent, but a part called title
    // without a Label is an error, as is a path that leads nowhere.
    const struct {
        const char* text;
        const char* error;
    } cases[] = {
        {R"({"Panl": {}})", "Prototype x, x: there is no component Panl."},
        {R"({"colour": 1})", "Prototype x, x: \"colour\" means nothing here."},
        {R"({"Panel": {"siz": 1}})", "Prototype x, x (Panel).siz: there is no such field."},
        {R"({"Panel": {"size": [1]}})", "Prototype x, x (Panel).size: it needs 3 numbers."},
        {R"({"Panel": {"size": "big"}})", "Prototype x, x (Panel).size: it is no number."},
        {R"({"Panel": {"mood": "Sad"}})", "Prototype x, x (Panel).mood: there is no such Mood."},
        {R"({"Panel": {"tint": "red"}})",
         "Prototype x, x (Panel).tint: it is no colour like #FF8040."},
        {R"({"Panel": {"title": "head"}})", "Prototype x, x (Panel).title: there is no part head."},
        {R"({"Panel": {"holder": "@y"}})",
         "Prototype x, x (Panel).holder: there is no prototype y."},
        {R"({"children": {"title": {}}, "Panel": {}})",
         "Prototype x, x (Panel).title: it has no Label."},
        {R"({"extends": "y"})", "There is no prototype y."},
        {R"({"extends": "x"})", "Prototype x extends itself."},
    };
    for (const auto& [text, error] : cases) {
        // The same id serves for each case: a text that failed leaves no prototype behind, so the
        // next Find reads the new one.
        resources.texts["Managed/x"] = text;
        EXPECT_EQ(ErrorOf("x"), error);
    }
}

}  // namespace
}  // namespace grindle
