// The parts of the HUD that belong to a mode, and what is always there: emotes and the connection.
#include <chrono>

#include "config/gameplay/emotes.h"
#include "match/hud/emotes/emote_selection_hud.h"
#include "match/hud/latency/world_latency_indicator.h"
#include "match/support/hud_fixture.h"

namespace grindle {
namespace {

class ModeHudsTest : public HudTest {};

// --- The connection

TEST_F(ModeHudsTest, LatencyIsThatOfTheWorstInput) {
    Start();
    auto& latency = Show<WorldLatencyIndicator>("hud/level");
    const auto shown = [&] { return latency.msTxt->Text(); };
    const auto report = [&](int ms) {
        World().IO->LatencyReport.Dispatch(std::chrono::milliseconds(ms));
    };
    Run(0.1);
    EXPECT_EQ(shown(), "5");
    report(400);
    report(200);
    World().IO->FrameEnded.TryDispatch();
    Run(1);
    EXPECT_EQ(shown(), "268");
    EXPECT_EQ(latency.msTxt->GetColour(), latency.badColor);
    EXPECT_FALSE(latency.warningHolder->ActiveSelf());
    Run(2.5);  // nothing comes any more
    EXPECT_GT(std::stoi(shown()), 1000);
    EXPECT_TRUE(latency.warningHolder->ActiveSelf());
}

// --- Emotes

class EmotesTest : public HudTest {
  protected:
    EmotesTest() {
        Add(1, 0, 1);
        for (const auto& [id, ordering] : {std::pair{7, 9}, {3, 9}, {4, 5}}) Add(id, 1, ordering);
    }
    void Add(int id, int parent, int ordering) {
        EmoteTemplate emote;
        emote.id = static_cast<uint32_t>(id);
        if (parent) emote.parent_id = static_cast<uint32_t>(parent);
        emote.ordering = ordering;
        emote.showInHud = true;
        content.config.emotes.emplace_back(std::move(emote));
    }
};

struct SentEmotes : Live {
    std::vector<uint32_t> ids;
    void Add(const EmoteTemplate& emote) { ids.push_back(emote.id); }
};

TEST_F(EmotesTest, TheOneOnWhichThePointerIsLetGoIsSentOnceASecond) {
    Start();
    SentEmotes sentEmotes;
    scope->Get<SendEmoteSignal>().Add(Bind<&SentEmotes::Add>(&sentEmotes));
    auto& hud = Show<EmoteSelectionHud>("hud/emotes");
    Run(0.1);
    auto* category = hud.btnsGrid->FindFirst<EmoteSelectionItem>();
    const auto choose = [&](size_t index) {
        category->OnPress({});
        std::vector<EmoteSelectionItem*> items;
        hud.subBtnsGrid->FindAll(items);
        if (index < items.size()) items[index]->OnPointerEnter({});
        category->OnRelease({});
        Run(0.05);
        return items.size();
    };
    EXPECT_EQ(choose(0), 3u);
    EXPECT_EQ(choose(1), 0u);  // too soon
    Run(1);
    EXPECT_EQ(choose(1), 3u);
    Run(1);
    EXPECT_EQ(choose(9), 3u);  // beside them
    EXPECT_EQ(sentEmotes.ids, (std::vector<uint32_t>{3, 7}));
}

}  // namespace
}  // namespace grindle
