// Two players, each with the whole game but its window, and the services that they meet through:
// what members of a guild do with each other, by the buttons that they have for it.
#include <gtest/gtest.h>

#include <cstdlib>

#include "config/root/game_config.h"
#include "engine/ui/ui_rect.h"
#include "main/flow/start_up.h"
#include "main/match/game_program.h"
#include "match/level_scene.h"
#include "match/runtime/next_match_handler.h"
#include "menus/main/main_menu.h"
#include "menus/social/create_guild_dialog.h"
#include "menus/social/guild_seasons_ui.h"
#include "menus/social/side_bar_chat_ui.h"
#include "menus/social/side_bar_in_guild.h"
#include "menus/social/side_bar_members_tab.h"
#include "menus/social/side_bar_not_in_guild.h"
#include "meta/economy/rewarding_group.h"
#include "meta/guild/player_guild.h"
#include "meta/guild/player_guild_seasons.h"
#include "meta/match/match_report.h"
#include "meta/profile/player_played_levels.h"
#include "meta/profile/player_tutorial.h"
#include "meta/profile/user_profile.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "peers/test_services.h"
#include "simulation/core/world.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"
#include "uikit/layouts/tabbed_ui.h"

namespace grindle {
namespace {

class Member {
    TemporaryFolder folder_;

  public:
    Member() : program({.signsIn = true}, ServicesAt(std::nullopt), folder_.Path()) {
        program.engine.stage.screen.size = {1280, 720};
        program.scopes.App()->Get<StartUp>().ForceRestart();
    }

    void Frame() {
        program.engine.RunFrame(1 / 60.0);
        if (!knowsTheGame_ && program.scopes.HasSession() && User().IsLoaded()) SkipLessons();
    }
    template <class T>
    T* Find() {
        return program.engine.scenes.FindFirst<T>();
    }
    void Press(const Component& element) {
        const auto corners = element.Object().Get<UiRect>()->WorldCorners();
        const glm::vec2 middle = glm::vec2(corners[0] + corners[2]) * 0.5f;
        for (const auto kind : {WindowEvent::Kind::PointerDown, WindowEvent::Kind::PointerUp}) {
            program.engine.input.incoming.push_back({.kind = kind, .position = middle});
            Frame();
        }
    }
    void Say(const std::string& text) {
        auto* chat = Find<SideBarChatUi>();
        chat->chatInputField->SetText(text);
        Press(*chat->chatSubmitBtn);
    }
    std::string Heard() {
        std::string heard;
        const ChatChannel& chat = Get<ChatChannels>().GetChannel(ChatChannelKey::GuildChat);
        for (const ChatEntry& entry : chat.Entries()) heard += entry.text + "|";
        return heard;
    }

    template <class Service>
    Service& Get() {
        return program.scopes.Session()->Get<Service>();
    }
    UserProfile& User() { return Get<UserProfile>(); }
    PlayerProfile& Profile() { return User().Profile; }
    std::string Room() {
        const RoomPtr room = Get<IMultiplayerMatchmaking>().CurrentRoom();
        return room ? room->id : "";
    }
    void LeaveMatch() {
        Get<NextMatchHandler>().UserExitedMatch();
        Get<LoadMainMenuSignal>().Dispatch();
    }
    void ScorePoints(int kills) {
        MatchReport match;
        match.Stats.Add(PlayerStatKey::KillingBlows, FixedNumber::FromInt(kills));
        RewardingGroup rewards(Profile());
        Profile().GuildSeasons.MatchFinished(match, rewards);
    }

    GameProgram program;

  private:
    void SkipLessons() {
        knowsTheGame_ = true;
        const GameConfig& config = Profile().Config();
        Profile().PlayedLevels.MarkAsPlayed(*config.Settings->newPlayerIntroLevel());
        for (const auto& step : config.tutorialSteps)
            Profile().Tutorial.MarkStepFinished(step.Get());
    }

    bool knowsTheGame_ = false;
};

struct GuildGame : testing::Test {
    GuildGame() {
        for (const auto& [name, value] : services.Settings())
            setenv(name.c_str(), value.c_str(), 1);
        ann = std::make_unique<Member>();
        bob = std::make_unique<Member>();
    }
    ~GuildGame() override {
        for (const auto& [name, value] : services.Settings()) unsetenv(name.c_str());
    }
    template <class Condition>
    bool Until(const Condition& condition, double seconds = 60) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        while (!condition() && std::chrono::steady_clock::now() < end) {
            services.Work();
            ann->Frame();
            bob->Frame();
        }
        return condition();
    }
    void Wait(int frames) {
        Until([&] { return --frames < 0; });
    }
    template <class T>
    T* Find(Member& member) {
        Until([&] { return member.Find<T>() != nullptr; });
        Wait(60);  // covers go
        return member.Find<T>();
    }
    // The row of the only other member, with a button for his match.
    GuildMemberUiItem* FindPlaying(Member& member) {
        GuildMemberUiItem* playing = nullptr;
        Until([&] {
            std::vector<GuildMemberUiItem*> rows;
            if (auto* tab = member.Find<SideBarMembersTab>()) tab->Object().FindAll(rows);
            for (GuildMemberUiItem* row : rows) {
                if (row->watchBattleBtn->Object().Active()) playing = row;
            }
            return playing != nullptr;
        });
        Wait(30);
        return playing;
    }
    void OpenGuild(Member& member) { member.Press(*Find<MainMenu>(member)->socialButton); }

    const CapturedLog log{LogLevel::Error};
    TestServices services{0, 5};
    std::unique_ptr<Member> ann;
    std::unique_ptr<Member> bob;
};

TEST_F(GuildGame, MembersTalkPlayAndEarnTogether) {
    // One founds it, the other finds it.
    OpenGuild(*ann);
    ann->Press(*Find<SideBarNotInGuild>(*ann)->createGuildItem);
    auto* dialog = Find<CreateGuildDialog>(*ann);
    ASSERT_TRUE(dialog);
    dialog->input->SetText("Fo!xes");
    EXPECT_EQ(dialog->input->Text(), "Foxes");
    ann->Press(*dialog->createBtn);
    ASSERT_TRUE(Find<SideBarInGuild>(*ann));
    OpenGuild(*bob);
    std::vector<GuildUiItem*> offers;
    ASSERT_TRUE(Until([&] {
        offers.clear();
        if (auto* list = bob->Find<SideBarNotInGuild>()) list->Object().FindAll(offers);
        return !offers.empty();
    }));
    Wait(90);
    ASSERT_EQ(offers.back()->nameTxt->Text(), "Foxes");
    bob->Press(*offers.back()->joinButton);
    ASSERT_TRUE(Find<SideBarInGuild>(*bob));
    ASSERT_TRUE(Until([&] { return ann->Profile().Guild.Alliance()->Members().size() == 2; }));

    // Each hears what is said, once.
    for (Member* member : {ann.get(), bob.get()}) {
        member->Find<SideBarInGuild>()->Object().FindFirst<TabbedUI>()->SetTab(1);
    }
    Wait(2);
    ann->Say("Hello");
    ASSERT_TRUE(Until([&] { return bob->Heard().find("Hello|") != std::string::npos; }));
    bob->Say("  Hi  ");
    const std::string all = "<<< JOINED! <<<|Hello|Hi|";
    EXPECT_TRUE(Until([&] { return ann->Heard() == all && bob->Heard() == all; }))
        << ann->Heard() << " " << bob->Heard();

    // One watches the other's match, and joins the next.
    bob->Find<SideBarInGuild>()->Object().FindFirst<TabbedUI>()->SetTab(0);
    const LevelTemplate* level = ann->Profile().Config().GetLevelById("scrapyard");
    const auto play = [&] {
        ann->Get<LoadLevelSignal>().Dispatch(LoginMode::Quick, {.levelTemplate = level}, nullptr);
    };
    play();
    GuildMemberUiItem* playing = FindPlaying(*bob);
    ASSERT_TRUE(playing);
    bob->Press(*playing->watchBattleBtn);
    ASSERT_TRUE(Find<LevelScene>(*bob));
    EXPECT_TRUE(Until([&] { return bob->Find<LevelScene>()->World().Frame() > 30; }));
    ann->LeaveMatch();
    bob->LeaveMatch();
    ASSERT_TRUE(Find<MainMenu>(*ann) && Find<MainMenu>(*bob));
    OpenGuild(*bob);
    play();
    playing = FindPlaying(*bob);
    ASSERT_TRUE(playing);
    bob->Press(*playing->joinBattleBtn);
    ASSERT_TRUE(Find<LevelScene>(*bob));
    EXPECT_EQ(bob->Room(), ann->Room());
    ann->LeaveMatch();
    bob->LeaveMatch();
    ASSERT_TRUE(Find<MainMenu>(*ann) && Find<MainMenu>(*bob));

    // What both score pays each of them, once.
    ann->ScorePoints(10);
    bob->ScorePoints(10);
    for (Member* member : {ann.get(), bob.get()}) {
        PlayerGuildSeasons& season = member->Profile().GuildSeasons;
        ASSERT_TRUE(Until([&] { return season.AllianceTotalizerScore() == 200; }));
        EXPECT_EQ(season.RoosterForChest(), 1);
        OpenGuild(*member);
        auto* panel = Find<GuildSeasonsUi>(*member);
        for (int i = 0; i < 3; ++i) member->Press(*panel->claimBtn);
        EXPECT_EQ(season.RoosterForChest(), 0);
        Wait(300);  // he sees what he got
    }

    bob->Press(*Find<SideBarInGuild>(*bob)->leaveButton);
    EXPECT_TRUE(Until([&] { return ann->Profile().Guild.Alliance()->Members().size() == 1; }));
    EXPECT_TRUE(Find<SideBarNotInGuild>(*bob));
}

}  // namespace
}  // namespace grindle
