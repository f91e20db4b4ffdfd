/*
 * Declares a dialog that explains something in three pictures, and the panel that shows one of
 * them. The dialog passes its record on to the panels, and each panel loads its own sprite and
 * effect through the asset loader that Inject gives it.
 */
#pragma once

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "gameui/dialogs/base_dialog.h"
#include "uikit/symbols/texts_symbol.h"

namespace grindle {

struct TutorialTryptic;

// One of the three pictures. Each part may be missing.
class TutorialTrypticPanel : public Component {
  public:
    UIAnimSequence* Intro = nullptr;
    UiImage* Background = nullptr;
    UiImage* MainImage = nullptr;
    Label* Title = nullptr;
    Label* Description = nullptr;
    // The effect of the picture is instantiated under this object; without it no effect is loaded.
    SceneObject* VFXParent = nullptr;

    void Populate(const TutorialTryptic& tryptic, int index);  // from 1

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using P = TutorialTrypticPanel;
        return FieldsOf<&P::Intro, &P::Background, &P::MainImage, &P::Title, &P::Description,
                        &P::VFXParent>();
    }

  private:
    // Has to be injected before Populate, which loads images and effects through it.
    GameAssetLoader* assets_ = nullptr;
};

// Explains something in three pictures.
class TutorialTrypticDialog : public BaseDialog {
  public:
    UIAnimSequence* Intro = nullptr;
    TutorialTrypticPanel* item1 = nullptr;
    TutorialTrypticPanel* item2 = nullptr;
    TutorialTrypticPanel* item3 = nullptr;
    Label* title = nullptr;
    TextsSymbol* buttonText = nullptr;

    void Populate(const TutorialTryptic& tryptic) const;

    static constexpr auto Fields() {
        using D = TutorialTrypticDialog;
        // Hands on the fields of BaseDialog, so that they stay part of the list.
        return FieldsOf<&D::Intro, &D::item1, &D::item2, &D::item3, &D::title, &D::buttonText>(
            BaseDialog::Fields());
    }
};

}  // namespace grindle
