#include "menus/arenas/screen_arenas.h"

#include <algorithm>
#include <any>

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/meta/arenas.h"
#include "config/root/settings.h"
#include "config/rules/ui_measures.h"
#include "config/transfer/profile_inventory.h"
#include "config/ui/menu.h"
#include "engine/frame/engine.h"
#include "foundation/text/qz_lang.h"
#include "gameui/boxes/gacha_box_dialog.h"
#include "gameui/boxes/open_box.h"
#include "gameui/root/root_ui.h"
#include "gameui/utils/reveal.h"
#include "menus/start/game_starting_utils.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/requirements.h"
#include "meta/economy/rewarding_group.h"
#include "meta/meta_ui.h"
#include "meta/news/news_feeds_manager.h"
#include "meta/profile/user_profile.h"
#include "meta/tournaments/player_tournaments.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

const ArenaTemplate& ArenaOf(const ButtonSymbol& button) {
    return *std::any_cast<const ArenaTemplate*>(button.UserData);
}

// A card is taken out at once, or the row would leave room for it until the frame is over.
void TakeOut(SceneObject& card) {
    card.SetParent(nullptr);
    card.Destroy();
}

}  // namespace

void ScreenArenas::OnCreate() {
    HideIfParented(arenaBtnPrototype);
}

void ScreenArenas::Inject(Container& scope) {
    ScreenBase::Inject(scope);
    scope.Get(ui_, user_, starter_, assets_, metaUi_, newsFeeds_);
}

void ScreenArenas::OnStart() {
    started_ = true;
    user_->Profile.Tournaments.ForfeitLeftMatches();
    if (!ShowHeroOfNews()) ShowHero();
    PrintListOfLevels();
    OpenWantedTournament();
}

// The hero whom the latest news want to be seen comes before all others.
bool ScreenArenas::ShowHeroOfNews() const {
    const auto* story =
        dynamic_cast<const NewsStoryHandle*>(newsFeeds_->FindStoryToShowInAlert(false));
    const auto cards =
        story ? story->MainMenuHeroCards() : std::vector<const CharacterCardTemplate*>();
    if (!heroRender || cards.empty()) return false;
    const int drawn = GetEngine().chance.Range(0, static_cast<int>(cards.size()));
    heroRender->Populate(*cards[static_cast<size_t>(drawn)]);
    return true;
}

void ScreenArenas::SetCustomScreenLaunchData(const ScreenLaunchData& data) {
    const auto* tournament = std::get_if<const TournamentTemplate*>(&data);
    if (!tournament) return;
    wantedTournament_ = *tournament;
    if (started_) OpenWantedTournament();
}

void ScreenArenas::OpenWantedTournament() {
    const auto* wanted = std::exchange(wantedTournament_, nullptr);
    if (!wanted) return;
    for (const auto& button : tournaments_) {
        const IPlayerTournament* tournament = button ? button->Tournament() : nullptr;
        if (tournament && tournament->Id() == wanted->id) return button->Click();
    }
}

// The arenas are listed anew when the player is back: other screens may have changed something.
void ScreenArenas::MovedToTop() {
    ScreenBase::MovedToTop();
    if (started_) PrintListOfLevels();
}

// Tournaments come and go while the player looks on; what he has open stays until he closes it.
void ScreenArenas::OnUpdate() {
    if (started_ && !ui_->Dialogs().HasDialog() && !KnowsAllTournaments()) PrintListOfLevels();
}

bool ScreenArenas::KnowsAllTournaments() const {
    return std::ranges::equal(
        user_->Profile.Tournaments.GetVisibleTournaments(), known_,
        [](const auto& visible, const auto& known) { return visible.get() == known.Get(); });
}

ButtonSymbol* ScreenArenas::ButtonForEnter() const {
    const ArenaTemplate* current = user_->Profile.Arenas.LastUnlockedArena();
    for (const MainArenaSelectButton* button : shown_) {
        if (button->Button && &ArenaOf(*button->Button) == current) return button->Button;
    }
    return nullptr;
}

// The hero on the screen is one whom the game wants to be seen now; else one that the player takes
// into matches.
void ScreenArenas::ShowHero() {
    if (!heroRender) return;
    const auto& wanted = OrDefault(gameConfig_->Data().Settings).mainMenuHeroCards();
    std::vector<const CharacterCardTemplate*> cards(wanted.begin(), wanted.end());
    std::erase(cards, nullptr);
    if (cards.empty()) cards = user_->Profile.CharacterCards.GetAllSelectedCards();
    if (cards.empty()) return;
    const int drawn = GetEngine().chance.Range(0, static_cast<int>(cards.size()));
    heroRender->Populate(*cards[static_cast<size_t>(drawn)]);
}

void ScreenArenas::PrintListOfLevels() {
    if (!arenaBtnPrototype || !arenaBtnArea) return;
    for (MainArenaSelectButton* button : shown_) TakeOut(button->Object());
    shown_.clear();
    for (const auto& button : std::exchange(tournaments_, {})) {
        if (button) TakeOut(button->Object());
    }
    PlayerProfile& profile = user_->Profile;
    const ArenaTemplate* current = profile.Arenas.LastUnlockedArena();
    const ArenaTemplate* next = profile.Arenas.GetNextArenaToUnlock();
    // Tournaments stand beside the arena that he plays, where he sees them, but after one that he
    // can open.
    const bool canOpenNext =
        next && Requirements::IsRequirementsMet(profile, next->showRequirement.Get()) &&
        Requirements::IsRequirementsMet(profile, next->requirement.Get());
    const ArenaTemplate* beforeTournaments = canOpenNext ? next : current;
    for (const ArenaTemplate* arena : gameConfig_->Cache().SortedArenas) {
        if (Requirements::IsRequirementsMet(profile, arena->showRequirement.Get())) {
            AddButton(*arena, static_cast<int>(shown_.size()));
        }
        if (arena == beforeTournaments) AddTournaments(static_cast<int>(shown_.size()));
    }
    if (!beforeTournaments) AddTournaments(0);
    ShowWhereHePlays();
}

// The row is moved to the player's arena, and a tournament that he is in.
void ScreenArenas::ShowWhereHePlays() {
    const ArenaTemplate* current = user_->Profile.Arenas.LastUnlockedArena();
    SceneObject* first = nullptr;
    for (const MainArenaSelectButton* button : shown_) {
        if (button->portrait && button->portrait->Arena == current) first = &button->Object();
    }
    if (!cards || !first) return;
    SceneObject* last = first;
    for (const auto& button : tournaments_) {
        if (button && button->Tournament() && button->Tournament()->CanPlay()) {
            last = &button->Object();
        }
    }
    cards->Show(*first, *last);
}

// Those in which he can play come first, and those in which there is nothing to do for him last.
void ScreenArenas::AddTournaments(int index) {
    known_.clear();
    std::vector<IPlayerTournament*> sorted;
    for (const auto& tournament : user_->Profile.Tournaments.GetVisibleTournaments()) {
        known_.emplace_back(tournament.get());
        sorted.push_back(tournament.get());
    }
    std::ranges::stable_partition(sorted, &IPlayerTournament::WaitsForHim);
    std::ranges::stable_partition(sorted, &IPlayerTournament::CanPlay);
    for (IPlayerTournament* tournament : sorted) {
        auto* button = assets_->LoadAndInstantiate<TournamentButton>(
            tournament->ArenaTournamentButtonPrototype(), arenaBtnArea);
        if (!button) continue;
        button->Populate(*tournament);
        RevealTableItem(button->Object(), index, 0.25f, 0.08f, 0.15f);
        tournaments_.emplace_back(button);
    }
}

void ScreenArenas::AddButton(const ArenaTemplate& arena, int index) {
    auto* button = assets_->InstantiateInjected(arenaBtnPrototype, arenaBtnArea);
    button->Object().SetActive(true);
    button->Populate(arena, &arena == user_->Profile.Arenas.LastUnlockedArena(), index);
    RevealTableItem(button->Object(), index, 0.25f, 0.08f, 0.15f);
    const auto wire = [&arena](ButtonSymbol* control, const Callback<ButtonSymbol&>& action) {
        if (!control) return;
        control->UserData = &arena;
        control->Clicked.Add(action);
    };
    wire(button->Button, Bind<&ScreenArenas::OnPlay>(this));
    wire(button->InfoChestButon, Bind<&ScreenArenas::OnChestInfo>(this));
    wire(button->OpenChestButon, Bind<&ScreenArenas::OnOpenChest>(this));
    wire(button->SkipChestButon, Bind<&ScreenArenas::OnSkipChest>(this));
    wire(button->UnlockButon, Bind<&ScreenArenas::OnUnlock>(this));
    shown_.push_back(button);
}

// --- What can be done

// A press opens a chest that is ready before it plays.
void ScreenArenas::OnPlay(ButtonSymbol& button) {
    const ArenaTemplate& arena = ArenaOf(button);
    PlayerArenas& arenas = user_->Profile.Arenas;
    if (!arenas.GetArenaProgress(arena)) return;
    if (arenas.CanOpenArenaChestNow(arena)) return OpenChest(arena);
    starter_->StartArenaLevel(&arena);
}

void ScreenArenas::OnOpenChest(ButtonSymbol& button) {
    OpenChest(ArenaOf(button));
}

void ScreenArenas::OpenChest(const ArenaTemplate& arena) {
    const PlayerArenaProgressTO* progress = user_->Profile.Arenas.GetArenaProgress(arena);
    const GachaBoxTemplate* chest = progress ? progress->chestTemplate() : nullptr;
    const auto rewards = user_->Profile.Arenas.OpenArenaChest(arena);
    if (!rewards || !chest) return;
    user_->Save();  // before anything of it is seen
    OpenBox(*ui_, *gameConfig_, *chest, rewards);
}

void ScreenArenas::OnChestInfo(ButtonSymbol& button) {
    const PlayerArenaProgressTO* progress = user_->Profile.Arenas.GetArenaProgress(ArenaOf(button));
    if (!progress || !progress->chestTemplate()) return;
    const auto& dialogs = MenuDialogsOf(gameConfig_->Data());
    auto* dialog = ui_->AddDialogPrototypeFromAsset<GachaBoxDialog>(dialogs.gachaBoxDialog());
    const bool isFilling = !user_->Profile.Arenas.GetTimeToChestFinishOpen(*progress);
    const std::string hint = isFilling ? QZLang::Tran("arena-fill-chest") : "";
    if (dialog) dialog->Show(*progress->chestTemplate(), hint);
}

void ScreenArenas::OnSkipChest(ButtonSymbol& button) {
    const ArenaTemplate& arena = ArenaOf(button);
    PlayerArenas& arenas = user_->Profile.Arenas;
    const PlayerArenaProgressTO* progress = arenas.GetArenaProgress(arena);
    const auto left = progress ? arenas.GetTimeToChestFinishOpen(*progress) : std::nullopt;
    if (!left || !progress->chestTemplate()) return;
    const auto& dialogs = MenuDialogsOf(gameConfig_->Data());
    auto* dialog = ui_->AddDialogPrototypeFromAsset<GachaBoxDialog>(dialogs.gachaBoxDialog());
    if (!dialog) return;
    const GachaBoxTemplate& chest = *progress->chestTemplate();
    dialog->ShowSkippable(
        chest, UnixMsToDateTime(user_->Profile.NowMs()) + *left,
        [user = user_, &arena] { return user->Profile.Arenas.PayToSkipArenaChest(arena); },
        [ui = ui_, config = gameConfig_, &chest](std::shared_ptr<RewardingGroup> rewards) {
            OpenBox(*ui, *config, chest, std::move(rewards));
        });
}

void ScreenArenas::OnUnlock(ButtonSymbol& button) {
    const ArenaTemplate& arena = ArenaOf(button);
    const auto rewards = user_->Profile.Arenas.UnlockArena(arena);
    if (!rewards) return;
    user_->Save();
    PrintListOfLevels();
    for (const MainArenaSelectButton* each : shown_) {
        if (each->portrait && each->portrait->Arena == &arena) each->JustUnlocked();
    }
    if (rewards->HasRewards()) metaUi_->ShowReward(rewards);
}

}  // namespace grindle
