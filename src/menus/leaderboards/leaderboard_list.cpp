/*
 * Fetches the scores of one leaderboard and feeds them as rows to a pooled table, with a status in
 * place of rows while it waits, fails or finds none. Load clears the old state and starts
 * LoadRows, which ends in Show or in a message. The table then asks for rows by index, filled from
 * best_ on demand, and hands them back for reuse.
 */
#include "menus/leaderboards/leaderboard_list.h"

#include <algorithm>

#include "app/assets/game_asset_loader.h"
#include "config/rules/leaderboards.h"
#include "foundation/text/qz_lang.h"
#include "gameui/utils/reveal.h"

namespace grindle {

void LeaderboardList::Inject(Container& scope) {
    api_ = &scope.Get<LeaderboardApi>();
    scope.Get(assets_);
}

void LeaderboardList::OnStart() {
    status->Retried.Add(Bind<&LeaderboardList::OnRetried>(this));
}

// A player who has left before anything came asks again when he is back.
void LeaderboardList::OnEnable() {
    // Without a row prototype no list has been asked for yet, so there is nothing to repeat.
    if (contents_.RowPrototype && !hasAnswer_ && !IsLoading()) Load(Contents(contents_));
}

void LeaderboardList::OnRetried() {
    Load(Contents(contents_));
}

void LeaderboardList::Load(Contents contents) {
    // The old routine stops first, or its late answer could fill the new list. RemoveAll comes
    // before the spares are destroyed, so that rows it releases into spareRows_ go with them.
    if (loading_) loading_->Stop();
    table->RemoveAll();
    // Rows of another kind are of no use any more.
    for (MainLeaderboardItem* row : std::exchange(spareRows_, {})) row->Object().Destroy();
    contents_ = std::move(contents);
    best_.clear();
    hasAnswer_ = false;
    loading_ = StartRoutine(LoadRows());
}

bool LeaderboardList::IsOlderThan(double seconds) const {
    // A failed answer sets loadedAt_ too, but an unavailable service leaves it as it was.
    return !IsLoading() && GetEngine().time.real > loadedAt_ + seconds;
}

Routine LeaderboardList::LoadRows() {
    if (!api_->IsAvailable()) {
        hasAnswer_ = true;
        status->ShowProblem(QZLang::Tran("leaderboard-offline"));
        co_return;
    }
    status->ShowBusy();
    const auto scores = std::make_shared<LeaderboardApi::Scores>();
    Routine load = api_->LoadLeaderboard(contents_.Key, scores);
    co_await std::move(load);
    hasAnswer_ = true;
    loadedAt_ = GetEngine().time.real;
    if (scores->Failed) {
        status->ShowProblem(QZLang::Tran("leaderboard-failed"));
        co_return;
    }
    // Correct can upset the order, so the scores are sorted again, highest first; equal ones keep
    // the order they came in.
    if (contents_.Correct) {
        contents_.Correct(scores->Best);
        std::ranges::stable_sort(scores->Best, std::greater(), &LeaderboardData::Score);
    }
    Show(std::move(scores->Best));
}

void LeaderboardList::Show(std::vector<LeaderboardData> best) {
    constexpr int kAtOnce = 12;
    best_ = std::move(best);
    if (best_.empty()) return status->ShowEmpty(QZLang::Tran("leaderboard-empty"));
    status->Hide();
    // Only rows made while this is set are revealed one after the other by place; those scrolled
    // in later appear at once.
    reveals_ = true;
    table->Populate(this, static_cast<int>(best_.size()) - 1);
    table->PrePopulateNow(kAtOnce);
    reveals_ = false;
}

// Places go from the top, while the table counts from the bottom.
UiRect* LeaderboardList::GetObjectAtIndex(int index) {
    const int count = static_cast<int>(best_.size());
    if (index < 0 || index >= count) return nullptr;
    // Of 100 scores, index 99 gives place 1 and best_[0], while index 0 gives place 100 and
    // best_[99].
    const int place = count - index;
    MainLeaderboardItem* row = nullptr;
    if (spareRows_.empty()) {
        row = assets_->InstantiateInjected(contents_.RowPrototype, &table->Object());
    } else {
        row = spareRows_.back();
        spareRows_.pop_back();
    }
    row->Object().SetActive(true);
    row->Populate(best_[static_cast<size_t>(place) - 1], place, contents_.ShowsLevel,
                  contents_.Rewards ? FindRewardForPos(*contents_.Rewards, place) : nullptr);
    if (reveals_) {
        RevealTableItem(row->Object(), place, itemRevealSecs, itemRevealDelaySecs);
    }
    return row->Object().Get<UiRect>();
}

void LeaderboardList::ReleaseObject(SceneObject& row) {
    row.SetActive(false);
    spareRows_.push_back(row.Get<MainLeaderboardItem>());
}

}  // namespace grindle
