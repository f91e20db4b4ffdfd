#include "menus/arenas/season_time_remaining_ui.h"

#include "engine/container/container.h"
#include "foundation/text/time_text.h"
#include "meta/arenas/player_arena_seasons.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void SeasonTimeRemainingUi::Inject(Container& scope) {
    scope.Get(user_);
}

void SeasonTimeRemainingUi::OnUpdate() {
    const auto left = user_->Profile.ArenaSeasons.GetTimeRemainingToSeasonEnd();
    SetActiveIfExists(seasonExistsDisplay, left.has_value());
    SetActiveIfExists(seasonDoesNotExistsDisplay, !left);
    if (!text) return;
    CharArray& shown = CharArray::CleanShared();
    if (left) WriteLoc(shown, *left, "");
    text->SetText(shown.View());
}

}  // namespace grindle
