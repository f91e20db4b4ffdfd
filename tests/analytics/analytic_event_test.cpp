/*
 * Checks how analytic events are put together: which parameters a purchase carries, what the
 * signal drops from its list of names and values, and when a malformed name is an error. The first
 * two tests compare whole parameter sets, so a parameter too many fails them as much as one that
 * is missing.
 */
#include "analytics/analytic_event_signal.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "config/meta/levelling.h"
#include "config/meta/rewards.h"
#include "foundation/core/errors.h"
#include "support/loaded_config.h"

namespace grindle {
namespace {

struct Reported : Live {
    // The signal is given this object's address, so the listener has to stay in place while events
    // are dispatched.
    explicit Reported(AnalyticEventSignal& signal) { signal.Add(Bind<&Reported::On>(this)); }
    void On(const AnalyticEvent& event) { events.push_back(event); }
    std::vector<AnalyticEvent> events;
};

TEST(AnalyticEvent, APurchaseTellsItsPriceOnlyWhenThereIsOne) {
    GameConfig made;
    made.currencies.emplace_back(CurrencyTemplate());
    made.currencies[0]->id = 3;
    made.currencies[0]->idLabel = "gold";
    LoadedConfig config(made);
    Money price;
    price.SetRoot(config.Root());
    // A currency is set but no amount yet, and that alone must not add the two currency
    // parameters.
    price.currency_id = 3;
    const AnalyticParams free{{"attributes:ig_item", "wood"},
                              {"attributes:ig_item_group", "chest"},
                              {"attributes:ig_item_quantity", 2}};
    EXPECT_EQ(AnalyticEvent::CreatePurchase("wood", "chest", &price, 2).Params, free);
    price.amount = 50;
    AnalyticParams paid = free;
    paid.Set("attributes:ig_currency_type_spend", "gold");
    paid.Set("attributes:ig_currency_quantity_spend", 50);
    EXPECT_EQ(AnalyticEvent::CreatePurchase("wood", "chest", &price, 2).Params, paid);
}

TEST(AnalyticEvent, TheSignalLeavesOutWhatHasNoNameOrValue) {
    AnalyticEventSignal signal;
    const Reported reported(signal);
    // Of the three pairs only the first survives: the second has an empty name, the third a null
    // value. The cast makes that null a C string; a bare nullptr would have a type of its own.
    signal.Dispatch("rune_sold", "attributes:item", "speed", "", 3, "attributes:hero",
                    static_cast<const char*>(nullptr));
    signal.Dispatch("bare");
    ASSERT_EQ(reported.events.size(), 2u);
    EXPECT_EQ(reported.events[0].Params, AnalyticParams({{"attributes:item", "speed"}}));
    EXPECT_EQ(reported.events[1].Params, AnalyticParams());
}

TEST(AnalyticEvent, DevelopersAreToldOfNamesThatNoServiceCouldRead) {
    AnalyticEvent event("event");
    unsetenv("GRINDLE_DEBUG");
    event.AddParam("a:b:c", 1);
    setenv("GRINDLE_DEBUG", "1", true);
    // The same name passed while the variable was unset, so the setting is looked up again after
    // it changes.
    EXPECT_THROW(event.AddParam("a:b:c", 1), ArgumentError);
    EXPECT_THROW(event.AddParam(":c", 1), ArgumentError);
    EXPECT_NO_THROW(event.AddParam("plain", 1));
    // The environment belongs to the whole process, so it is cleared for the tests that run later.
    unsetenv("GRINDLE_DEBUG");
}

}  // namespace
}  // namespace grindle
