#include "meta/arenas/player_arenas.h"

#include "config/rules/arenas.h"
#include "meta/economy/player_monies.h"
#include "meta/profile/player_profile.h"

namespace grindle {

void PlayerArenas::Inject(Container&) {
    moniesChanged_ =
        Connection(Profile().Monies.Changed, Bind<&PlayerArenas::OnCurrencyChanged>(this));
}

const TrophyDivision* PlayerArenas::TrophiesDivision() {
    if (const TrophyDivision* stored = std::as_const(*this).Data().division()) return stored;
    const auto* reached =
        Profile().ConfigCache().GetTrophyDivisionByTrophies(Profile().Monies.Trophies());
    if (reached) Data().SetDivision(reached);
    return reached;
}

void PlayerArenas::OnCurrencyChanged(const CurrencyTemplate& currency, int newValue, int) {
    const CurrencyTemplate* trophies = Profile().Monies.TrophiesCurrency();
    if (!trophies || currency.id != trophies->id) return;
    SetDivision(GetNextDivision(Profile().ConfigCache(), TrophiesDivision(), newValue));
}

void PlayerArenas::SetDivision(const TrophyDivision* division) {
    if (!division || division->id == std::as_const(*this).Data().division_id) return;
    Data().SetDivision(division);
    Profile().MarkDirty();
    DivisionChanged.Dispatch();
}

}  // namespace grindle
