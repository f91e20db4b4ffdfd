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
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_EQ(label.Text(), "Jouer");
    label.SetText("3");
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_EQ(label.Text(), "3");
}

}  // namespace
}  // namespace grindle
