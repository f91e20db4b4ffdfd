#include "gameui/texts/full_text_ui.h"

#include "gameui/support/game_ui_test.h"
#include "meta/support/test_session.h"

namespace grindle {
namespace {

class FullTextUITest : public GameUiTest {
  protected:
    FullTextUITest() : session(data.Game.Data()) {
        engine.ui.font = &font;
        session.Start();
        scope->Install([&] {
            scope->BindInstance(session.User());
            scope->BindInstance<VideoAdsHelper>(session.Scope().Get<VideoAdsHelper>());
            InstallSessionUi(*scope);
        });
    }
    // The texts that can be read, from the top.
    std::string Texts() const {
        std::vector<Label*> labels;
        ui->GameUi().BottomLayer().FindAll(labels);
        std::ranges::sort(labels, std::greater(),
                          [](auto* each) { return each->Object().transform.Position().y; });
        std::string texts;
        for (const Label* label : labels) texts += label->Text() + " ";
        return texts;
    }

    const Font font{PackedResources().Read("fonts/Lato-Black").value()};
    TestSession session;
    FullTextUI& texts = scope->Get<FullTextUI>();
};

TEST_F(FullTextUITest, AllCanBeReadForTheirTime) {
    texts.Show("long", 3);
    const FullTextOverlay* first = texts.ShowSmall("short");
    engine.RunFrame(0.02);
    EXPECT_EQ(Texts(), "long short ");
    const float place = first->Object().transform.Position().y;
    Run(2);
    EXPECT_EQ(Texts(), "long short ") << "it fades";
    Run(0.4);
    EXPECT_EQ(Texts(), "long ");
    const FullTextOverlay* next = texts.ShowSmall("next", 9);
    EXPECT_EQ(next->Object().transform.Position().y, place);
    EXPECT_EQ(Texts(), "long next ");
    Run(1);
    EXPECT_EQ(Texts(), "next ");
    EXPECT_EQ(texts.ShowSmall("next", 9), next) << "nobody reads it twice";
    EXPECT_NE(texts.Show("next"), next) << "it is meant to be larger";
}

// Texts never lie on each other, whatever their sizes and layers, and also when one of them gets
// more to say.
TEST_F(FullTextUITest, NoTextLiesOnAnother) {
    FullTextOverlay* const shown[] = {texts.Show("big", 5), texts.ShowSmall("small", 5),
                                      texts.ShowAtTop("in front", 5), texts.ShowSmall("last", 5)};
    const auto topOf = [&](const FullTextOverlay* text) {
        return text->Object().Get<UiRect>()->WorldCorners()[1].y;
    };
    const auto expectRoom = [&](const char* when) {
        std::vector<FullTextOverlay*> column(std::begin(shown), std::end(shown));
        std::ranges::sort(column, std::greater(), topOf);
        for (size_t i = 1; i < column.size(); ++i) {
            const float height = column[i - 1]->textTxt->Wish(1).preferred;
            EXPECT_GE(topOf(column[i - 1]) - topOf(column[i]), height - 0.1f) << when << i;
        }
    };
    expectRoom("as they come ");
    shown[2]->Populate("first line\nsecond line\nthird line", 5);
    expectRoom("with more lines ");
    engine.stage.screen.size = {720, 1560};
    shown[0]->Populate("a long text that needs two lines where the window is narrow", 5);
    Run(0.1);
    expectRoom("in a narrow window ");
}

}  // namespace
}  // namespace grindle
