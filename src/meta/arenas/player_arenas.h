#pragma once

#include "foundation/signals/connection.h"
#include "meta/profile/player_component.h"

namespace grindle {

struct CurrencyTemplate;
struct TrophyDivision;

// Where the player stands among the arenas: the division that his trophies have brought him to.
class PlayerArenas : public AbstractPlayerTOComponent<&PlayerProfileTO::arenas> {
  public:
    Signal<> DivisionChanged;

    // Reached at once, and lost only below a margin. Null when there are no divisions.
    const TrophyDivision* TrophiesDivision();

    void Inject(Container& scope) override;

  private:
    void OnCurrencyChanged(const CurrencyTemplate& currency, int newValue, int oldValue);
    void SetDivision(const TrophyDivision* division);

    Connection moniesChanged_;
};

}  // namespace grindle
