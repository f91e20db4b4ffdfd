#include "match/runtime/world_sceno_runner.h"

#include <algorithm>

#include "app/features/game_features.h"
#include "app/signals/scene_signals.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/root/game_config.h"
#include "config/rules/cards.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/text/qz_lang.h"
#include "gameui/root/root_ui.h"
#include "gameui/texts/full_text_ui.h"
#include "match/hud/choose_class/in_game_choose_class_menu.h"
#include "match/hud/choose_team/choose_team_dialog.h"
#include "meta/match/player_active_match.h"
#include "meta/meta_ui.h"
#include "meta/profile/user_profile.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/io/world_io.h"
#include "simulation/io/world_prediction.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/replay/instant_replay_manager.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_view.h"

namespace grindle {

void WorldScenoRunner::Inject(Container& scope) {
    scope_ = &scope;
    scope.Get(world_, worldView_, hooks_, multiplayer_, profile_, ui_, worldUi_, mainMenu_);
    scope.Find(replays_);
    features_ = &scope.Get<GameFeatures>();
}

void WorldScenoRunner::OnInjected() {
    worldView_->Added.Add(Bind<&WorldScenoRunner::OnEntityViewAdded>(this));
    if (!world_->Setup.HasRecording()) BeginToPlay();
    AddHuds();
}

// The user joins in only where he plays: a match that is only watched has been decided.
void WorldScenoRunner::BeginToPlay() {
    world_->IO->FramesPauseChanged.Add(Bind<&WorldScenoRunner::OnFramesPauseChanged>(this));
    world_->Players->UserTeamChanged.Add(Bind<&WorldScenoRunner::OnUserTeamChanged>(this));
    world_->Players->UserTeamJoinFailed.Add(Bind<&WorldScenoRunner::OnUserJoinTeamFailed>(this));
    world_->Entities->Died.Add(Bind<&WorldScenoRunner::OnEntityDied>(this));
    Restart();
}

// Whatever refers to the match goes before it.
void WorldScenoRunner::OnDestroy() {
    StopLife();
    if (hooks_) hooks_->LastDiedReplaySetting = nullptr;
}

// An open menu has its own answer to the same keys.
void WorldScenoRunner::Want(const CharacterTO& hero) {
    const auto* menu = activeDialog_ ? activeDialog_->Get<InGameChooseClassMenu>() : nullptr;
    if (activeDialog_ && !(menu && menu->IsClosing())) return;
    const bool isOther = !IsPlaying(hero);
    wanted_ = isOther ? &hero : nullptr;
    world_->Players->UserWantsToChangeClass = isOther;
    if (!isOther && ExpectsAnother()) world_->IO->UserChooseHero(hero, world_->Setup.DevMode());
}

// --- The HUD

const UIOverlayConfig& WorldScenoRunner::Overlay() const {
    return OverlayUiOf(world_->Setup.Config);
}

void WorldScenoRunner::AddHuds() {
    const LevelRuleTemplate& rules = world_->Setup.Ruleset;
    if (rules.showDefaultHudPanels) {
        ui_->AddPrototypeToHudFromAsset(Overlay().levelHUD());
        if (!world_->Setup.HasRecording()) ui_->AddPrototypeToHudFromAsset(Overlay().emotesHUD());
    }
    for (const ScenoAsset* panel : rules.uiHudPanels()) ui_->AddPrototypeToHudFromAsset(panel);
}

void WorldScenoRunner::OnEntityViewAdded(EntityView& view) {
    Entity& entity = *view.GetEntity();
    if (entity.Parent() || !entity.CharacterTemplate || &entity.Owner != world_->Players->User()) {
        return;
    }
    hooks_->SetUserEntityView(&view);
    // Views are also made anew after the match, for who comes back to its end.
    if (entity.IsAlive() && !world_->HasEnded()) AddHeroHuds(entity);
}

// These parts of the HUD go with the hero.
void WorldScenoRunner::AddHeroHuds(Entity& hero) {
    const auto& worldspace = WorldspaceUiOf(world_->Setup.Config);
    worldUi_->AddPrototypeFromAsset(worldspace.playerWorldspaceUICommon());
    worldUi_->AddPrototypeFromAsset(hero.CharacterTemplate->playerWorldspaceUI());
    ui_->AddPrototypeToHudFromAsset(Overlay().screenEffectsHUD());
    if (world_->Setup.HasRecording()) return;  // the user only watches himself there
    ui_->AddPrototypeToHudFromAsset(Overlay().abilitiesHUD());
    ui_->AddPrototypeToHudFromAsset(Overlay().buttonsControlUI());
}

void WorldScenoRunner::ShowRespawn() {
    const WorldPlayer* user = world_->Players->User();
    if (countdown_ || !user || user->HasActiveEntity() || user->HeroSecondsToRespawn <= 1) return;
    const auto& general = InGameUiOf(world_->Setup.Config);
    countdown_ = ui_->AddPrototypeToHudFromAsset(general.spawningInHud());
}

// --- The user's life

void WorldScenoRunner::Restart() {
    StopLife();
    life_ = StartRoutine(UserLifeCycle());
}

void WorldScenoRunner::StopLife() {
    if (const TaskletPtr life = std::exchange(life_, nullptr)) life->Stop();
    if (activeDialog_) activeDialog_->Destroy();
    activeDialog_ = nullptr;
}

// Who comes back over a new line may have lost his place without losing his team.
Routine WorldScenoRunner::UserLifeCycle() {
    for (bool plays = true; plays;) {
        co_await NextFrame{};
        co_await UserJoinTeam();
        plays = HasTeam();
        co_await UserHeroLife();
    }
}

bool WorldScenoRunner::HasTeam() const {
    return world_->Players->UserTeam() != 0 && world_->Players->IsUserIn();
}

// The team to join. -1: wherever there is room. 0: the user is asked. None for a developer who only
// wants to look on.
std::optional<int> WorldScenoRunner::TeamToJoin() const {
    const int wish = features_->Instance.Game_TeamAutoJoin;
    const int asked = world_->Setup.Level.autoJoinTeamsMask;
    const int teams = world_->Setup.Ruleset.numTeams;
    if (wish >= 1 && wish <= teams) return wish;
    if (wish == -1) return std::nullopt;
    if (wish == -2) return -1;
    if (asked != 0) return asked >= 1 && asked <= teams ? asked : -1;
    return teams > 1 ? 0 : teams == 1 ? 1 : -1;
}

Routine WorldScenoRunner::AskForTeam() {
    auto* dialog = ui_->AddPrototypeToHudFromAsset<ChooseTeamDialog>(Overlay().chooseTeamDialog());
    chosenTeam_ = dialog ? 0 : -1;
    if (!dialog) co_return;
    activeDialog_ = &dialog->Object();
    dialog->TeamSelected.Add(Bind<&WorldScenoRunner::OnTeamSelected>(this));
    while (chosenTeam_ == 0) co_await NextFrame{};
}

Routine WorldScenoRunner::UserJoinTeam() {
    while (!world_->IO->CaughtUpToLive()) co_await NextFrame{};
    if (HasTeam()) co_return;
    std::optional<int> team = TeamToJoin();
    if (!team) co_return;
    if (team == 0) {
        co_await AskForTeam();
        team = chosenTeam_;
    }
    co_await AskForPlace(*team);
}

// Places are kept for 20 s while others are away, or the user himself on the line that he had
// before. Then one is free, or the match is full, or nobody listens to him.
Routine WorldScenoRunner::AskForPlace(int team) {
    constexpr FixedNumber kEvery = FixedNumber::FromInt(3);  // a wish may be lost with a connection
    constexpr FixedNumber kLongest = FixedNumber::FromInt(21);
    const FixedNumber start = world_->Time();
    while (!HasTeam()) {
        const bool isLast = world_->Time() - start >= kLongest;
        joinFailed_ = false;
        world_->IO->UserJoinTeam(*profile_, team, isLast || !HasPlayedHere());
        for (const FixedNumber end = world_->Time() + kEvery; !HasTeam() && world_->Time() < end;) {
            co_await NextFrame{};
            if (!std::exchange(joinFailed_, false)) continue;
            if (isLast) co_return GiveUp();
            scope_->Get<FullTextUI>().ShowSmall(QZLang::Tran("hud-waiting-for-place"),
                                                kEvery.FloatValue());
        }
        if (isLast && !HasTeam()) co_return GiveUp();
    }
}

// Whether the user has played in this match, also before his program was started anew.
bool WorldScenoRunner::HasPlayedHere() const {
    const UserProfile* user = scope_->Find<UserProfile>();
    const IInputSyncWriter* writer = multiplayer_->FrameSync();
    return user && writer && user->Profile.ActiveMatch.IsIn(writer->UniqueRoomId());
}

// A user without a place looks for another match, and this one is not offered to him again.
void WorldScenoRunner::GiveUp() {
    multiplayer_->RefuseRoom(multiplayer_->FrameSync()->UniqueRoomId());
    if (HasPlayedHere()) scope_->Get<UserProfile>().Profile.ActiveMatch.KeepMatch("");
    if (auto* ui = scope_->Find<MetaUi>()) {
        ui->WhenMenuOpens([ui](MetaUi::Done done) {
            ui->Tell({QZLang::Tran("hud-join-refused"), QZLang::Tran("match-without-place"),
                      QZLang::Tran("button-continue", "Continue")},
                     std::move(done));
        });
    }
    mainMenu_->Dispatch();
}

void WorldScenoRunner::OnUserTeamChanged(int newTeam, int) {
    if (newTeam == 0 && !world_->HasEnded()) Restart();
}

void WorldScenoRunner::OnFramesPauseChanged(bool paused) {
    if (paused && replays_) replays_->StopCurrentReplay();
    if (paused) return StopLife();
    if (!world_->HasEnded()) Restart();
}

Routine WorldScenoRunner::UserHeroLife() {
    WorldPlayers& players = *world_->Players;
    while (HasTeam()) {
        const WorldPlayer& user = *players.User();
        const bool isNew = user.HeroWaitingToChoose && !user.DiedHeroTO;
        // Whom he has named waits in the match for the moment when he may come.
        const bool mayAsk = wanted_ || players.UserCanChangeClassNow();
        if (isNew || (players.UserWantsToChangeClass && mayAsk)) {
            players.UserWantsToChangeClass = false;
            co_await ChooseClass();
        } else if (TakeDeath()) {
            if (const TaskletPtr replay = TryStartDeathInstantReplay()) co_await replay;
        }
        ShowRespawn();
        TellWhoComes();
        co_await NextFrame{};
    }
}

// The user is told who comes next and what that takes: a living hero makes room only at home, and
// not for a while after the last change. The words go when they are no longer true.
void WorldScenoRunner::TellWhoComes() {
    const WorldPlayer& user = *world_->Players->User();
    const CharacterTO* next = user.HasActiveEntity() ? user.HeroWaitingToSpawn : nullptr;
    const std::string_view when = next ? WhenHeComes() : "";
    const bool isTold = std::exchange(toldHero_, next) == next;
    if (std::exchange(toldWhen_, when) == when && isTold) return;
    if (PooledScenoObject* last = told_.Target()) PooledScenoObject::Release(&last->Object());
    const auto* text = next ? Tell(QZLang::Tran(when, {{"name", GetEntity(next)->name}})) : nullptr;
    told_ = text ? text->Object().Get<PooledScenoObject>() : nullptr;
}

FullTextOverlay* WorldScenoRunner::Tell(const std::string& words) const {
    constexpr float kShown = 3;
    return scope_->Get<FullTextUI>().ShowSmall(words, kShown);
}

// False where a hero has none but the circle in which he came back, until he leaves that.
bool WorldScenoRunner::HasHome() const {
    return !world_->Layout->TeamAreas.empty();
}

std::string_view WorldScenoRunner::WhenHeComes() const {
    if (world_->Players->User()->CanChangeClassNow()) {
        return HasHome() ? "hud-hero-comes" : "hud-hero-comes-here";
    }
    return HasHome() ? "hud-hero-comes-home" : "hud-hero-comes-next";
}

// A death is noted at once: when and by whom is only known in that moment.
void WorldScenoRunner::OnEntityDied(Entity& entity) {
    if (&entity != world_->Players->UserEntity()) return;
    hasDied_ = !entity.WasRemovedBeforeDeath && world_->IO->CaughtUpToLive();
    hooks_->LastDiedReplaySetting = nullptr;
    if (!hasDied_) return;
    Entity* killer = entity.Abilities->TryGetRecentAttacker(FixedNumber::Half);
    hooks_->LastDiedReplaySetting = std::make_shared<const InstantReplaySettings>(
        InstantReplaySettings{entity, killer ? &killer->GetRootParent() : nullptr, world_->Time()});
}

// A death is taken up once the time to the next life runs; not when the hero is back already.
bool WorldScenoRunner::TakeDeath() {
    const WorldPlayer& user = *world_->Players->User();
    if (user.HasActiveEntity()) hasDied_ = false;
    return user.HasLostHero && std::exchange(hasDied_, false);
}

// A replay starts by itself only when there is time for it.
TaskletPtr WorldScenoRunner::TryStartDeathInstantReplay() const {
    if (!replays_ || world_->HasEnded()) return nullptr;
    const InstantReplayTemplate& replay = replays_->ReplayTemplate();
    const float left = world_->Players->User()->HeroSecondsToRespawn.FloatValue();
    const bool isWorthIt = left > replay.minRespawnSecsLeftForReplay;
    return isWorthIt && replay.autoStartDelaySeconds > 0
               ? replays_->ReplayForEntity(*hooks_->LastDiedReplaySetting)
               : nullptr;
}

// --- Choosing a hero

bool WorldScenoRunner::IsPlaying(const CharacterTO& hero) const {
    const WorldPlayer* user = world_->Players->User();
    return user && user->Plays(hero.card->template_());
}

// Another hero waits for the moment when he may come, or his message is still on its way. Choosing
// the present one calls him off.
bool WorldScenoRunner::ExpectsAnother() const {
    return world_->Players->User()->HeroWaitingToSpawn ||
           world_->Players->UserChooseEntityResult == YesNoAuto::Auto;
}

std::vector<const CharacterCardTemplate*> WorldScenoRunner::Choices() const {
    return world_->Players->FindAllCardChoices(world_->Setup.DevMode(), false, 0);
}

// The hero to go on with; null when the user has to be asked.
const CharacterTO* WorldScenoRunner::HeroWithoutAsking() {
    if (wanted_) return std::exchange(wanted_, nullptr);
    const auto choices = Choices();
    const bool hasOne = choices.size() == 1 && !world_->Setup.Level.alwaysShowHeroSelectScreen;
    return hasOne ? world_->Players->User()->FindCharacter(*choices[0], true) : nullptr;
}

Routine WorldScenoRunner::ChooseClass() {
    if (const CharacterTO* hero = HeroWithoutAsking()) {
        co_await AutoChooseHero(hero);
        const bool isHis = world_->Players->UserChooseEntityResult == YesNoAuto::Yes;
        if (isHis || !world_->Players->User()->CanChangeClassNow()) co_return;
    }
    if (auto* menu =
            ui_->AddPrototypeToHudFromAsset<InGameChooseClassMenu>(Overlay().chooseClassMenu())) {
        co_await AskForHero(menu);
    } else {
        co_await AutoChooseHero(profile_->characters[0].Get());
    }
}

Routine WorldScenoRunner::AskForHero(InGameChooseClassMenu* shown) {
    hasDied_ = false;  // the user has seen enough of his death
    const Weak<InGameChooseClassMenu> menu = shown;
    WorldPlayers& players = *world_->Players;
    activeDialog_ = &menu->Object();
    struct Choice {
        const CharacterTO* hero = nullptr;
        InGameChooseClassMenu::Response respond;
    };
    const auto choice = std::make_shared<Choice>();
    menu->StartChooseSequence([choice](const CharacterTO& hero, auto respond) {
        *choice = {&hero, std::move(respond)};
    });
    bool asked = false;
    while (menu) {
        // The menu is closed by the button that opened it, too. What he wants while it goes is new.
        const bool isClosed =
            !menu->IsClosing() && std::exchange(players.UserWantsToChangeClass, false);
        const bool mayStay =
            HasTeam() && (menu->IsClosing() || players.User()->CanChangeClassNow());
        if (isClosed || !mayStay) menu->Object().Destroy();
        if (!isClosed && !mayStay && HasTeam()) {  // his hero was pushed away from home
            Tell(QZLang::Tran(HasHome() ? "hud-change-home" : "hud-change-next"));
        }
        if (choice->hero && !std::exchange(asked, true)) {
            const bool isHis = IsPlaying(*choice->hero) && !ExpectsAnother();
            players.UserChooseEntityResult = isHis ? YesNoAuto::Yes : YesNoAuto::Auto;
            if (!isHis) world_->IO->UserChooseHero(*choice->hero, world_->Setup.DevMode());
        } else if (asked && players.UserChooseEntityResult != YesNoAuto::Auto) {
            asked = false;
            const Choice answered = std::exchange(*choice, {});
            answered.respond(players.UserChooseEntityResult == YesNoAuto::Yes);
        }
        co_await NextFrame{};
    }
}

// A refused hero is asked for again after a while, when he is the only one to choose.
Routine WorldScenoRunner::AutoChooseHero(const CharacterTO* hero) {
    constexpr float kWait = 2;
    WorldPlayers& players = *world_->Players;
    while (hero) {
        players.UserChooseEntityResult = YesNoAuto::Auto;
        world_->IO->UserChooseHero(*hero, world_->Setup.DevMode());
        while (players.UserChooseEntityResult == YesNoAuto::Auto) co_await NextFrame{};
        if (players.UserChooseEntityResult == YesNoAuto::Yes || Choices().size() > 1) break;
        co_await Seconds{kWait};
        co_await NextFrame{};
    }
}

// --- What the controls want

// Wishes are sent after all updates of the picture, so that the newest go out.
void WorldScenoRunner::OnLateUpdate() {
    if (world_->HasEnded()) {
        if (replays_) replays_->StopCurrentReplay();
        return StopLife();
    }
    if (!MaySend()) return;
    const float interval = world_->SecondsPerFrame().FloatValue();
    Entity* hero = world_->Players->UserEntity();
    if (hero && hero->IsAlive() && hero->ControlInput) {
        timeSinceControl_ += GetEngine().time.delta;
        if (timeSinceControl_ >= interval) {
            timeSinceControl_ = std::min(timeSinceControl_ - interval, interval / 2);
            if (TrySendMovementUpdates(*hero)) return;
        }
    }
    SendActivity();
}

// Nothing is sent while the relay lags: what the user sees is too old to act on.
bool WorldScenoRunner::MaySend() const {
    constexpr float kMostLag = 0.5f;
    const IInputSyncWriter* writer = multiplayer_->FrameSync();
    return writer && writer->Connected() && world_->Players->IsUserIn() &&
           world_->Prediction->PredictedDeltaTime.FloatValue() < kMostLag;
}

// Movement is sent once at most for each frame of the match.
bool WorldScenoRunner::TrySendMovementUpdates(Entity& hero) {
    const int frame = std::max(world_->Frame(), world_->Prediction->PredictedFrame());
    if (std::exchange(lastControlFrame_, frame) == frame) return false;
    EntityCharacterInput& input = *hero.ControlInput;
    const auto target = input.PopQueuedTargetPosToSend();
    const FVector aim = input.UserInputAim();
    if (!target && !aim.HasMagnitude()) return false;
    world_->IO->UserHeroControl(hero.Positioning->ViewPredictedPosition, target.value_or(FVector()),
                                input.ActiveAimingWeaponWithUltimateSwap(), aim);
    return true;
}

// Signs of life are sent so that nobody is taken for absent who only waits for his hero.
void WorldScenoRunner::SendActivity() {
    constexpr FixedNumber kEvery = FixedNumber::FromTwoDecimal(500);
    if (!GetEngine().input.ButtonHeld(0) && GetEngine().input.Touches().empty()) return;
    const FixedNumber last = std::max(lastActivity_, world_->Players->User()->LastPlayerInputTime);
    if (last >= world_->Time() - kEvery) return;
    lastActivity_ = world_->Time();
    world_->IO->UserActivity();
}

}  // namespace grindle
