#pragma once

#include <functional>
#include <optional>

#include "gameui/lists/list_status.h"
#include "menus/leaderboards/main_leaderboard_item.h"
#include "meta/leaderboards/leaderboard_api.h"
#include "uikit/lists/qz_pooled_table_viewport.h"

namespace grindle {

class GameAssetLoader;

// The best 100 of a leaderboard. Until they are there, and when there are none, it says why.
class LeaderboardList : public Component, private QZPooledTableViewport::DataProvider {
  public:
    QZPooledTableViewport* table = nullptr;
    ListStatus* status = nullptr;
    float itemRevealSecs = 0.2f;
    float itemRevealDelaySecs = 0.03f;

    struct Contents {
        std::string Key;
        const MainLeaderboardItem* RowPrototype = nullptr;
        bool ShowsLevel = true;
        // Rewards for the places; null for nothing.
        const List<Box<LeaderboardRewardTemplate>>* Rewards = nullptr;
        // Changes the scores before they are sorted, if that is needed.
        std::function<void(std::vector<LeaderboardData>& best)> Correct;
    };
    // Loads a leaderboard in place of what was there, or is on its way.
    void Load(Contents contents);
    // Shows what has come; the best first.
    void Show(std::vector<LeaderboardData> best);
    // Whether the list came longer ago than that; not while it waits.
    bool IsOlderThan(double seconds) const;

    void Inject(Container& scope) override;
    void OnEnable() override;
    void OnStart() override;

    static constexpr auto Fields() {
        using L = LeaderboardList;
        return FieldsOf<&L::table, &L::status, &L::itemRevealSecs, &L::itemRevealDelaySecs>();
    }

  private:
    bool IsLoading() const { return loading_ && !loading_->Finished(); }
    Routine LoadRows();
    void OnRetried();
    UiRect* GetObjectAtIndex(int index) override;
    void ReleaseObject(SceneObject& row) override;

    const LeaderboardApi* api_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    Contents contents_;
    std::vector<LeaderboardData> best_;
    std::vector<MainLeaderboardItem*> spareRows_;
    bool reveals_ = false;
    TaskletPtr loading_;
    bool hasAnswer_ = false;
    double loadedAt_ = 0;
};

}  // namespace grindle
