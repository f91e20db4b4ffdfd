/*
 * Checks that a label takes its text from the translator by id until it is given one directly, and
 * that a shrinking label stays within its width.
 */
#include "engine/ui/graphics/label.h"

#include "engine/ui/support/ui_test.h"
#include "foundation/text/qz_lang.h"

namespace grindle {
namespace {

struct TwoLanguages : Translator {
    std::string_view Tran(std::string_view id, Fallback) const override {
        return id == "play" ? play : "?";
    }
    std::string_view play = "Play";
};

TEST_F(UiTest, LabelsShowTheirTextInTheLanguageOfThePlayer) {
    TwoLanguages languages;
    QZLang::SetTranslator(&languages);
    SceneObject& object = Make(R"({"UiRect": {}, "Label": {"textId": "play"}})");
    auto& label = *object.Get<Label>();
    EXPECT_EQ(label.Text(), "Play");
    languages.play = "Jouer";
    // The label looks its text up again when it becomes active, so going off and on is what brings
    // in the new language.
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_EQ(label.Text(), "Jouer");
    // A text set directly replaces the id, so becoming active again must not bring the translation
    // back.
    label.SetText("3");
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_EQ(label.Text(), "3");
}

TEST_F(UiTest, WhatShrinksFitsItsPlace) {
    SpriteAtlas atlas(TestFont());
    const auto widthOf = [&](const char* text) {
        SceneObject& object = Make(R"({"UiRect": {"sizeDelta": [100, 30]},
            "Label": {"style": {"size": 20, "wraps": false, "shrinks": true}}})");
        auto& label = *object.Get<Label>();
        label.SetText(text);
        SpriteBatch batch(atlas);
        label.Draw(batch, {{0, 0}, {100, 30}}, {});
        // The last vertex belongs to the last letter, so its x tells how far the text reaches. One
        // letter stays small, and sixteen fill most of the 100 without passing it.
        return batch.Vertices().back().position.x;
    };
    EXPECT_LT(widthOf("W"), 30);
    EXPECT_GT(widthOf("WWWWWWWWWWWWWWWW"), 80);
    EXPECT_LE(widthOf("WWWWWWWWWWWWWWWW"), 100);
}

}  // namespace
}  // namespace grindle
