/*
 * Checks which copy of the data a Config uses, the packaged one or a download, which downloads it
 * refuses and how long replaced data stays usable. Packaged data lies in memory, downloads in a
 * temporary folder. Run builds a new Config over the same resources, folder and settings, as a new
 * start of the program would. What Save stores is seen by the next Run, while Set works on the
 * running Config.
 */
#include "app/config/config.h"

#include <gtest/gtest.h>

#include <thread>

#include "app/settings/device_settings.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/meta/cards.h"
#include "config/meta/levelling.h"
#include "config/root/game_config.h"
#include "config/social/news_story_data.h"
#include "config/transfer/match.h"
#include "config/ui/common.h"
#include "foundation/platform/app_version.h"
#include "support/captured_log.h"
#include "support/memory_resources.h"
#include "support/record.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

Bytes GameData(const std::string& version) {
    GameConfig config;
    config.version = version;
    // Both parts are needed, since game data lacking either of them is refused.
    config.uiFrontEnd.Make();
    config.GameplaySettings.Make();
    return config.ToBytes();
}

struct ConfigTest : testing::Test {
    ConfigTest() {
        const Bytes packaged = GameData("packaged");
        resources.texts["GameConfig"] = std::string(packaged.begin(), packaged.end());
    }
    Config Run() { return Config(resources, folder.Path(), device); }

    CapturedLog log;
    MemoryResources resources;
    const TemporaryFolder folder;
    SettingsStore store;
    DeviceSettings device{store, store};
};

TEST_F(ConfigTest, ADownloadedGameLastsUntilTheProgramIsUpdatedItsTextsLonger) {
    LangConfig texts;
    texts.version = "downloaded";
    {
        Config config = Run();
        EXPECT_EQ(config.Game.Version(), "packaged");
        config.Game.Save(GameData("downloaded"));
        config.Lang.Save(texts.ToBytes());
    }
    EXPECT_EQ(Run().Game.Version(), "downloaded");

    EXPECT_EQ(store.GetString("LastConfigAppVersion"), kAppVersion);
    // An older version in the store makes the next start look like the first one after an update.
    // The saved game then gives way to the packaged one, while the saved texts stay.
    store.SetString("LastConfigAppVersion", "0.1");
    {
        Config updated = Run();
        EXPECT_EQ(updated.Game.Version(), "packaged");
        EXPECT_EQ(updated.Lang.Version(), "downloaded");
    }
    // Had the update merely skipped the saved file, this start could find it again.
    EXPECT_EQ(Run().Game.Version(), "packaged");

    Run().Game.Save(GameData("downloaded"));
    const Bytes newer = GameData("newer");
    // New packaged data also ends a download, though the version of the program is the same.
    resources.texts["GameConfig"] = std::string(newer.begin(), newer.end());
    EXPECT_EQ(Run().Game.Version(), "newer");
}

TEST_F(ConfigTest, RecordsMadeInCodeFindItFromAnyThread) {
    GameConfig data;
    data.uiFrontEnd.Make();
    data.GameplaySettings.Make();
    for (uint32_t id : {1u, 2u}) {
        data.playerLevels.push_back(With<PlayerLevelTemplate>([&](auto& level) {
            level.id = std::to_string(id);
            level.level = static_cast<int>(id);
            level.xpRequired = 10;
        }));
        data.characterCards.push_back(
            With<CharacterCardTemplate>([&](auto& card) { card.id = id; }));
    }
    const Bytes packaged = data.ToBytes();
    resources.texts["GameConfig"] = std::string(packaged.begin(), packaged.end());
    Config config = Run();
    CharacterCardTO card;
    card.template_id = 2;
    const CharacterCardTemplate* found = nullptr;
    // The record was made in code and holds only an id, yet it finds its template in the running
    // Config, here from a second thread while this one asks for the cache.
    std::thread other([&] { found = card.template_(); });
    const GameConfigCache& cache = config.Game.Cache();
    // The other thread writes found, so it may be read only after the join.
    other.join();
    EXPECT_EQ(found, config.Game.Data().GetCharacterCardById(2));
    // Both levels require 10, and level 2 counts them together: 10 + 10 = 20.
    EXPECT_EQ(cache.GetPlayerLevelTemplate(2)->cache_RawXpRequired, 20);

    config.Game.Set(data.ToBytes());
    // Set keeps the replaced data alive, so pointers handed out before it stay valid until
    // ReleaseReplaced.
    EXPECT_EQ(card.template_(), found) << "stays good until the session ends";
    config.ReleaseReplaced();
    // Now found points into released data and must not be followed. The copy of the record gives
    // the card from the current game.
    EXPECT_EQ(CharacterCardTO(card).template_(), config.Game.Data().GetCharacterCardById(2));
}

// News show heroes, also those that came with the program beside newer game data.
TEST_F(ConfigTest, NewsNameWhatTheGameHasNow) {
    NewsConfig news;
    news.stories.push_back(With<NewsFeedStory>([](auto& story) {
        BrambleNewsFeedStoryData about;
        about.heroCard_id = 1;
        story.customData = Box<NewsFeedStoryCustomData>(AnyBox(new auto(about)));
    }));
    const Bytes packaged = news.ToBytes();
    resources.texts["NewsConfig"] = std::string(packaged.begin(), packaged.end());
    Config config = Run();
    // Starts from the news data at each call, so the hero is asked for anew after each change of
    // the game.
    const auto shown = [&] {
        return As<BrambleNewsFeedStoryData>(config.News.Data().stories[0]->customData.Get())
            ->heroCard();
    };
    // The packaged game has no card 1, so the id leads nowhere. This answer must not stick, as the
    // loop expects a card once the game has one.
    EXPECT_EQ(shown(), nullptr);
    for (const char* version : {"new", "newer"}) {
        GameConfig data;
        data.version = version;
        data.uiFrontEnd.Make();
        data.GameplaySettings.Make();
        data.characterCards.push_back(With<CharacterCardTemplate>([](auto& card) { card.id = 1; }));
        config.Game.Set(data.ToBytes());
        EXPECT_EQ(shown(), config.Game.Data().GetCharacterCardById(1)) << version;
        config.ReleaseReplaced();
        // Reads through the pointer after the older data has gone, which works only if the story
        // has moved on to the newest game.
        EXPECT_EQ(shown()->id, 1u);
    }
}

TEST_F(ConfigTest, ADownloadWithoutScreensOrMatchesIsNotTaken) {
    GameConfig noScreens;
    noScreens.GameplaySettings.Make();
    GameConfig noMatches;
    noMatches.uiFrontEnd.Make();
    for (const GameConfig& bare : {noScreens, noMatches}) {
        {
            Config config = Run();
            // Set throws and leaves the running data alone. Save takes the same bytes without
            // complaint, and it is the next start that passes over them.
            EXPECT_THROW(config.Game.Set(bare.ToBytes()), Error);
            EXPECT_EQ(config.Game.Version(), "packaged");
            config.Game.Save(bare.ToBytes());
        }
        EXPECT_EQ(Run().Game.Version(), "packaged");
    }
}

}  // namespace
}  // namespace grindle
