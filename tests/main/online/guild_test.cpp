// What members of a guild do with each other: one with the whole game but its window, by the
// buttons that he has for it, the other by what the services hear of her.
#include <gtest/gtest.h>

#include <cstdlib>
#include <thread>

#include "config/meta/tutorials.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "engine/ui/ui_rect.h"
#include "foundation/text/base64.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/dialogs/error_dialog.h"
#include "gameui/root/game_root_ui.h"
#include "gameui/root/root_ui.h"
#include "main/flow/start_up.h"
#include "main/program/game_program.h"
#include "match/level_scene.h"
#include "match/runtime/next_match_handler.h"
#include "menus/main/main_menu.h"
#include "menus/social/create_guild_dialog.h"
#include "menus/social/guild_roosters.h"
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
#include "net/backend/rpc/rpc_services.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "net/match/protocol/input_sync_consts.h"
#include "net/match/services/encoded_records.h"
#include "net/match/services/services.h"
#include "peers/test_services.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "social/guilds/guild_services.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"
#include "uikit/layouts/tabbed_ui.h"

namespace grindle {
namespace {

// Has founded a guild and waits for somebody to join.
class Mate {
  public:
    explicit Mate(TestServices& services)
        : services_(services), account_(services.accounts.Create()) {
        CreateAllianceRequest request;
        request.data.Make().name = "Foxes";
        request.player.Make().name = "Ann";
        guild_ = services.guilds.Found(request, account_).alliance->id;
    }
    void Say(const std::string& text) {
        ChatNotification chat;
        chat.player.Make().name = "Ann";
        chat.message = text;
        services_.topics.Tell("chat_" + guild_, chat);
    }
    void Score(int points) { services_.guilds.Submit(points, account_); }

    // Returns the room.
    std::string EnterMatch(const std::string& level) {
        WorldSetupTO setup;
        setup.level_id = level;
        setup.tournament_id = "iron-ladder";
        setup.seed = 7;
        QuickMatchRequest request;
        request.varnel = account_.varnel;
        request.shard = level + std::to_string(++matches_);
        request.maxPlayers = 6;
        request.levelSetup = ToBase64(setup);
        request.profile = ToBase64(WorldPlayerTO());
        const auto answer = services_.matches.Answer("/quick", TesselJson::Serialize(&request));
        const auto seat = TesselJson::Deserialize<QuickMatchResponse>(*answer);
        line_ = std::make_shared<RelayLine>();
        line_->send = [](std::span<const uint8_t>) {};
        Tell(InputSyncConsts::REQUEST_AUTHENTICATE, *FromBase64(seat->authPayload));
        Tell(InputSyncConsts::REQUEST_SYNC_CODE, {0});
        return seat->roomId;
    }
    void LeaveMatch() { Tell(InputSyncConsts::REQUEST_END_GAME, {0}); }

  private:
    template <class Bytes>
    void Tell(uint8_t code, const Bytes& payload) {
        BufferIO message;
        message.Write(code);
        message.WriteSized(std::vector<uint8_t>(payload.begin(), payload.end()));
        services_.matches.Receive(line_, message.GetBytes(0));
    }
    void Tell(uint8_t code, std::initializer_list<uint8_t> payload) {
        Tell(code, std::vector<uint8_t>(payload));
    }

    TestServices& services_;
    const TestAccount& account_;
    std::string guild_;
    int matches_ = 0;
    RelayLinePtr line_;
};

struct GuildGame : testing::Test {
    GuildGame() {
        for (const auto& [name, value] : services.Settings())
            setenv(name.c_str(), value.c_str(), 1);
        program = std::make_unique<GameProgram>(GameProgram::Player{.signsIn = true},
                                                ServicesAt(std::nullopt), folder.Path());
        program->engine.stage.screen.size = {1280, 720};
        program->scopes.App()->Get<StartUp>().ForceRestart();
    }
    ~GuildGame() override {
        for (const auto& [name, value] : services.Settings()) unsetenv(name.c_str());
    }

    void Frame() {
        services.Work();
        program->engine.RunFrame(1 / 60.0);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        if (!knowsTheGame && program->scopes.HasSession() && Get<UserProfile>().IsLoaded()) {
            SkipLessons();
        }
    }
    void SkipLessons() {
        knowsTheGame = true;
        const GameConfig& config = Profile().Config();
        Profile().PlayedLevels.MarkAsPlayed(*config.Settings->newPlayerIntroLevel());
        for (const auto& step : config.tutorialSteps) {
            Profile().Tutorial.MarkStepFinished(step.Get());
        }
    }
    template <class Condition>
    bool Until(const Condition& condition, int frames = 8000) {
        while (!condition() && --frames > 0) Frame();
        return condition();
    }
    void Wait(int frames) {
        while (--frames > 0) Frame();
    }
    // As soon as it is there and nothing hides it any more.
    template <class T>
    T* Find() {
        Until([&] { return program->engine.scenes.FindFirst<T>() != nullptr; });
        Wait(90);
        return program->engine.scenes.FindFirst<T>();
    }
    void Press(const Component& element) {
        const auto corners = element.Object().Get<UiRect>()->WorldCorners();
        const glm::vec2 middle = glm::vec2(corners[0] + corners[2]) * 0.5f;
        for (const auto kind : {WindowEvent::Kind::PointerDown, WindowEvent::Kind::PointerUp}) {
            program->engine.input.incoming.push_back({.kind = kind, .position = middle});
            Frame();
        }
    }
    template <class Service>
    Service& Get() {
        return program->scopes.Session()->Get<Service>();
    }
    PlayerProfile& Profile() { return Get<UserProfile>().Profile; }

    void OpenGuild() { Press(*Find<MainMenu>()->socialButton); }
    void JoinFoxes() {
        OpenGuild();
        std::vector<GuildUiItem*> offers;
        ASSERT_TRUE(Find<SideBarNotInGuild>());
        ASSERT_TRUE(Until([&] {
            offers.clear();
            Find<SideBarNotInGuild>()->Object().FindAll(offers);
            return !offers.empty();
        }));
        ASSERT_EQ(offers.back()->nameTxt->Text(), "Foxes");
        for (const GuildUiItem* offer : offers) {
            const bool isFull = offer->nameTxt->Text() == "Full House";
            EXPECT_EQ(offer->joinButton->Object().Active(), !isFull);
        }
        Press(*offers.back()->joinButton);
        ASSERT_TRUE(Find<SideBarInGuild>());
    }
    std::string Heard() {
        std::string heard;
        const ChatChannel& chat = Get<ChatChannels>().GetChannel(ChatChannelKey::GuildChat);
        for (const ChatEntry& entry : chat.Entries()) heard += entry.text + "|";
        return heard;
    }
    // The row of who plays just now.
    GuildMemberUiItem* FindPlaying() {
        GuildMemberUiItem* playing = nullptr;
        Until([&] {
            std::vector<GuildMemberUiItem*> rows;
            auto* tab = program->engine.scenes.FindFirst<SideBarMembersTab>();
            if (tab) tab->Object().FindAll(rows);
            for (GuildMemberUiItem* row : rows) {
                if (row->watchBattleBtn->Object().Active()) playing = row;
            }
            return playing != nullptr;
        });
        Wait(30);
        return playing;
    }
    void LeaveMatch() {
        Get<NextMatchHandler>().UserExitedMatch();
        Get<LoadMainMenuSignal>().Dispatch();
        ASSERT_TRUE(Find<MainMenu>());
        OpenGuild();
    }

    const CapturedLog log{LogLevel::Error};
    TestServices services{0, 5};
    const TemporaryFolder folder;
    std::unique_ptr<GameProgram> program;
    bool knowsTheGame = false;
    Mate ann{services};
};

TEST_F(GuildGame, MembersTalkPlayAndEarnTogether) {
    JoinFoxes();
    auto* panel = Find<SideBarInGuild>();
    ASSERT_TRUE(panel);
    EXPECT_EQ(panel->guildUi->countTxt->Text(), "2 members");

    // What is said stands there once.
    panel->Object().FindFirst<TabbedUI>()->SetTab(1);
    auto* chat = Find<SideBarChatUi>();
    ASSERT_TRUE(chat);
    chat->chatInputField->SetText("  Hello ");
    Press(*chat->chatSubmitBtn);
    ann.Say("Hi");
    EXPECT_TRUE(Until([&] { return Heard() == "<<< JOINED! <<<|Hello|Hi|"; })) << Heard();
    Wait(60);
    EXPECT_EQ(Heard(), "<<< JOINED! <<<|Hello|Hi|");

    // He watches her match, and joins the next.
    panel->Object().FindFirst<TabbedUI>()->SetTab(0);
    ann.EnterMatch("scrapyard");
    GuildMemberUiItem* playing = FindPlaying();
    ASSERT_TRUE(playing);
    Press(*playing->watchBattleBtn);
    auto* match = Find<LevelScene>();
    ASSERT_TRUE(match);
    EXPECT_TRUE(Until([&] { return match->World().Frame() > 30; }));
    ann.LeaveMatch();
    LeaveMatch();
    const std::string room = ann.EnterMatch("scrapyard");
    playing = FindPlaying();
    ASSERT_TRUE(playing);
    Press(*playing->joinBattleBtn);
    match = Find<LevelScene>();
    ASSERT_TRUE(match);
    EXPECT_EQ(Get<IMultiplayerMatchmaking>().CurrentRoom()->id, room);
    EXPECT_EQ(match->World().Setup.SetupTO.tournament_id, "");  // which is hers alone
    ann.LeaveMatch();
    Get<NextMatchHandler>().GotoNextLevelNow();
    ASSERT_TRUE(Until([&] { return !program->engine.scenes.FindFirst<LevelScene>(); }));
    match = Find<LevelScene>();
    ASSERT_TRUE(match);
    EXPECT_NE(Get<IMultiplayerMatchmaking>().CurrentRoom()->id, room);
    EXPECT_EQ(match->World().Setup.SetupTO.tournament_id, "");
    LeaveMatch();

    // What both score pays him once.
    ann.Score(100);
    MatchReport report;
    report.Stats.Add(PlayerStatKey::KillingBlows, FixedNumber::FromInt(10));
    RewardingGroup rewards(Profile());
    Profile().GuildSeasons.MatchFinished(report, rewards);
    PlayerGuildSeasons& season = Profile().GuildSeasons;
    ASSERT_TRUE(Until([&] { return season.AllianceTotalizerScore() == 200; }));
    EXPECT_TRUE(Until([&] { return season.RoosterForChest() == 1; }));
    const auto* pot = Find<GuildSeasonsUi>();
    for (int i = 0; i < 3; ++i) Press(*pot->claimBtn);
    EXPECT_EQ(season.RoosterForChest(), 0);
    EXPECT_FALSE(season.ClaimReward());
    Wait(900);  // he sees what he got

    Press(*Find<SideBarInGuild>()->leaveButton);
    EXPECT_TRUE(Until([&] { return !Profile().Guild.Alliance(); }));
    EXPECT_EQ(Heard(), "");
    EXPECT_TRUE(Find<SideBarNotInGuild>());
}

// What was said before he came, and that he has come, is nothing new to him.
TEST_F(GuildGame, WhoHasJoinedIsCalledToTheFirstMessage) {
    ann.Say("Long ago");
    JoinFoxes();
    EXPECT_TRUE(Until([&] { return Heard() == "Long ago|<<< JOINED! <<<|"; })) << Heard();
    const auto* badge = Find<GuildActivityRooster>();
    ASSERT_TRUE(badge);
    Wait(900);
    EXPECT_FALSE(badge->rooster->NewToggle->Active());
    ann.Say("Hi");
    EXPECT_TRUE(Until([&] { return badge->rooster->NewToggle->Active(); }));
}

TEST_F(GuildGame, WithoutAGameServiceTheGuildSaysSo) {
    setenv("GRINDLE_GAME_URL", "", 1);
    program = nullptr;
    program = std::make_unique<GameProgram>(GameProgram::Player{.signsIn = true},
                                            ServicesAt(std::nullopt), folder.Path());
    program->engine.stage.screen.size = {1280, 720};
    program->scopes.App()->Get<StartUp>().ForceRestart();
    OpenGuild();
    const auto* list = Find<SideBarNotInGuild>();
    ASSERT_TRUE(list);
    EXPECT_TRUE(Until([&] { return list->status->message->Text().starts_with("Guilds need"); }));
}

// By himself on another device, or by whoever looks after the guild.
TEST_F(GuildGame, WhoIsNoMemberAnyMoreLearnsItAtOnce) {
    JoinFoxes();
    const std::string& ticket = Get<GameAllianceService>().Parent->Authentication.Ticket;
    LeaveAllianceRequest request;
    request.allianceId = Profile().Guild.GuildUid();
    services.guilds.Leave(request, *services.accounts.FindByTicket(ticket));
    EXPECT_TRUE(Until([&] { return !Profile().Guild.Alliance(); }));
    EXPECT_TRUE(Find<SideBarNotInGuild>());
    const auto* dialog = program->engine.scenes.FindFirst<BasicDialog>();
    ASSERT_TRUE(dialog);
    EXPECT_EQ(dialog->bodyTxt->Text(), "You are no longer in Foxes.");
}

TEST_F(GuildGame, AMatchThatIsOverIsToldInTheMenu) {
    JoinFoxes();
    const auto room = std::make_shared<MultiplayerRoom>();
    room->id = "room-99";
    for (const LoginMode mode : {LoginMode::Spectate, LoginMode::JoinRoom}) {
        Get<LoadLevelSignal>().Dispatch(mode, {}, room);
        Wait(60);
        auto& dialogs = Get<RootUI>().Dialogs();
        EXPECT_TRUE(Until([&] {
            return program->engine.scenes.FindFirst<MainMenu>() && dialogs.HasDialog();
        })) << static_cast<int>(mode);
        EXPECT_FALSE(program->engine.scenes.FindFirst<ErrorDialog>());
        dialogs.CloseAllDialogs();
        Wait(60);
    }
}

// Whatever the service does, the player can go on: he sees guilds, or reads what went wrong.
// Nothing covers the screen for good.
class GuildTrouble : public GuildGame, public testing::WithParamInterface<const char*> {
  protected:
    bool IsTold() {
        auto& scenes = program->engine.scenes;
        const auto& dialogs = Get<RootUI>().Dialogs();
        const auto* list = scenes.FindFirst<SideBarNotInGuild>();
        const bool hasText =
            list && list->status->Object().Active() && !list->status->message->Text().empty();
        return hasText || dialogs.HasDialog() || scenes.FindFirst<ErrorDialog>() ||
               (list && list->Object().FindFirst<GuildUiItem>());
    }
    bool IsCovered() { return Get<RootUI>().Transitions().Transitioning(); }
};

TEST_P(GuildTrouble, EndsWithWords) {
    ASSERT_TRUE(Find<MainMenu>());
    services.switches.Set(std::string("allianceservice=") + GetParam());
    OpenGuild();
    EXPECT_TRUE(Until([this] { return IsTold(); }));
    if (program->engine.scenes.FindFirst<ErrorDialog>()) return;  // it leads to a new start
    services.switches.Set("allianceservice=");
    if (auto* list = program->engine.scenes.FindFirst<SideBarNotInGuild>();
        list && list->status->retryBtn->Object().Active()) {
        Press(*list->status->retryBtn);
    }
    std::vector<GuildUiItem*> offers;
    Until(
        [&] {
            if (auto* list = program->engine.scenes.FindFirst<SideBarNotInGuild>()) {
                list->Object().FindAll(offers);
            }
            return !offers.empty();
        },
        1000);
    if (offers.empty()) return;  // an answer without guilds is one
    Wait(90);
    services.switches.Set(std::string("allianceservice=") + GetParam());
    Press(*offers.back()->joinButton);
    EXPECT_TRUE(Until([this] { return Profile().Guild.Alliance() || !IsCovered(); }));
    EXPECT_TRUE(Until([this] { return !IsCovered(); }));
    EXPECT_TRUE(Profile().Guild.Alliance() || IsTold());
}

// Founding and leaving, which may be answered or not: nothing stays covered or locked, and he is
// where the service says or reads why not.
TEST_P(GuildTrouble, LeavesNoCoverBehind) {
    const std::string trouble = std::string("allianceservice=") + GetParam();
    const auto goesOn = [&] {
        Wait(30);
        return Until([this] {
            const auto& ui = program->scopes.App()->Get<GameRootUI>();
            return !ui.Transitions().Transitioning() && !ui.InteractionLocked() &&
                   (program->engine.scenes.FindFirst<MainMenu>() ||
                    program->engine.scenes.FindFirst<ErrorDialog>());
        });
    };
    OpenGuild();
    auto* list = Find<SideBarNotInGuild>();
    ASSERT_TRUE(list && Until([&] { return list->createGuildItem->Object().Active(); }));
    Wait(90);
    Press(*list->createGuildItem);
    auto* dialog = Find<CreateGuildDialog>();
    ASSERT_TRUE(dialog);
    dialog->input->SetText("Night-Owls!");
    EXPECT_EQ(dialog->input->Text(), "NightOwls");
    services.switches.Set(trouble);
    Press(*dialog->createBtn);
    EXPECT_TRUE(goesOn());
    services.switches.Set("allianceservice=");
    if (!program->scopes.HasSession() || program->engine.scenes.FindFirst<ErrorDialog>()) return;
    Get<RootUI>().Dialogs().CloseAllDialogs();
    if (!Profile().Guild.Alliance()) return;
    ASSERT_TRUE(Find<SideBarInGuild>());
    services.switches.Set(trouble);
    Press(*Find<SideBarInGuild>()->leaveButton);
    EXPECT_TRUE(goesOn());
}
INSTANTIATE_TEST_SUITE_P(All, GuildTrouble,
                         testing::Values("bare", "shortened", "garbage", "hang-up"));

}  // namespace
}  // namespace grindle
