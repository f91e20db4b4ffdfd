#pragma once

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "gameui/portraits/entity_portrait_panel.h"
#include "gameui/portraits/portrait_3d_panel.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class NewsFeedUiProvider;
class QZNewsStoryHandle;
struct CharacterCardTemplate;

// A story, as large as its prototype likes: each part may be missing. What the story does not have
// is hidden.
class NewsFeedStoryUi : public Component {
  public:
    Label* headerTxt = nullptr;
    Label* bodyTxt = nullptr;
    Label* thumbnailTxt = nullptr;
    UiImage* storyImage = nullptr;
    UiImage* thumbnailImage = nullptr;
    std::vector<SceneObject*> haveSeenObjects;
    std::vector<SceneObject*> haveNotSeenObjects;
    ButtonSymbol* ctaBtn = nullptr;  // calls to action
    EntityPortraitPanel* entityPortrait = nullptr;
    Portrait3DPanel* portraitView = nullptr;

    void Populate(const QZNewsStoryHandle& story);
    // Shows whether the story was seen, which may have changed.
    void UpdateSeen() const;
    void StopCharacterRendering() const;

    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() {
        using N = NewsFeedStoryUi;
        return FieldsOf<&N::headerTxt, &N::bodyTxt, &N::thumbnailTxt, &N::storyImage,
                        &N::thumbnailImage, &N::haveSeenObjects, &N::haveNotSeenObjects, &N::ctaBtn,
                        &N::entityPortrait, &N::portraitView>();
    }

  private:
    void ShowPicture(UiImage* image, const ScenoAsset* asset) const;
    void ShowHero(const CharacterCardTemplate* card) const;
    void OnCtaClicked(ButtonSymbol& button);

    GameAssetLoader* assets_ = nullptr;
    NewsFeedUiProvider* provider_ = nullptr;
    const QZNewsStoryHandle* story_ = nullptr;
};

}  // namespace grindle
