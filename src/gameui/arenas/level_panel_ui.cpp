#include "gameui/arenas/level_panel_ui.h"

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "foundation/text/char_array.h"
#include "gameui/utils/pictures.h"

namespace grindle {

void LevelPanelUi::Inject(Container& scope) {
    scope.Get(assets_);
}

void LevelPanelUi::Populate(const LevelTemplate& level) {
    if (nameTxt) nameTxt->SetText(level.name.empty() ? level.id : level.name);
    if (descTxt) descTxt->SetText(level.description);
    if (teamsTxt) teamsTxt->SetText(PopulateSizeString(level, CharArray::CleanShared()).View());
    if (typeIconImg && level.typeIcon()) {
        typeIconImg->SetSprite(assets_->Load<Sprite>(level.typeIcon()));
    }
    ShowPicture(*assets_, image, level.uiImage());
}

CharArray& LevelPanelUi::PopulateSizeString(const LevelTemplate& level, CharArray& chars) {
    const LevelRuleTemplate* rules = level.ruleset();
    if (dynamic_cast<const LevelRuleJuggernaut*>(rules)) {
        chars.Write("1V").Write(rules->maxPlayers - 1);  // whoever wears the crown
    } else if (rules && rules->numTeams == 2) {
        const int each = rules->maxPlayers / 2;
        chars.Write(each).Write("V").Write(each);
    } else if (rules && rules->numTeams == 1) {
        chars.Write(rules->maxPlayers);
    }
    return chars;
}

}  // namespace grindle
