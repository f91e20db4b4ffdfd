// What members of a guild do with each other: one with the whole game but its window, by the
// buttons that he has for it, the other by what the services hear of her.
#include <gtest/gtest.h>

#include "foundation/text/base64.h"
#include "gameui/dialogs/error_dialog.h"
#include "gameui/root/root_ui.h"
#include "main/support/online_game.h"
#include "main/support/home.h"
#include "match/runtime/next_match_handler.h"
#include "menus/social/create_guild_dialog.h"
#include "menus/social/guild_roosters.h"
#include "menus/social/guild_seasons_ui.h"
#include "menus/social/side_bar_chat_ui.h"
#include "menus/social/side_bar_dragger.h"
#include "menus/social/side_bar_in_guild.h"
#include "menus/social/side_bar_members_tab.h"
#include "menus/social/side_bar_not_in_guild.h"
#include "meta/economy/rewarding_group.h"
#include "meta/guild/player_guild.h"
#include "meta/guild/player_guild_seasons.h"
#include "meta/match/match_report.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "net/match/protocol/input_sync_consts.h"
#include "net/match/services/encoded_records.h"
#include "net/match/services/services.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "social/guilds/guild_services.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"
#include "uikit/layouts/tabbed_ui.h"

namespace grindle {
namespace {

// A mate who has founded a guild and waits for somebody to join.
class Mate {
  public:
    // Her guild is founded at the service itself, under an account of her own. The fixture builds
    // her before the body of its constructor runs the game, so the guild is there when the player
    // first looks.
    explicit Mate(TestServices& services)
        : services_(services), account_(services.accounts.Create()) {
        CreateAllianceRequest request;
        request.data.Make().name = "Foxes";
        request.player.Make().name = "Ann";
        guild_ = services.guilds.Found(request, account_).alliance->id;
    }
    // Goes to the guild's topic directly. It reaches those who listen now, and whoever joins later
    // still reads it.
    void Say(const std::string& text) {
        ChatNotification chat;
        chat.player.Make().name = "Ann";
        chat.message = text;
        services_.topics.Tell("chat_" + guild_, chat);
    }
    void Score(int points) { services_.guilds.Submit(points, account_); }

    // Enters a match, and returns the room.
    std::string EnterMatch(const std::string& level) {
        WorldSetupTO setup;
        setup.level_id = level;
        // The tournament and the seed mark this match as hers. The test looks for both later, to
        // see that the player does not carry them into his next match.
        setup.tournament_id = "iron-ladder";
        setup.seed = 7;
        WorldSetup::SignVersions(setup);
        QuickMatchRequest request;
        request.varnel = account_.varnel;
        // The counter gives each match a shard of its own, "scrapyard1" and then "scrapyard2", so
        // her second search does not lead back to the first room.
        request.shard = level + std::to_string(++matches_);
        request.maxPlayers = 6;
        request.levelSetup = ToBase64(setup);
        request.profile = ToBase64(WorldPlayerTO());
        const auto answer = services_.matches.Answer("/quick", TesselJson::Serialize(&request));
        const auto seat = TesselJson::Deserialize<QuickMatchResponse>(*answer);
        // The line has no network behind it: what the relay sends is dropped, and what she sends
        // is handed over by Tell. It is kept as a member because LeaveMatch has to speak on the
        // same line, so EnterMatch must come first.
        line_ = std::make_shared<RelayLine>();
        line_->send = [](std::span<const uint8_t>) {};
        // She identifies herself with the payload from the answer before she asks for anything
        // else on the line.
        Tell(InputSyncConsts::REQUEST_AUTHENTICATE, *FromBase64(seat->authPayload));
        Tell(InputSyncConsts::REQUEST_SYNC_CODE, {0});
        return seat->roomId;
    }
    void LeaveMatch() { Tell(InputSyncConsts::REQUEST_END_GAME, {0}); }

  private:
    // A message is one byte of code, then the payload with its size before it. The bytes are
    // copied into a vector, so any container of bytes will do.
    template <class Bytes>
    void Tell(uint8_t code, const Bytes& payload) {
        BufferIO message;
        message.Write(code);
        message.WriteSized(std::vector<uint8_t>(payload.begin(), payload.end()));
        services_.matches.Receive(line_, message.GetBytes(0));
    }
    // A braced list such as {0} gives the template nothing to deduce its type from, so it needs
    // this overload, which makes a vector and passes it on.
    void Tell(uint8_t code, std::initializer_list<uint8_t> payload) {
        Tell(code, std::vector<uint8_t>(payload));
    }

    TestServices& services_;
    const TestAccount& account_;
    std::string guild_;
    int matches_ = 0;
    RelayLinePtr line_;
};

// A game whose player knows it when he comes, and so begins in the menu.
struct GuildGame : testing::Test {
    GuildGame() {
        game.speed = 10;
        game.engine.stage.screen.size = {1280, 720};
        // The lessons and the tutorial are part of what the player knows, so his profile must be
        // loaded before they are marked as done.
        game.RunUntil(
            [&] { return game.scopes.HasSession() && game.Get<UserProfile>().IsLoaded(); });
        game.KnowLessons();
        game.FinishTutorial();
    }

    void OpenGuild() { game.Press(*game.Wait<MainMenu>()->socialButton); }
    std::vector<GuildUiItem*> WaitForOffers() {
        std::vector<GuildUiItem*> offers;
        game.RunUntil([&] {
            // The list is emptied at each look, so no rows from an earlier one are mixed in. The
            // result is empty if no offers come in time, and its pointers are good only as long as
            // the list stays on the screen.
            offers.clear();
            if (auto* list = game.Find<SideBarNotInGuild>()) list->Object().FindAll(offers);
            return !offers.empty();
        });
        game.Run(0.1);  // they come in
        return offers;
    }
    // Leaves the player in the guild with its panel open. A failed ASSERT ends just this helper
    // and not the test that called it.
    void JoinFoxes() {
        OpenGuild();
        const std::vector<GuildUiItem*> offers = WaitForOffers();
        ASSERT_FALSE(offers.empty());
        ASSERT_EQ(offers.back()->nameTxt->Text(), "Foxes");
        for (const GuildUiItem* offer : offers) {
            // A full guild shows a sign in place of the button to join, so exactly one of the two
            // is active in each row.
            const bool isFull = offer->nameTxt->Text() == "Full House";
            EXPECT_EQ(offer->joinButton->Object().Active(), !isFull);
            EXPECT_EQ(offer->fullHolder->Active(), isFull);
        }
        game.Press(*offers.back()->joinButton);
        ASSERT_TRUE(game.Wait<SideBarInGuild>());
    }
    // Writes the chat as one string with a bar after each entry, so one comparison covers the
    // order, the wording and any message that stands there twice.
    std::string Heard() {
        std::string heard;
        const ChatChannel& chat = game.Get<ChatChannels>().GetChannel(ChatChannelKey::GuildChat);
        for (const ChatEntry& entry : chat.Entries()) heard += entry.text + "|";
        return heard;
    }
    // The row of the member who plays just now.
    GuildMemberUiItem* FindPlaying() {
        GuildMemberUiItem* playing = nullptr;
        game.RunUntil([&] {
            std::vector<GuildMemberUiItem*> rows;
            auto* tab = game.Find<SideBarMembersTab>();
            if (tab) tab->Object().FindAll(rows);
            for (GuildMemberUiItem* row : rows) {
                // The button to watch is active just for a member in a match, which makes it the
                // mark of the row. The rows are gathered anew at each look, and null is returned
                // if nobody plays in time.
                if (row->watchBattleBtn->Object().Active()) playing = row;
            }
            return playing != nullptr;
        });
        game.Run(0.05);
        return playing;
    }
    // The handler is told that the player has left before the menu is loaded. The guild is opened
    // again at the end, because the next step of the test looks for the members there.
    void LeaveMatch() {
        game.Get<NextMatchHandler>().UserExitedMatch();
        game.Get<LoadMainMenuSignal>().Dispatch();
        ASSERT_TRUE(game.Wait<MainMenu>());
        OpenGuild();
    }

    const CapturedLog log{LogLevel::Error};
    TestServices services{0, 5};
    const TemporaryFolder folder;
    OnlineGame game{services, folder.Path()};
    // Ann comes last, as she needs the services. Her guild and her account live in them and not in
    // the player's game.
    Mate ann{services};
};

TEST_F(GuildGame, MembersTalkPlayAndEarnTogether) {
    JoinFoxes();
    auto* panel = game.Wait<SideBarInGuild>();
    ASSERT_TRUE(panel);
    EXPECT_EQ(panel->guildUi->countTxt->Text(), "2 members");

    // A message stands in the chat once.
    panel->Object().FindFirst<TabbedUI>()->SetTab(1);
    auto* chat = game.Wait<SideBarChatUi>();
    ASSERT_TRUE(chat);
    // The blanks around the word must be gone when it appears in the chat.
    chat->chatInputField->SetText("  Hello ");
    game.Press(*chat->chatSubmitBtn);
    ann.Say("Hi");
    EXPECT_TRUE(game.RunUntil([&] { return Heard() == "<<< JOINED! <<<|Hello|Hi|"; })) << Heard();
    // The same chat is compared once more a little later, since a second copy of a message might
    // come only after the first.
    game.Run(0.1);
    EXPECT_EQ(Heard(), "<<< JOINED! <<<|Hello|Hi|");

    // The player watches her match, and joins the next.
    panel->Object().FindFirst<TabbedUI>()->SetTab(0);
    ann.EnterMatch("scrapyard");
    GuildMemberUiItem* playing = FindPlaying();
    ASSERT_TRUE(playing);
    game.Press(*playing->watchBattleBtn);
    auto* match = game.Wait<LevelScene>();
    ASSERT_TRUE(match);
    // Frames must go by, which shows that the one who watches really receives her match.
    EXPECT_TRUE(game.RunUntil([&] { return match->World().Frame() > 30; }));
    ann.LeaveMatch();
    LeaveMatch();
    const std::string room = ann.EnterMatch("scrapyard");
    playing = FindPlaying();
    ASSERT_TRUE(playing);
    game.Press(*playing->joinBattleBtn);
    match = game.Wait<LevelScene>();
    ASSERT_TRUE(match);
    EXPECT_EQ(game.Get<IMultiplayerMatchmaking>().CurrentRoom()->id, room);
    EXPECT_EQ(match->World().Setup.SetupTO.tournament_id, "");  // which is hers alone
    // The number is copied now, because the scene it comes from is gone when it is compared.
    const int seed = match->World().Setup.SetupTO.seed;
    ann.LeaveMatch();
    game.Get<NextMatchHandler>().GotoNextLevelNow();
    // The old scene must be gone first; otherwise the next line would find it again and take it
    // for the new match.
    ASSERT_TRUE(game.RunUntil([&] { return !game.Find<LevelScene>(); }));
    match = game.Wait<LevelScene>();
    ASSERT_TRUE(match);
    EXPECT_NE(game.Get<IMultiplayerMatchmaking>().CurrentRoom()->id, room);
    EXPECT_EQ(match->World().Setup.SetupTO.tournament_id, "");
    EXPECT_NE(match->World().Setup.SetupTO.seed, seed) << "the same match again";
    LeaveMatch();

    // Points that both score pay him once.
    ann.Score(100);
    MatchReport report;
    report.Stats.Add(PlayerStatKey::KillingBlows, FixedNumber::FromInt(10));
    RewardingGroup rewards(game.Profile());
    game.Profile().GuildSeasons.MatchFinished(report, rewards);
    PlayerGuildSeasons& season = game.Profile().GuildSeasons;
    ASSERT_TRUE(game.RunUntil([&] { return season.AllianceTotalizerScore() == 200; }));
    EXPECT_TRUE(game.RunUntil([&] { return season.RoosterForChest() == 1; }));
    const auto* pot = game.Wait<GuildSeasonsUi>();
    // Pressing three times must not pay three times: the first claim uses up the one that is due,
    // and a direct claim after that is turned down, too.
    for (int i = 0; i < 3; ++i) game.Press(*pot->claimBtn);
    EXPECT_EQ(season.RoosterForChest(), 0);
    EXPECT_FALSE(season.ClaimReward());
    game.Run(1.5);  // he sees what he got

    game.Press(*game.Wait<SideBarInGuild>()->leaveButton);
    EXPECT_TRUE(game.RunUntil([&] { return !game.Profile().Guild.Alliance(); }));
    // The chat goes with the guild, so nothing of it is left for a player who has none.
    EXPECT_EQ(Heard(), "");
    EXPECT_TRUE(game.Wait<SideBarNotInGuild>());
}

// News from before he came, and that he has come, are nothing new to him.
TEST_F(GuildGame, WhoHasJoinedIsCalledToTheFirstMessage) {
    ann.Say("Long ago");
    JoinFoxes();
    EXPECT_TRUE(game.RunUntil([&] { return Heard() == "Long ago|<<< JOINED! <<<|"; })) << Heard();
    const auto* badge = game.Wait<GuildActivityRooster>();
    ASSERT_TRUE(badge);
    // This is time enough for a badge that lights up wrongly to do so. The message after it must
    // light it.
    game.Run(1.5);
    EXPECT_FALSE(badge->rooster->NewToggle->Active());
    ann.Say("Hi");
    EXPECT_TRUE(game.RunUntil([&] { return badge->rooster->NewToggle->Active(); }));
    auto* drawer = game.Find<SideBarDragger>();
    ASSERT_TRUE(drawer);
    drawer->Open();
    game.Run(0.5);
    const auto* guild = drawer->Object().FindFirst<SideBarInGuild>();
    ASSERT_TRUE(guild);
    // The drawer opens at the chat, where the news is, and not at the members.
    EXPECT_EQ(guild->tabs->CurrentTab(), guild->chatTab);
}

TEST(GuildAlone, SaysThatItNeedsAGameService) {
    const CapturedLog log;
    const TestServices services;
    auto settings = services.Settings();
    settings["GRINDLE_GAME_URL"].clear();
    // The settings must be in force before the home is built, which is to start without the
    // address of the game service.
    const Environment deployment(settings);
    Home home;
    home.Press(*home.Wait<MainMenu>()->socialButton);
    const auto* list = home.Wait<SideBarNotInGuild>();
    ASSERT_TRUE(list);
    EXPECT_TRUE(
        home.RunUntil([&] { return list->status->message->Text().starts_with("Guilds need"); }));
}

// A member may have left on another device, or been put out by whoever looks after the guild.
TEST_F(GuildGame, WhoIsNoMemberAnyMoreLearnsItAtOnce) {
    JoinFoxes();
    const std::string& ticket = game.Get<GameAllianceService>().Parent->Authentication.Ticket;
    LeaveAllianceRequest request;
    request.allianceId = game.Profile().Guild.GuildUid();
    // The service is told directly, in the player's own name, as from another device. The game has
    // made no request and must learn of it by itself.
    services.guilds.Leave(request, *services.accounts.FindByTicket(ticket));
    EXPECT_TRUE(game.RunUntil([&] { return !game.Profile().Guild.Alliance(); }));
    EXPECT_TRUE(game.Wait<SideBarNotInGuild>());
    const auto* dialog = game.Find<BasicDialog>();
    ASSERT_TRUE(dialog);
    EXPECT_EQ(dialog->bodyTxt->Text(), "You are no longer in Foxes.");
}

// The points of such a match are refused, and then the player reads why.
TEST_F(GuildGame, WhoseAccountPlaysOnAnotherDeviceIsTold) {
    JoinFoxes();
    const std::string ticket = game.Get<GameAllianceService>().Parent->Authentication.Ticket;
    // A second login of the same account takes over, and the game goes on with its old ticket. It
    // notices when the points below are refused.
    services.accounts.LogIn(*services.accounts.FindByTicket(ticket));
    MatchReport report;
    report.Stats.Add(PlayerStatKey::KillingBlows, FixedNumber::FromInt(10));
    RewardingGroup rewards(game.Profile());
    game.Profile().GuildSeasons.MatchFinished(report, rewards);
    ASSERT_TRUE(game.RunUntil([&] { return game.Find<ErrorDialog>() != nullptr; }));
    EXPECT_TRUE(game.Find<ErrorDialog>()->messageTxt->Text().starts_with("You are not logged in"));
    game.Press(*game.Find<ErrorDialog>()->closeBtn);
    EXPECT_TRUE(game.RunUntil([&] { return !game.Find<ErrorDialog>() && game.Find<MainMenu>(); }));
}

TEST_F(GuildGame, AGuildThatWasAskedIsNotOfferedAgain) {
    // Looks the row up by its name, and gives null if it is not offered. It is called again after
    // the menu has been loaded anew, as the first row went with its list.
    const auto findQuiet = [this]() -> GuildUiItem* {
        for (GuildUiItem* offer : WaitForOffers()) {
            if (offer->nameTxt->Text() == "Quiet Corner") return offer;
        }
        return nullptr;
    };
    OpenGuild();
    GuildUiItem* quiet = findQuiet();
    ASSERT_TRUE(quiet);
    EXPECT_FALSE(quiet->askedHolder->Active());
    game.Press(*quiet->joinButton);
    EXPECT_TRUE(game.RunUntil([&] { return quiet->askedHolder->Active(); }));
    EXPECT_FALSE(quiet->joinButton->Object().Active());

    game.Get<LoadMainMenuSignal>().Dispatch();  // after a match, for instance
    ASSERT_TRUE(game.RunUntil([&] { return !game.Find<SideBarNotInGuild>(); }));
    ASSERT_TRUE(game.Wait<MainMenu>());
    game.Get<RootUI>().Dialogs().CloseAllDialogs();
    OpenGuild();
    quiet = findQuiet();
    ASSERT_TRUE(quiet);
    // The row is a new one, so the request must have been remembered somewhere other than in the
    // row that was pressed.
    EXPECT_TRUE(quiet->askedHolder->Active());
    EXPECT_FALSE(quiet->joinButton->Object().Active());
}

// A friend founds one while the player looks at the list.
TEST_F(GuildGame, IsOfferedFromTheNextLookOn) {
    OpenGuild();
    const std::vector<GuildUiItem*> offers = WaitForOffers();
    CreateAllianceRequest request;
    request.data.Make().name = "Late Birds";
    request.player.Make().name = "Bob";
    services.guilds.Found(request, services.accounts.Create());
    game.Run(0.5);
    // This compares the pointers, so the rows must be the very same ones in the same order. A list
    // of equal length that was built anew would fail.
    EXPECT_EQ(WaitForOffers(), offers) << "nothing moves under his finger";
    for (const bool down : {true, false}) game.Hold(Key::Escape, down);
    ASSERT_TRUE(game.RunUntil([&] { return !game.Find<SideBarNotInGuild>(); }));
    OpenGuild();
    EXPECT_EQ(WaitForOffers().size(), offers.size() + 1);
}

TEST_F(GuildGame, IsFoundedWithTheKeyboardAlone) {
    OpenGuild();
    WaitForOffers();
    game.Press(*game.Find<SideBarNotInGuild>()->createGuildItem);
    auto* dialog = game.Wait<CreateGuildDialog>();
    ASSERT_TRUE(dialog);
    const auto strike = [&](Key key) {
        for (const bool down : {true, false}) game.Hold(key, down);
        game.Run(0.1);
    };
    strike(Key::Escape);
    ASSERT_TRUE(game.RunUntil([&] { return !game.Find<CreateGuildDialog>(); }, 2))
        << "who has written nothing leaves with one key";
    game.Press(*game.Find<SideBarNotInGuild>()->createGuildItem);
    dialog = game.Wait<CreateGuildDialog>();
    ASSERT_TRUE(dialog);
    const auto write = [&](const char* text) {
        game.engine.input.incoming.push_back({.kind = WindowEvent::Kind::Text, .text = text});
        game.Run(0.1);
        strike(Key::Enter);
    };
    // The name is too short, so Enter must found nothing. The dialog is compared by its address,
    // as one that was closed and opened again would have lost the text.
    write("Owl");
    ASSERT_EQ(game.Find<CreateGuildDialog>(), dialog) << "a short name is not thrown away";
    strike(Key::Escape);
    ASSERT_EQ(game.Find<CreateGuildDialog>(), dialog) << "nor by the key that ends the writing";
    // Escape has ended the writing, so the field is pressed to go on. The new text is added to the
    // old: "Owl" and "s at night" make "Owls at night".
    game.Press(*dialog->input);
    write("s at night");
    ASSERT_TRUE(game.RunUntil([&] { return game.Profile().Guild.Alliance(); }));
    EXPECT_EQ(game.Profile().Guild.Alliance()->Data().name, "Owls at night");
}

TEST_F(GuildGame, AMatchThatIsOverIsToldInTheMenu) {
    JoinFoxes();
    const auto room = std::make_shared<MultiplayerRoom>();
    // No such room exists. Watching and joining must both end in the menu with an ordinary dialog,
    // not with an error that asks for a new start.
    room->id = "room-99";
    for (const LoginMode mode : {LoginMode::Spectate, LoginMode::JoinRoom}) {
        game.Get<LoadLevelSignal>().Dispatch(mode, {}, room);
        game.Run(0.1);
        auto& dialogs = game.Get<RootUI>().Dialogs();
        EXPECT_TRUE(game.RunUntil([&] { return game.Find<MainMenu>() && dialogs.HasDialog(); }))
            << static_cast<int>(mode);
        EXPECT_FALSE(game.Find<ErrorDialog>());
        // The dialog of the first pass is closed, or it would satisfy the condition of the second
        // before anything had happened.
        dialogs.CloseAllDialogs();
        game.Run(0.1);
    }
}

// Whatever the service does, the player can go on: he sees guilds, or reads what went wrong.
// Nothing covers the screen for good.
class GuildTrouble : public GuildGame, public testing::WithParamInterface<const char*> {
  protected:
    // Being told means one of these: a status that is shown and has words, a dialog, an error, or
    // the guilds themselves. An empty status does not count.
    bool IsTold() {
        const auto& dialogs = game.Get<RootUI>().Dialogs();
        const auto* list = game.Find<SideBarNotInGuild>();
        const bool hasText =
            list && list->status->Object().Active() && !list->status->message->Text().empty();
        return hasText || dialogs.HasDialog() || game.Find<ErrorDialog>() ||
               (list && list->Object().FindFirst<GuildUiItem>());
    }
    bool IsCovered() { return game.Get<RootUI>().Transitions().Transitioning(); }
};

TEST_P(GuildTrouble, EndsWithWords) {
    ASSERT_TRUE(game.Wait<MainMenu>());
    // The trouble begins after the menu has come, so the login is not touched by it and the list
    // is the first to meet it.
    services.switches.Set(std::string("allianceservice=") + GetParam());
    OpenGuild();
    EXPECT_TRUE(game.RunUntil([this] { return IsTold(); }));
    if (game.Find<ErrorDialog>()) return;  // its button leads to a new start
    services.switches.Set("allianceservice=");
    if (auto* list = game.Find<SideBarNotInGuild>();
        list && list->status->retryBtn->Object().Active()) {
        game.Press(*list->status->retryBtn);
    }
    std::vector<GuildUiItem*> offers;
    game.RunUntil(
        [&] {
            if (auto* list = game.Find<SideBarNotInGuild>()) {
                list->Object().FindAll(offers);
            }
            return !offers.empty();
        },
        2);
    if (offers.empty()) return;  // an answer without guilds is one
    game.Run(0.15);
    // The list was loaded while the service was well. Now the same trouble returns for the request
    // to join, which is tested apart from the list.
    services.switches.Set(std::string("allianceservice=") + GetParam());
    game.Press(*offers.back()->joinButton);
    EXPECT_TRUE(game.RunUntil([this] { return game.Profile().Guild.Alliance() || !IsCovered(); }));
    EXPECT_TRUE(game.RunUntil([this] { return !IsCovered(); }));
    EXPECT_TRUE(game.Profile().Guild.Alliance() || IsTold());
}

// Guilds are founded and left, which may be answered or not: nothing stays covered or locked, and
// he is where the service says or reads why not.
TEST_P(GuildTrouble, LeavesNoCoverBehind) {
    const std::string trouble = std::string("allianceservice=") + GetParam();
    const auto goesOn = [&] {
        // The press needs a moment to take effect; without it the state from before would pass at
        // once. After that neither a cover nor a lock may remain, and the menu or an error must be
        // there.
        game.Run(0.05);
        return game.RunUntil([this] {
            const auto& ui = game.Ui();
            return !ui.Transitions().Transitioning() && !ui.InteractionLocked() &&
                   (game.Find<MainMenu>() || game.Find<ErrorDialog>());
        });
    };
    OpenGuild();
    auto* list = game.Wait<SideBarNotInGuild>();
    ASSERT_TRUE(list && game.RunUntil([&] { return list->createGuildItem->Object().Active(); }));
    game.Run(0.15);
    game.Press(*list->createGuildItem);
    auto* dialog = game.Wait<CreateGuildDialog>();
    ASSERT_TRUE(dialog);
    dialog->input->SetText("Night-Owls!");
    // The field itself drops the hyphen and the exclamation mark, so the service is never asked
    // for such a name.
    EXPECT_EQ(dialog->input->Text(), "NightOwls");
    services.switches.Set(trouble);
    game.Press(*dialog->createBtn);
    EXPECT_TRUE(goesOn());
    // The service works again between the two requests, so founding and leaving each meet the
    // trouble on their own.
    services.switches.Set("allianceservice=");
    // Without a session there is no profile to ask, and behind an error lies a new start, so the
    // test ends here. It also ends below if no guild was founded, since there is nothing to leave
    // then.
    if (!game.scopes.HasSession() || game.Find<ErrorDialog>()) return;
    game.Get<RootUI>().Dialogs().CloseAllDialogs();
    if (!game.Profile().Guild.Alliance()) return;
    ASSERT_TRUE(game.Wait<SideBarInGuild>());
    services.switches.Set(trouble);
    game.Press(*game.Wait<SideBarInGuild>()->leaveButton);
    EXPECT_TRUE(goesOn());
}
INSTANTIATE_TEST_SUITE_P(All, GuildTrouble,
                         testing::Values("bare", "shortened", "garbage", "hang-up"));

}  // namespace
}  // namespace grindle
