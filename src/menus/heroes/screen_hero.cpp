/*
 * Takes a hero from the launch data into the shared population data, announces him on start and
 * keeps his picture in step with PreviewingCard. The picture is checked at every update, so
 * whoever changes that card need not call this screen.
 */
#include "menus/heroes/screen_hero.h"

#include "config/gameplay/entities.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"
#include "menus/heroes/screen_hero_population_data.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void ScreenHero::Inject(Container& scope) {
    ScreenBase::Inject(scope);
    scope.Get(user_, heroPopulateData_, gotoTab_, detailPopulate_);
}

void ScreenHero::SetCustomScreenLaunchData(const ScreenLaunchData& data) {
    const auto* entity = std::get_if<const EntityTemplate*>(&data);
    // Other launch data, a null entity or one that is not a character all end as null here, and
    // the hero set before then stays.
    const auto* hero = entity ? dynamic_cast<const CharacterEntityTemplate*>(*entity) : nullptr;
    if (hero) heroPopulateData_->Set(hero);
}

void ScreenHero::OnStart() {
    if (closeBtn) closeBtn->Clicked.Add(Bind<&ScreenHero::OnCloseClicked>(this));
    const CharacterEntityTemplate* hero = heroPopulateData_->Entity;
    if (!hero) return;
    if (entityPortrait) {
        const PlayerHeroTO* known = user_->Profile.Heroes.GetHeroTO(hero);
        known ? entityPortrait->Populate(*known, false) : entityPortrait->Populate(*hero, false);
    }
    detailPopulate_->Dispatch({.Hero = hero});
    if (!hero->voiceOverName.empty()) {
        GetEngine().audio.PostSwitch(hero->voiceOverName, "select-locked-alertTeam");
    }
}

UiImage* ScreenHero::Picture() const {
    return portraitView && portraitView->camViewImg ? portraitView->camViewImg->image : nullptr;
}

// The picture before fades out, and then the new one is drawn.
void ScreenHero::DrawPortraitIfRequired() {
    constexpr float kFadeSpeed = 5;
    const CharacterCardTemplate* wanted = heroPopulateData_->PreviewingCard;
    UiImage* picture = Picture();
    if (!picture || wanted == previewingCard_) return;
    if (previewingCard_ && picture->Alpha() > 0) {
        // A fade-in that still runs would raise the alpha again while this lowers it. At speed 5 a
        // full picture is gone after 0.2 seconds; a frame of 0.02 seconds takes 0.1 off.
        GetEngine().tweens.Kill(picture);
        picture->SetAlpha(std::max(0.0f, picture->Alpha() - kFadeSpeed * GetEngine().time.delta));
        return;
    }
    picture->SetAlpha(0);
    // Noted before the picture has arrived, so that the next updates return early and do not ask
    // for it again.
    previewingCard_ = wanted;
    // The picture may arrive after the screen is gone, hence the weak reference.
    const auto arrived = [self = Weak<ScreenHero>(this)] {
        if (self) self->AnimatePortraitIn();
    };
    if (wanted) {
        portraitView->Populate(*wanted, arrived);
    } else if (heroPopulateData_->Entity) {
        portraitView->Populate(*heroPopulateData_->Entity, arrived);
    }
}

void ScreenHero::AnimatePortraitIn() {
    GetEngine().tweens.Start(To(AlphaOf(static_cast<Graphic&>(*Picture())), 1, {.seconds = 0.3}));
}

void ScreenHero::OnCloseClicked(ButtonSymbol&) {
    gotoTab_->Dispatch(MenuPlace::Heroes, {});
}

}  // namespace grindle
