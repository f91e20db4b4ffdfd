/*
 * Shows the social screens: the list of guilds for a player without one, the dialog that creates a
 * guild, and the members, chat and drawer of a guild. JoinGuild fills the player's guild with
 * made-up members and a season, and Talk fills its chat, so these screens need no real guild.
 * Sign-in and guild data come before the menu is loaded, while the chat is filled once the menu is
 * open.
 */
#include "config/root/game_config.h"
#include "config/ui/common.h"
#include "config/ui/menu.h"
#include "foundation/time/server_time.h"
#include "main/services/bramble_comms.h"
#include "menus/main/main_menu.h"
#include "menus/menu_loader.h"
#include "menus/social/create_guild_dialog.h"
#include "menus/social/guild_ui_item.h"
#include "menus/social/side_bar_dragger.h"
#include "menus/social/side_bar_in_guild.h"
#include "meta/guild/player_guild.h"
#include "meta/guild/player_guild_seasons.h"
#include "net/backend/game/sync.h"
#include "social/chat/chat_channels.h"
#include "social/guilds/mock_alliances.h"
#include "tour/tour.h"

namespace grindle {
namespace {

// A name as long as players may type it, with what would be markup elsewhere.
constexpr const char* kLongName = "<b>WWWWWWWWWWWWWWWWWWWWW";

void OpenMenu(TourStage& stage) {
    stage.program.scopes.App()->Get<MenuLoader>().Load();
    stage.Run(0.5);
}
// The result is dereferenced without a check, so the object must already be on screen; callers run
// the stage first.
template <class T>
T& Find(TourStage& stage) {
    return *stage.Ui().GameUi().Object().FindFirst<T>();
}

// A guild with its member alone, with some, and with as many as there can be.
PlayerProfile& JoinGuild(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    stage.Session().Get<BrambleComms>();
    const bool isMost = data == TourData::Most;
    AllianceTO record;
    record.id = "g1";
    record.data.Make().name = isMost ? kLongName : "Lamplighters";
    PlayerGuild& guild = profile.Guild;
    // The guild must be set before its membership and alliance are asked for below.
    guild.SetGuild(record);
    // Indexed by TourData in the order ordinary, none, most. The player is added besides, so the
    // guild has 12, 1 or 50 members.
    const int counts[] = {11, 0, 49};
    List<Box<AllianceMemberTO>> members;
    members.emplace_back(guild.Membership()->TO());
    for (int i = 0; i < counts[static_cast<size_t>(data)]; ++i) {
        AllianceMemberTO member;
        member.data.Make().varnel = "v" + std::to_string(i);
        member.data->name = isMost ? kLongName : "Fox " + std::to_string(i);
        GameAllianceMemberDataTO known;
        known.avatarId = static_cast<uint32_t>(i % 4 + 1);
        // Two of three members are online: 0 and 1 are, 2 is not. In ordinary data member 1 of
        // each three is also in a match, so a member in a match is always online there; in the
        // fullest data everybody has a match.
        known.isOnline = i % 3 != 2;
        known.currentMatch = isMost || i % 3 == 1 ? "room" : "";
        known.seasonContribution = static_cast<uint32_t>(isMost ? 999'999 : 40 * i);
        // The box needs an object of its own on the heap, since known ends with each pass of the
        // loop.
        member.data->customData =
            Box<CustomAllianceMemberDataTO>(AnyBox(new GameAllianceMemberDataTO(known)));
        members.emplace_back(std::move(member));
    }
    guild.Alliance()->LoadMembers(members, ServerTime::Now());

    SyncResponse season;
    season.seasonId = "s1";
    season.allianceTotalizerScore = isMost ? 9'999'999 : data == TourData::None ? 0 : 420;
    season.contribution = isMost ? 999'999 : 60;
    season.dailyContributionLimit = data == TourData::None ? 0 : 500;
    // In milliseconds: the season has about 5.8 days left and the daily limit about 11 hours.
    season.millisToTotalizerReset = 500'000'000;
    season.millisToDailyLimitReset = 40'000'000;
    profile.GuildSeasons.Sync(season);
    return profile;
}

void Talk(TourStage& stage, TourData data) {
    const int counts[] = {4, 0, 50};
    // One repeat has 28 characters, so the loop stops after eight, at 224, and each message is cut
    // to exactly 200.
    std::string longest;
    while (longest.size() < 200) longest += "<i>MEET ME AT THE SCRAPYARD ";
    const char* const kTexts[] = {"Hello!", "Who wants to play a match?", "<<< JOINED! <<<",
                                  "I do, but only if nobody else is going to take the turtle."};
    ChatChannel& chat = stage.Session().Get<ChatChannels>().GetChannel(ChatChannelKey::GuildChat);
    for (int i = 0; i < counts[static_cast<size_t>(data)]; ++i) {
        const bool isMost = data == TourData::Most;
        chat.Add({.time = ServerTime::Now(),
                  .name = isMost ? kLongName : "Fox " + std::to_string(i),
                  .avatarId = static_cast<uint32_t>(i % 4 + 1),
                  .text = isMost ? longest.substr(0, 200) : kTexts[i % 4]});
    }
}

// The screen for who is in no guild: without a service, with some guilds, and with long names.
void OpenNoGuild(TourStage& stage, TourData data) {
    stage.SignIn(data);
    // The mode is set before the comms service is fetched, and put back at the end because the
    // device settings belong to the program and not to this screen.
    stage.program.device.OfflineMode.Set(data != TourData::None);
    stage.Session().Get<BrambleComms>();
    if (data == TourData::Most) {
        // This hook is static and would reach every later screen, so it is cleared below. That
        // must wait until the stage has run for a second, or the guilds could be made without the
        // long names.
        MockAllianceTOsGenerator::PopulateMockAllianceOverride = [](AllianceTO& guild) {
            guild.data->name = kLongName;
            guild.memberCount = 12345;
        };
    }
    OpenMenu(stage);
    Find<MainMenu>(stage).Goto(MenuPlace::Social, {});
    stage.Run(1);
    MockAllianceTOsGenerator::PopulateMockAllianceOverride = nullptr;
    auto* asked = Find<MainMenu>(stage).Object().FindFirst<GuildUiItem>();
    // Only ordinary data shows a guild in this second state. The item is filled again with the
    // guild it already has.
    if (data == TourData::Ordinary && asked) asked->Populate(asked->Guild(), true);
    stage.program.device.OfflineMode.Set(false);
}

void OpenCreate(TourStage& stage, TourData data) {
    stage.SignIn(data);
    const auto& guilds = *stage.program.config.Game.Data().uiFrontEnd->guilds;
    auto* dialog =
        stage.Ui().AddDialogPrototypeFromAsset<CreateGuildDialog>(guilds.createGuildDialog());
    stage.Run(0.2);
    // The message is written straight into the label, so no name has to be refused first. The
    // stage runs before this to let the dialog set itself up.
    if (data == TourData::Most) dialog->problemTxt->SetText("This name is taken.");
}

void OpenMembers(TourStage& stage, TourData data) {
    JoinGuild(stage, data);
    OpenMenu(stage);
    Find<MainMenu>(stage).Goto(MenuPlace::Social, {});
}

void OpenChat(TourStage& stage, TourData data) {
    OpenMembers(stage, data);
    Talk(stage, data);
    stage.Run(0.5);
    ButtonSymbol& chat = *Find<SideBarInGuild>(stage).Object().FindFirst<TabbedUI>()->GetTab(1);
    // Dispatches the tab's own click signal, so the chat opens along the same path as when a
    // player presses the tab.
    chat.Clicked.Dispatch(chat);
}

void OpenDrawer(TourStage& stage, TourData data) {
    JoinGuild(stage, data);
    OpenMenu(stage);
    stage.Run(0.5);
    Find<SideBarDragger>(stage).Open();
}

const TourArea kArea("social", {{"no_guild", OpenNoGuild, 1.5},
                                {"create", OpenCreate},
                                {"members", OpenMembers, 1.5},
                                {"chat", OpenChat, 1.5},
                                {"drawer", OpenDrawer, 1, 1}});

}  // namespace
}  // namespace grindle
