/*
 * Fills whichever widgets a prototype has with the texts, pictures and hero of one story. Populate
 * needs the services from Inject and keeps a pointer to the story, which must therefore outlive
 * its use here. UpdateSeen and the button read that pointer later, and both do nothing with a
 * story while it is null.
 */
#include "menus/news/news_feed_story_ui.h"

#include "app/assets/game_asset_loader.h"
#include "config/meta/cards.h"
#include "engine/ui/layout/fitters.h"
#include "menus/news/news_feed_ui_provider.h"
#include "meta/news/news_feeds_manager.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/dialogs/qz_base_dialog.h"

namespace grindle {
namespace {

void ShowText(Label* label, const std::string& text) {
    if (label) label->SetText(text);
}

}  // namespace

void NewsFeedStoryUi::Inject(Container& scope) {
    scope.Get(assets_, provider_);
}

void NewsFeedStoryUi::OnStart() {
    if (ctaBtn) ctaBtn->Clicked.Add(Bind<&NewsFeedStoryUi::OnCtaClicked>(this));
}

void NewsFeedStoryUi::Populate(const QZNewsStoryHandle& story) {
    story_ = &story;
    ShowText(headerTxt, story.HeaderText());
    ShowText(bodyTxt, story.BodyText());
    ShowText(thumbnailTxt, story.ThumbnailText());
    ShowPicture(storyImage, story.StoryImageAsset());
    ShowPicture(thumbnailImage, story.ThumbnailImageAsset());
    if (ctaBtn) {
        ctaBtn->SetText(story.CallToActionBtnText());
        // A story without a text for the button has no button, which also undoes what an earlier
        // story left.
        ctaBtn->Object().SetActive(!story.CallToActionBtnText().empty());
    }
    // Only a NewsStoryHandle can name a hero card; for other handles the cast gives null and the
    // portraits are hidden.
    const auto* known = dynamic_cast<const NewsStoryHandle*>(&story);
    ShowHero(known ? known->HeroCardTemplate() : nullptr);
    UpdateSeen();
}

void NewsFeedStoryUi::UpdateSeen() const {
    // Skips the question to the story when there are no objects to switch.
    if (!story_ || (haveSeenObjects.empty() && haveNotSeenObjects.empty())) return;
    const bool isSeen = story_->StorySeen();
    SetAllActive(isSeen, haveSeenObjects);
    SetAllActive(!isSeen, haveNotSeenObjects);
}

void NewsFeedStoryUi::ShowPicture(UiImage* image, const ScenoAsset* asset) const {
    if (!image) return;
    const auto sprite = assets_->Load<Sprite>(asset);
    image->SetSprite(sprite);
    // Turned off without a sprite, and on again when a later story has one.
    image->SetEnabled(sprite != nullptr);
    auto* fitter = image->Object().Get<AspectFitter>();
    if (!sprite || !fitter) return;
    // Width by height: a sprite of 1600 by 900 gives about 1.78.
    fitter->SetRatio(sprite->Size().x / sprite->Size().y);
}

// A missing card and a card without an entity end alike, with both portraits hidden. The flat
// portrait is filled from the entity, the 3D one from the whole card.
void NewsFeedStoryUi::ShowHero(const CharacterCardTemplate* card) const {
    const EntityTemplate* hero = card ? card->entity() : nullptr;
    SetActiveIfExists(entityPortrait, hero != nullptr);
    SetActiveIfExists(portraitView, hero != nullptr);
    if (!hero) return;
    if (entityPortrait) entityPortrait->Populate(*hero, false);
    if (portraitView) portraitView->Populate(*card);
}

void NewsFeedStoryUi::StopCharacterRendering() const {
    if (portraitView && portraitView->camViewImg) {
        portraitView->camViewImg->SetRenderingEnabled(false);
    }
}

void NewsFeedStoryUi::OnCtaClicked(ButtonSymbol&) {
    // The search goes up through the parents, so a story outside a dialog just skips this step.
    if (auto* dialog = GetComponentInParents<QZBaseDialog>(Object(), true)) dialog->Close();
    if (story_) provider_->ExecuteCallToActionMacroFor(*story_);
}

}  // namespace grindle
