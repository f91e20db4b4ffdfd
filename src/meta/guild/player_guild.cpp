/*
 * Keeps which guild the player is in and carries his wishes to found, join or leave one to the
 * guild service. A wish becomes a command, and a tasklet awaits it. If it does not succeed, the
 * tasklet goes on asking for the player's place until the service tells it. What comes out goes
 * through Change and Enter, which replace guild and membership together and then dispatch
 * GuildChanged. Command and tasklet share a Place object for the result, and a Wait object lives
 * as long as further wishes must be turned away.
 */
#include "meta/guild/player_guild.h"

#include <algorithm>
#include <utility>

#include "app/settings/device_settings.h"
#include "app/signals/scene_signals.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "config/rules/text_limits.h"
#include "engine/container/container.h"
#include "foundation/routines/tasklets.h"
#include "foundation/text/character_classes.h"
#include "foundation/text/markup.h"
#include "foundation/text/qz_lang.h"
#include "foundation/time/server_time.h"
#include "meta/guild/guild_call.h"
#include "meta/meta_ui.h"
#include "meta/profile/player_profile.h"
#include "meta/profile/player_roosters.h"
#include "social/guilds/guild_commands.h"

namespace grindle {
namespace {

// What the player reads of a request to join; empty when he is in now.
std::string TextFor(JoinAllianceResult result) {
    // The text ends up in Place::error, where empty means that there is nothing to tell. Results
    // without a case of their own share the general refusal.
    switch (result) {
        case JoinAllianceResult::Joined:
            return {};
        case JoinAllianceResult::WaitingApproval:
            return QZLang::Tran("guild-waiting", "You have asked to join. The guild will answer.");
        case JoinAllianceResult::AllianceFull:
            return QZLang::Tran("guild-full", "This guild is full.");
        default:
            return QZLang::Tran("guild-not-joined", "This guild does not let you in.");
    }
}

std::string TextForSlow() {
    return QZLang::Tran("guild-slow",
                        "The guild has not answered yet. You will see it as soon as it does.");
}

}  // namespace

void PlayerGuild::Inject(Container& scope) {
    scope.Get(guildService_, ui_, tasklets_, device_);
    // The signal is looked up with Find, so a scope without it is accepted. It ends the time in
    // which Tell leaves its messages for the menu.
    if (auto* menus = scope.Find<LoadMainMenuSignal>()) {
        menus_ = Connection(*menus, Bind<&PlayerGuild::OnMenuOpens>(this));
    }
}

bool PlayerGuild::FeatureEnabled() const {
    const auto& features = Profile().Config().featuresConfig;
    return features && features->guilds;
}

bool PlayerGuild::HasService() const {
    const RpcServices* services = guildService_->Parent.Get();
    // A mocked service counts only in offline mode: with Mocked set and OfflineMode off the answer
    // is false, while a service that is not mocked counts in both modes.
    return services && (!services->Config.Mocked || device_->OfflineMode.Get());
}

const std::string& PlayerGuild::GuildUid() const {
    // Static, because the method returns a reference that has to outlive the call.
    static const std::string none;
    return guild_ ? guild_->Id() : none;
}

GuildMemberPtr PlayerGuild::FindMemberByVarnel(std::string_view varnel) const {
    return guild_ ? guild_->FindMemberByVarnel(varnel) : nullptr;
}

// Makes a new member from the profile as it is at this moment. Later changes of name or avatar
// reach him through TellNameAndFace.
GuildMemberPtr PlayerGuild::CreateMembership() const {
    AllianceMemberTO record;
    AllianceMemberDataTO& player = record.data.Make();
    player.varnel = Profile().Varnel();
    player.name = Profile().Name();
    auto member = std::make_shared<GuildMember>(std::move(record));
    member->CustomData().avatarId = Profile().AvatarId();
    return member;
}

void PlayerGuild::Enter(GuildPtr guild, GuildMemberPtr member) {
    // The member is compared by pointer, so the same membership, or none after none, dispatches
    // nothing.
    if (member == membership_) return;
    guild_ = std::move(guild);
    membership_ = std::move(member);
    if (membership_) membership_->CustomData().isOnline = true;
    // GuildUid() already speaks of the new guild here, so it is the request to this guild that is
    // struck off. Requests to other guilds stay noted.
    asked_.erase(GuildUid());
    GuildChanged.Dispatch(guild_.get());
}

// The player's guild, as the service has told. He has seen what was said there before, and that he
// has come, which is told a moment later.
void PlayerGuild::Change(const GuildPtr& guild, const GuildMemberPtr& member) {
    // Ids are compared and not pointers, as the service may bring a new object for the same guild.
    // In that case the guild and membership already held are kept.
    const bool isSame = guild ? guild->Id() == GuildUid() : !guild_;
    if (!isSame) {
        // The marks are set before Enter, because its GuildChanged makes listeners follow the new
        // guild's chat at once.
        Profile().Roosters.ClearLastSeenChat();
        if (guild) Profile().Roosters.SetLastSeenChat(ServerTime::Now() + std::chrono::seconds(1));
        Enter(guild, member);
    } else if (guild_ && !FindMemberByVarnel(membership_->Varnel())) {
        guild_->AddMember(membership_);  // the player could not leave
    }
}

bool PlayerGuild::Remember() {
    // Read before anything is written, as it must describe the earlier save. With "a" saved and
    // "b" now, "b" is written and the result is true; a second call finds them equal and returns
    // false. Without a record the id is written too, but the result is false.
    const bool isKnown = RecordOf(Profile()).guild.Get() != nullptr;
    if (isKnown && Read().guildUid == GuildUid()) return false;
    Data().guildUid = GuildUid();
    return isKnown;
}

void PlayerGuild::SetGuild(AllianceTO record) {
    auto guild = std::make_shared<Guild>(std::move(record));
    auto member = CreateMembership();
    // The same member object goes into the guild's list and into membership_, and before Enter, so
    // that listeners find him there. As he is newly made, Enter does not return early, and
    // GuildChanged goes out at each login.
    guild->AddMember(member);
    Enter(std::move(guild), std::move(member));
}

// Answers are told in the menu, as they may come late, in the middle of a match.
void PlayerGuild::Tell(const std::string& text) {
    const MetaUi::Message message{.Title = QZLang::Tran("guild-title", "Guilds"),
                                  .Body = text,
                                  .Button = QZLang::Tran("button-continue", "Continue")};
    isInMatch_ ? ui_->TellInMenu(message) : ui_->Tell(message);
}

// --- Waiting for the service

// A wait for an answer of the service, behind the cover at first.
struct PlayerGuild::Wait {
    // Only the handle is kept: letting go of it, here or with the whole Wait, gives up this hold
    // on the cover.
    std::shared_ptr<void> Cover;
};

// The caller gets the only lasting strong pointer. Both wait_ and EndCover hold weak ones, so
// IsWaiting() turns false as soon as FollowService drops its own.
PlayerGuild::WaitPtr PlayerGuild::BeginWaiting() {
    const auto wait = std::make_shared<Wait>(Wait{ui_->Cover()});
    wait_ = wait;
    tasklets_->StartTasklet(EndCover(wait));
    return wait;
}

Routine PlayerGuild::EndCover(std::weak_ptr<Wait> wait) {
    constexpr double kLongestCover = 4;
    co_await RealSeconds{kLongestCover};
    // A wait that ended within the 4 seconds is gone, and nothing is told. Otherwise only the
    // cover goes: the Wait itself lives on, so another request is still turned away.
    const WaitPtr late = wait.lock();
    if (!late) co_return;
    late->Cover = nullptr;
    Tell(TextForSlow());
}

// Shared by the command's callback, which fills it, and FollowService, which reads it. Having no
// guild is a proper answer too: Set(nullptr, nullptr) counts as succeeded and leaves the member
// null.
struct PlayerGuild::Place : GuildCall {
    GuildPtr guild;
    GuildMemberPtr member;

    void Set(GuildPtr now, GuildMemberPtr as) {
        succeeded = true;
        guild = std::move(now);
        member = guild ? std::move(as) : nullptr;
    }
};

// The service may name the member without his guild. If his AllianceId is that of the guild known
// when the question was put, that guild is filled in. The question gets a GuildCall of its own, so
// place->error keeps what the first command was told.
PlayerGuild::CommandPtr PlayerGuild::AskForPlace(const PlacePtr& place) const {
    const auto command = std::make_shared<GetAllianceMembershipCommand>(
        [place, known = guild_](GuildPtr guild, const GuildMemberPtr& member) {
            const bool isSame = known && member && member->AllianceId() == known->Id();
            if (!guild && isSame) guild = known;
            place->Set(guild, member);
        });
    const auto call = std::make_shared<GuildCall>();  // what it refuses is no news for the player
    GuildCall::Send(*guildService_, command, call);
    return command;
}

void PlayerGuild::Move(CommandPtr command, PlacePtr place, Told told) {
    // An earlier routine, such as one from CheckMembership, must not go on beside the new one, or
    // its older answer could overwrite the newer.
    tasklets_->StopTasklet(following_);
    following_ = tasklets_->StartTasklet(
        FollowService(std::move(command), std::move(place), BeginWaiting(), std::move(told)));
}

// A request that the service does not grant may have been done all the same: its answer was lost,
// or another device was faster. So it is asked where the player is, until it says so.
Routine PlayerGuild::FollowService(CommandPtr command, PlacePtr place, WaitPtr wait, Told told) {
    constexpr double kLongestPause = 60;
    co_await command;
    // The pauses grow as 2, 4, 8, 16, 32 and then 60 seconds. The place is asked for before each
    // pause, so a quick answer costs no delay.
    for (double pause = 2; !place->succeeded; pause = std::min(2 * pause, kLongestPause)) {
        command = AskForPlace(place);
        co_await command;
        if (place->succeeded) break;
        // After the first question without an answer the wait ends and the error is told, once;
        // the asking goes on silently. Without a wait, as from CheckMembership, the callback is
        // kept for the end.
        if (std::exchange(wait, nullptr) && told) std::exchange(told, nullptr)(place->error);
        co_await RealSeconds{pause};
    }
    const GuildPtr before = guild_;
    Change(place->guild, place->member);
    // Dropped before the callback runs, so that the callback can start another request without
    // being turned away.
    wait = nullptr;
    // The guild decides, not the first reply. If the answer to a join was lost but he is in, the
    // guild has changed and the error is empty. If he still waits for approval, it has not, and he
    // reads that text.
    if (told) told(before == guild_ ? place->error : "");
}

// --- Coming and going

void PlayerGuild::CreateGuild(const std::string& name, Founded answered) {
    // A guild already held or an empty name is the caller's mistake and throws. A request still
    // under way is ordinary and goes to the callback.
    if (guild_) throw Error("Already in guild.");
    if (name.empty()) throw ArgumentError("Needs name");
    if (IsWaiting()) {
        if (answered) answered(TextForSlow());
        return;
    }
    AllianceTO record;
    record.data.Make().name = name;
    record.data->customData = Box<CustomAllianceDataTO>(AnyBox(new GameAllianceDataTO()));
    const auto guild = std::make_shared<Guild>(std::move(record));
    const GuildMemberPtr founder = CreateMembership();
    const auto place = std::make_shared<Place>();
    // The callback brings no data: on success, the objects made here become the player's guild and
    // membership.
    const auto command = std::make_shared<CreateAllianceCommand>(
        guild, founder, [place, guild, founder] { place->Set(guild, founder); });
    GuildCall::Send(*guildService_, command, place);
    Move(command, place, std::move(answered));
}

void PlayerGuild::JoinGuild(GuildPtr guild, std::function<void()> answered) {
    // Wraps the callback so that the error is shown first and the callback runs in each case, also
    // when the request is turned away below.
    const auto told = [this, answered = std::move(answered)](const std::string& error) {
        if (!error.empty()) Tell(error);
        if (answered) answered();
    };
    if (IsWaiting()) return told(TextForSlow());
    // If the guild lists him already, that entry is used instead of a second one. The guild must
    // not be null.
    GuildMemberPtr member = guild->FindMemberByVarnel(Profile().Varnel());
    if (!member) member = CreateMembership();
    const auto place = std::make_shared<Place>();
    // The answer may come when this component is gone, so it is held weakly; the place is held by
    // shared pointer. WaitingApproval notes the guild for HasAsked but does not fill the place.
    const auto command = std::make_shared<JoinAllianceRequestCommand>(
        guild, member, [place, guild, member, self = Weak(this)](JoinAllianceResult result) {
            place->error = TextFor(result);
            if (self && result == JoinAllianceResult::WaitingApproval) {
                self->asked_.insert(guild->Id());
            }
            if (result == JoinAllianceResult::Joined) place->Set(guild, member);
        });
    GuildCall::Send(*guildService_, command, place);
    Move(command, place, told);
}

void PlayerGuild::LeaveGuild() {
    if (!guild_) return;
    if (IsWaiting()) return Tell(TextForSlow());
    const auto place = std::make_shared<Place>();
    const auto command = std::make_shared<LeaveAllianceCommand>(
        guild_, membership_, [place] { place->Set(nullptr, nullptr); });
    GuildCall::Send(*guildService_, command, place);
    Move(command, place, [this](const std::string& error) {
        if (!error.empty()) Tell(error);
    });
}

void PlayerGuild::CheckMembership() {
    if (following_ && !following_->Finished()) return;  // the answer comes by itself
    const GuildPtr before = guild_;
    const auto place = std::make_shared<Place>();
    // Speaks only if he had a guild and now has none; a move to another guild is silent. Holding
    // the old guild keeps its name readable after Enter has let go of it.
    const auto told = [this, before](const std::string&) {
        if (guild_ || !before) return;
        const std::string name = OneLine(before->Data().name, TextLimits::GuildName);
        Tell(QZLang::Tran("guild-gone", {{"name", EscapeMarkup(name)}},
                          "You are no longer in [name]."));
    };
    // No Wait is passed, so the screen stays open and IsWaiting() false: the player can still
    // start a request, whose Move then stops this one.
    following_ = tasklets_->StartTasklet(FollowService(AskForPlace(place), place, nullptr, told));
}

void PlayerGuild::TellNameAndFace() {
    if (!membership_) return;
    // The local member changes first and tells his listeners, so the player's own screens need not
    // wait for the service. Nobody reads the outcome of the call.
    membership_->SetName(Profile().Name());
    membership_->CustomData().avatarId = Profile().AvatarId();
    membership_->BroadcastChanged();
    const auto command = std::make_shared<UpdatePlayerDataCommand>(membership_, nullptr);
    GuildCall::Send(*guildService_, command, std::make_shared<GuildCall>());
}

}  // namespace grindle
