#include <gtest/gtest.h>

#include "peers/web/planned_news.h"
#include "social/news/news_feeds_manager.h"
#include "support/captured_log.h"
#include "support/memory_resources.h"
#include "support/test_clock.h"

namespace grindle {
namespace {

struct Memory : SeenStoriesStore {
    std::string Read() const override { return text; }
    void Write(const std::string& ids) override {
        text = ids;
        ++writes;
    }
    std::string text;
    int writes = 0;
};

struct Developers : QZNewsFeedsManager {
    bool ShowPreviews() const override { return true; }
};

std::string IdOf(const QZNewsStoryHandle* story) {
    return story ? story->Id() : "";
}

// The stories of the test services, on their first day.
struct NewsTest : testing::Test {
    NewsTest() {
        NewsConfig packaged;
        for (const char* id : {"default", "packaged"}) {
            packaged.templates.emplace_back(NewsFeedTemplate()).Make().id = id;
        }
        const Bytes bytes = packaged.ToBytes();
        resources.texts["NewsConfig"] = std::string(bytes.begin(), bytes.end());
        PlanNews(stories, time.GetCurrentTimeLongMs());
        Begin();
    }
    // Begins a session that finds these stories.
    void Begin() {
        config.Set(stories.ToBytes());
        manager = std::make_unique<QZNewsFeedsManager>();
        manager->Init(config, time, memory);
    }
    std::string Visible(QZNewsFeedsManager& of) {
        std::string ids;
        for (const auto* story : of.FindVisibleNewsFeeds()) ids += story->Id() + " ";
        return ids;
    }
    const QZNewsStoryHandle& Story(const std::string& id) {
        for (const auto* story : manager->FindVisibleNewsFeeds()) {
            if (story->Id() == id) return *story;
        }
        throw Error("There is no story " + id);
    }
    NewsFeedStory& Planned(const std::string& id) {
        for (auto& story : stories.stories) {
            if (story->id == id) return *story;
        }
        throw Error("There is no plan for " + id);
    }

    const CapturedLog log;
    TestClock clock;
    ServerTime time{clock};
    MemoryResources resources;
    TesselRoot root;
    TesselRoot baked;
    QZNewsConfigHandler config{{root, baked, resources, {}}};
    NewsConfig stories;
    Memory memory;
    std::unique_ptr<QZNewsFeedsManager> manager;
};

TEST_F(NewsTest, AreThereInTheirTimeAndDevelopersSeeThemEarlier) {
    EXPECT_EQ(Visible(*manager), "veterans sela fair storm ");
    Developers developers;
    developers.Init(config, time, memory);
    EXPECT_EQ(Visible(developers), "preview veterans sela fair storm ");

    const QZNewsStoryHandle& storm = Story("storm");
    const std::chrono::milliseconds moment(1);
    EXPECT_TRUE(storm.ShouldBeVisibleAt(storm.StartTime(), false));
    EXPECT_TRUE(storm.ShouldBeVisibleAt(storm.EndTime(), false));
    EXPECT_FALSE(storm.ShouldBeVisibleAt(storm.StartTime() - moment, false));
    EXPECT_FALSE(storm.ShouldBeVisibleAt(storm.EndTime() + moment, false));
}

TEST_F(NewsTest, ThePinnedOneIsToldFirstElseTheLatest) {
    EXPECT_EQ(IdOf(manager->FindStoryToShowInAlert(false)), "fair");
    EXPECT_EQ(IdOf(manager->FindStoryToShowInAlert(true)), "fair");
    Planned("fair").pinned = false;
    Begin();
    EXPECT_EQ(IdOf(manager->FindStoryToShowInAlert(false)), "storm");
    EXPECT_EQ(IdOf(manager->FindStoryToShowInAlert(true)), "");
}

// Restarts forget nothing but stories that are gone.
TEST_F(NewsTest, PopUpAndCountUntilTheyAreSeen) {
    memory.text = "sela||gone";
    Planned("fair").popup = true;
    Begin();
    EXPECT_EQ(manager->FindNumOfStoriesNotSeen(), 3);
    EXPECT_EQ(IdOf(manager->FindStoryToPopupAtStart()), "storm");
    for (int i = 0; i < 2; ++i) manager->SeenPersistance().MarkStorySeen(Story("storm"));
    EXPECT_EQ(memory.text, "sela|storm");
    EXPECT_EQ(memory.writes, 1);
    Begin();
    EXPECT_EQ(manager->FindNumOfStoriesNotSeen(), 2);
    EXPECT_EQ(manager->FindStoryToPopupAtStart(), nullptr) << "the older one is no news any more";
    Planned("storm").endTimeMsecs = 1;
    Begin();
    EXPECT_EQ(IdOf(manager->FindStoryToPopupAtStart()), "fair");
}

TEST_F(NewsTest, SayInEnglishWhatTheLanguageLacks) {
    const QZNewsStoryHandle& sela = Story("sela");
    EXPECT_EQ(sela.HeaderText(), "Sela is here");
    manager->LanguageCode = "DE";
    EXPECT_EQ(sela.HeaderText(), "Sela ist da");
    EXPECT_EQ(sela.BodyText(), "She brings light to the Foundry.");
    EXPECT_EQ(sela.CallToActionMacros(), List<std::string>{"dialog:heroes"});
    Planned("sela").items[1]->languageCode = "fr";
    Begin();
    EXPECT_EQ(Story("sela").HeaderText(), "Sela ist da") << "the first there is";
}

TEST_F(NewsTest, LookLikeTheirOwnTemplateOrAPackagedOne) {
    Planned("fair").template_id = "packaged";
    stories.templates.emplace_back(NewsFeedTemplate()).Make().id = "hero";
    Begin();
    EXPECT_EQ(Story("sela").GetDisplayTemplate(), config.Data().GetTemplateById("hero"));
    EXPECT_EQ(Story("fair").GetDisplayTemplate()->id, "packaged");
    EXPECT_EQ(Story("storm").GetDisplayTemplate()->id, "default");
}

}  // namespace
}  // namespace grindle
