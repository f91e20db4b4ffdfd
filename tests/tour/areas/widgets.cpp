/*
 * Shows the building blocks of the interface by themselves: buttons, bars, cards, a pooled list,
 * weapon values, sliding tabs and big texts. Most openers stack prototypes in the column that
 * ShowColumn makes from a dialog, while cards, list and texts have places of their own. The data
 * decides how much is shown and how long the texts and numbers are. Only the list needs a
 * component of its own, ListRows, which makes rows when the table asks for them.
 */
#include "config/gameplay/entities.h"
#include "config/gameplay/gear.h"
#include "config/modifiers/value_modifiers.h"
#include "config/rules/cards.h"
#include "engine/ui/layout/layout_group.h"
#include "gameui/bars/level_bars.h"
#include "gameui/stats/modifier_stat_display_ui.h"
#include "gameui/symbols/currency_symbol.h"
#include "gameui/texts/full_text_ui.h"
#include "tour/tour.h"
#include "uikit/layouts/tabbed_ui.h"
#include "uikit/lists/qz_pooled_table_viewport.h"

namespace grindle {
namespace {

// The blocks that screens are made of, below each other.
SceneObject& ShowColumn(TourStage& stage) {
    // Borrows the dialog's panel and its layout. The title and the close button are destroyed at
    // once, so they are gone before the first block is added.
    SceneObject& panel = stage.Show("ui/dialog");
    panel.FindInChildren("title")->DestroyNow();
    panel.FindInChildren("closeBtn")->DestroyNow();
    return panel;
}

// The label must name a currency of the config, since the result is dereferenced without a check.
const CurrencyTemplate& Currency(TourStage& stage, const char* label) {
    return *stage.program.config.Game.Cache().GetCurrency(label);
}

void ShowButtons(TourStage& stage, TourData data) {
    SceneObject& column = ShowColumn(stage);
    const char* const text = data == TourData::None   ? ""
                             : data == TourData::Most ? "Upgrade for all heroes"
                                                      : "Play";
    // Makes four buttons: a button and a tab that can be pressed, then the same two disabled. All
    // carry the same text, which is empty without data.
    for (const Interactivities state : {Interactivities::Enabled, Interactivities::Disabled}) {
        for (const char* prototype : {"ui/button", "ui/tab"}) {
            auto& button = stage.Show<ButtonSymbol>(prototype, column);
            button.SetText(text);
            button.SetInteractivity(state);
        }
    }
    auto& price = stage.Show<ButtonSymbol>("ui/price_button", column);
    price.Object().FindFirst<CurrencySymbol>()->Set(&Currency(stage, "premium"),
                                                    data == TourData::Most ? 1234567 : 80);
    if (data == TourData::None) price.SetInteractivity(Interactivities::Disabled);
}

void ShowBars(TourStage& stage, TourData data) {
    SceneObject& column = ShowColumn(stage);
    // One number feeds both level bars and the balance, so seven digits test the room in all
    // three.
    const int xp = data == TourData::None ? 0 : data == TourData::Most ? 9999999 : 350;
    for (const char* prototype : {"ui/player_level", "ui/division_level"}) {
        stage.Show<AbstractLevelBar>(prototype, column).SetRawXpOfBar(0, xp);
    }
    auto& balance = stage.Show<CurrencySymbol>("ui/balance", column);
    balance.Set(&Currency(stage, "soft"), xp);
}

void ShowCards(TourStage& stage, TourData data) {
    SceneObject& row = stage.Show("ui/panel");
    row.Get<UiRect>()->SetSizeDelta({640, 290});
    row.Add<RowGroup>().SetStyle(
        {.spacing = 14, .align = {0.5f, 0.5f}, .resizeWidth = false, .resizeHeight = false});
    const int cards = data == TourData::None ? 1 : 3;
    for (int i = 0; i < cards; ++i) {
        SceneObject& card = stage.Show("ui/card", &row);
        // Without data the single card keeps the picture and the name of its prototype.
        if (data == TourData::None) continue;
        card.FindInChildren("picture")->Get<UiImage>()->SetIcon("hero-bruna");
        card.FindInChildren("name")->Get<Label>()->SetText(data == TourData::Most ? "Storm crossbow"
                                                                                  : "Bruna");
    }
}

// Supplies the rows of the pooled table by index. It keeps nothing but the stage and the count,
// and both must be set before the table is populated.
class ListRows : public Component, public QZPooledTableViewport::DataProvider {
  public:
    TourStage* stage = nullptr;
    int count = 0;

    UiRect* GetObjectAtIndex(int index) override {
        // An index outside the list gives null instead of a row, so with a count of 5 only 0 to 4
        // yield one.
        if (index < 0 || index >= count) return nullptr;
        SceneObject& row = stage->Show("ui/list_row");
        // Every third row, from 0 on, gets the other hero: 0, 3, 6 and so forth.
        row.FindInChildren("icon")->Get<UiImage>()->SetIcon(index % 3 ? "hero-pip" : "hero-odo");
        row.FindInChildren("name")->Get<Label>()->SetText("Player " + std::to_string(index));
        row.FindInChildren("details")->Get<Label>()->SetText("Copper 2");
        row.FindInChildren("value")->Get<Label>()->SetText(std::to_string(index * 7));
        return row.Get<UiRect>();
    }
    // Rows are destroyed here and not kept, so a row that scrolls back into view is built again.
    void ReleaseObject(SceneObject& row) override { row.Destroy(); }
};

void ShowList(TourStage& stage, TourData data) {
    SceneObject& list = stage.Show("ui/pooled_list");
    list.Get<UiRect>()->SetSizeDelta({600, 600});
    auto& rows = list.Add<ListRows>();
    rows.stage = &stage;
    rows.count = data == TourData::None ? 0 : data == TourData::Most ? 10000 : 5;
    auto& table = *list.Get<QZPooledTableViewport>();
    // The table takes the last index, not the count: 4 for five rows, 9999 for the longest list
    // and -1 for the empty one.
    table.Populate(&rows, rows.count - 1);
    table.PrePopulateNow(12);
}

// The values of a weapon and what its next level adds, under the bar of its hero.
void ShowStats(TourStage& stage, TourData data) {
    SceneObject& column = ShowColumn(stage);
    const GameConfig& config = stage.program.config.Game.Data();
    const CharacterCardTemplate& card = *config.characterCards.front();
    const int level = data == TourData::Most ? 4 : 1;
    auto& bar = stage.Show<HeroLevelBar>("ui/hero_level", column);
    // The cast gives null when the card's entity is not a character.
    bar.Hero = dynamic_cast<const CharacterEntityTemplate*>(card.entity());
    // The bar goes from the present level to the next: 1 to 2, or 4 to 5 with the fullest data.
    // Without data both ends are level 1 and nothing is gained.
    bar.Set({level, 20}, {level + (data == TourData::None ? 0 : 1), 20});
    ValueModifiers now;
    ValueModifiers next;
    // The same card is added to two separate sets, one level apart, so a row can take the
    // difference between them.
    AddCardModifiers(now, card, level);
    AddCardModifiers(next, card, level + 1);
    // The first card must have gear in the Weapon1 slot, since the slot found is used without a
    // check.
    for (const auto& stat : FindSlot(GetGears(card), GearSlot::Weapon1)->statDisplays) {
        auto& row = stage.Show<ModifierStatDisplayUi>("ui/stat_row", column);
        // Null instead of the next level makes the row show the present value alone.
        row.Populate(*stat, now, data == TourData::None ? nullptr : &next);
        if (data == TourData::Most) row.ShowDeltaTextAndAnimateToCurrentText(0.4f);
    }
}

// Two contents that slide past each other.
void ShowTabs(TourStage& stage, TourData data) {
    SceneObject& column = ShowColumn(stage);
    // The column sleeps while the tabs are added, so the component does not wake before its lists
    // are filled.
    column.SetActive(false);
    auto& tabs = column.Add<AnimatedTabbedUI>();
    tabs.AnimationMoveAmount = 300;
    tabs.AnimationSeconds = 0.3f;
    const int count = data == TourData::None ? 1 : data == TourData::Most ? 5 : 2;
    for (int i = 0; i < count; ++i) {
        // Tabs and contents are added in step, so the same index in both lists belongs together.
        tabs.tabs.push_back(&stage.Show<ButtonSymbol>("ui/tab", column));
        tabs.tabs.back()->SetText("Tab " + std::to_string(i + 1));
        tabs.tabContents.push_back(&stage.Show("ui/list_row", &column));
    }
    column.SetActive(true);
    tabs.SetTab(0);
    stage.Run(0.2);
    // Going to the last tab after a short run starts the slide just before the pictures are taken.
    // With a single tab this is index 0 again, so there is nowhere to slide.
    tabs.SetTab(count - 1);
}

void ShowTexts(TourStage& stage, TourData data) {
    auto& texts = stage.Session().Get<FullTextUI>();
    // The order follows TourData: ordinary, none, most. The empty text in the middle stands for no
    // data.
    const char* const kTexts[] = {"Overtime", "",
                                  "The enemy holds both of your gates. Win one back"};
    const char* const text = kTexts[static_cast<size_t>(data)];
    data == TourData::Most ? texts.ShowAtTop(text) : texts.Show(text);
    texts.ShowSmall(text);
}

// Tabs and texts move, so they also get a strip: one second gives five pictures, three seconds
// give 13.
const TourArea kArea("widgets", {{"buttons", ShowButtons},
                                 {"stats", ShowStats},
                                 {"tabs", ShowTabs, 1, 1},
                                 {"texts", ShowTexts, 0.5, 3},
                                 {"bars", ShowBars},
                                 {"cards", ShowCards},
                                 {"list", ShowList}});

}  // namespace
}  // namespace grindle
