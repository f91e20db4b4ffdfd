/*
 * Fills a dialog of three pictures from one tutorial record. The dialog sets its own texts and
 * hands the record to each panel with a number, and the panel uses that number to look up its
 * fields in a table of member pointers.
 */
#include "gameui/guidance/tutorial_tryptic_dialog.h"

#include "app/assets/game_asset_loader.h"
#include "config/meta/tutorials.h"
#include "engine/render/colour_text.h"

namespace grindle {
namespace {

// The fields of one picture, which the record numbers.
struct Panel {
    std::string TutorialTryptic::*title;
    std::string TutorialTryptic::*description;
    std::string TutorialTryptic::*colour;
    const ScenoAsset* (TutorialTryptic::*image)() const;
    const ScenoAsset* (TutorialTryptic::*effect)() const;
};
using T = TutorialTryptic;
constexpr Panel kPanels[] = {
    {&T::title1, &T::description1, &T::bgColour1, &T::uiImage1, &T::vfx1},
    {&T::title2, &T::description2, &T::bgColour2, &T::uiImage2, &T::vfx2},
    {&T::title3, &T::description3, &T::bgColour3, &T::uiImage3, &T::vfx3},
};

}  // namespace

void TutorialTrypticPanel::Inject(Container& scope) {
    scope.Get(assets_);
}

void TutorialTrypticPanel::Populate(const TutorialTryptic& tryptic, int index) {
    // The index must be 1 to 3: index 2 reads kPanels[1], the fields that end in 2, while 0 or 4
    // would read outside the table.
    const Panel& panel = kPanels[index - 1];
    const std::string& colour = tryptic.*panel.colour;
    // An empty colour leaves the background as it was built.
    if (Background && !colour.empty()) Background->SetColour(GetColorFromHexString(colour));
    if (Title) Title->SetText(tryptic.*panel.title);
    if (Description) Description->SetText(tryptic.*panel.description);
    const ScenoAsset* image = (tryptic.*panel.image)();
    if (MainImage && image) MainImage->SetSprite(assets_->Load<Sprite>(image));
    const ScenoAsset* effect = (tryptic.*panel.effect)();
    if (VFXParent && effect) assets_->LoadAndInstantiate(effect, VFXParent);
    // Starts last, when the contents are in place.
    if (Intro) Intro->OnTriggerSequence();
}

void TutorialTrypticDialog::Populate(const TutorialTryptic& tryptic) const {
    if (title) title->SetText(tryptic.mainTitle);
    if (buttonText) buttonText->SetText(tryptic.buttonText);
    int index = 0;
    for (TutorialTrypticPanel* item : {item1, item2, item3}) {
        // Counts missing panels too, so item3 shows the third picture even without item2.
        ++index;
        if (item) item->Populate(tryptic, index);
    }
    if (Intro) Intro->OnTriggerSequence();
}

}  // namespace grindle
