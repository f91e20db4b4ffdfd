#include "meta/guild/player_guild.h"

#include <utility>

#include "app/settings/device_settings.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "engine/container/container.h"
#include "foundation/routines/tasklets.h"
#include "foundation/text/qz_lang.h"
#include "meta/guild/guild_call.h"
#include "meta/match/player_active_match.h"
#include "meta/meta_ui.h"
#include "meta/profile/player_profile.h"
#include "meta/profile/player_roosters.h"
#include "social/guilds/guild_commands.h"

namespace grindle {
namespace {

// Empty for who is in now.
std::string TextFor(JoinAllianceResult result) {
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
}

bool PlayerGuild::FeatureEnabled() const {
    const auto& features = Profile().Config().featuresConfig;
    return features && features->guilds;
}

bool PlayerGuild::HasService() const {
    const RpcServices* services = guildService_->Parent.Get();
    return services && (!services->Config.Mocked || device_->OfflineMode.Get());
}

const std::string& PlayerGuild::GuildUid() const {
    static const std::string none;
    return guild_ ? guild_->Id() : none;
}

GuildMemberPtr PlayerGuild::FindMemberByVarnel(std::string_view varnel) const {
    return guild_ ? guild_->FindMemberByVarnel(varnel) : nullptr;
}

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
    if (member == membership_) return;
    guild_ = std::move(guild);
    membership_ = std::move(member);
    if (membership_) membership_->CustomData().isOnline = true;
    GuildChanged.Dispatch(guild_.get());
}

// What he has seen of the last one's chat says nothing about this one.
void PlayerGuild::Change(GuildPtr guild, GuildMemberPtr member) {
    Profile().Roosters.ClearLastSeenChat();
    Enter(std::move(guild), std::move(member));
}

void PlayerGuild::SetGuild(AllianceTO record) {
    auto guild = std::make_shared<Guild>(std::move(record));
    auto member = CreateMembership();
    guild->AddMember(member);
    Enter(std::move(guild), std::move(member));
}

void PlayerGuild::Tell(const std::string& text) const {
    ui_->Tell({.Title = QZLang::Tran("guild-title", "Guilds"),
               .Body = text,
               .Button = QZLang::Tran("button-continue", "Continue")});
}

// --- Waiting for the service

// Whoever holds it waits for an answer, behind the cover at first.
struct PlayerGuild::Wait {
    std::shared_ptr<void> Cover;
};

PlayerGuild::WaitPtr PlayerGuild::BeginWaiting() {
    const auto wait = std::make_shared<Wait>(Wait{ui_->Cover()});
    wait_ = wait;
    tasklets_->StartTasklet(EndCover(wait));
    return wait;
}

Routine PlayerGuild::EndCover(std::weak_ptr<Wait> wait) const {
    constexpr double kLongestCover = 5;
    co_await RealSeconds{kLongestCover};
    const WaitPtr late = wait.lock();
    if (!late) co_return;
    late->Cover = nullptr;
    Tell(TextForSlow());
}

// --- Founding

void PlayerGuild::CreateGuild(const std::string& name, Founded answered) {
    if (guild_) throw Error("Already in guild.");
    if (name.empty()) throw ArgumentError("Needs name");
    if (!IsWaiting()) {
        tasklets_->StartTasklet(Found(name, std::move(answered)));
    } else if (answered) {
        answered(TextForSlow());
    }
}

Routine PlayerGuild::Found(std::string name, Founded answered) {
    WaitPtr wait = BeginWaiting();
    AllianceTO record;
    record.data.Make().name = name;
    record.data->customData = Box<CustomAllianceDataTO>(AnyBox(new GameAllianceDataTO()));
    const auto guild = std::make_shared<Guild>(std::move(record));
    const GuildMemberPtr founder = CreateMembership();
    const auto outcome = std::make_shared<GuildCall>();
    const auto command = std::make_shared<CreateAllianceCommand>(
        guild, founder, [outcome] { outcome->succeeded = true; });
    GuildCall::Send(*guildService_, command, outcome);
    co_await command;
    if (outcome->succeeded) Change(guild, founder);
    wait.reset();
    if (answered) answered(outcome->succeeded ? "" : outcome->error);
}

// --- Joining and leaving

void PlayerGuild::JoinGuild(GuildPtr guild, std::function<void()> answered) {
    if (!IsWaiting()) {
        tasklets_->StartTasklet(Join(std::move(guild), std::move(answered)));
        return;
    }
    Tell(TextForSlow());
    if (answered) answered();
}

Routine PlayerGuild::Join(GuildPtr guild, std::function<void()> answered) {
    WaitPtr wait = BeginWaiting();
    GuildMemberPtr member = guild->FindMemberByVarnel(Profile().Varnel());
    if (!member) member = CreateMembership();
    const auto outcome = std::make_shared<GuildCall>();
    const auto command = std::make_shared<JoinAllianceRequestCommand>(
        guild, member, [outcome](JoinAllianceResult result) {
            outcome->succeeded = result == JoinAllianceResult::Joined;
            outcome->error = TextFor(result);
        });
    GuildCall::Send(*guildService_, command, outcome);
    co_await command;
    if (outcome->succeeded) Change(guild, member);
    wait.reset();
    if (!outcome->succeeded) Tell(outcome->error);
    if (answered) answered();
}

void PlayerGuild::LeaveGuild() {
    if (!guild_) return;
    if (IsWaiting()) return Tell(TextForSlow());
    tasklets_->StartTasklet(Leave());
}

// He is gone from the list at once; who could not leave is in it again.
Routine PlayerGuild::Leave() {
    WaitPtr wait = BeginWaiting();
    const GuildPtr guild = guild_;
    const GuildMemberPtr member = membership_;
    const auto outcome = std::make_shared<GuildCall>();
    const auto command = std::make_shared<LeaveAllianceCommand>(
        guild, member, [outcome] { outcome->succeeded = true; });
    GuildCall::Send(*guildService_, command, outcome);
    co_await command;
    if (outcome->succeeded) {
        Change(nullptr, nullptr);
    } else if (!guild->FindMemberByVarnel(member->Varnel())) {
        guild->AddMember(member);
    }
    wait.reset();
    if (!outcome->succeeded) Tell(outcome->error);
}

void PlayerGuild::CheckMembership() {
    if (guild_ && !IsWaiting()) tasklets_->StartTasklet(AskForGuild());
}

Routine PlayerGuild::AskForGuild() {
    const GuildPtr guild = guild_;
    const auto outcome = std::make_shared<GuildCall>();
    const auto command = std::make_shared<GetAllianceMembershipCommand>(
        [outcome, guild](const GuildPtr& now, const GuildMemberPtr& member) {
            outcome->succeeded = !member || (now ? now->Id() : member->AllianceId()) != guild->Id();
        });
    GuildCall::Send(*guildService_, command, outcome);
    co_await command;
    if (guild != guild_ || !outcome->succeeded) co_return;
    Change(nullptr, nullptr);
    const std::string text =
        QZLang::Tran("guild-gone", {{"name", guild->Data().name}}, "You are no longer in [name].");
    if (!Profile().ActiveMatch.MatchJoinInfo()) {
        Tell(text);
        co_return;
    }
    // He may be in the middle of a match.
    ui_->WhenMenuOpens([self = Weak<PlayerGuild>(this), text](const MetaUi::Done& done) {
        if (self) self->Tell(text);
        done();
    });
}

void PlayerGuild::TellNameAndFace() {
    if (!membership_) return;
    membership_->SetName(Profile().Name());
    membership_->CustomData().avatarId = Profile().AvatarId();
    membership_->BroadcastChanged();
    const auto command = std::make_shared<UpdatePlayerDataCommand>(membership_, nullptr);
    GuildCall::Send(*guildService_, command, std::make_shared<GuildCall>());
}

}  // namespace grindle
