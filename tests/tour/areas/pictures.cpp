/*
 * Shows the pictures that are rendered or played inside the interface: the intro film, the weapon
 * icons of the character cards, and a hero drawn by a camera in a light room. The openers take
 * their services from the session and their assets from the game config. With no data they leave
 * the film out, the row empty or the room without a hero.
 */
#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "engine/ui/layout/layout_group.h"
#include "gameui/gear/gear_icon_generator.h"
#include "gameui/heroes/character_skin_generator.h"
#include "gameui/video/video_playback.h"
#include "tour/tour.h"
#include "uikit/light_rooms/camera_view_image.h"
#include "uikit/light_rooms/qz_post.h"

namespace grindle {
namespace {

// The film comes from the config and is asked for through a signal, as a request that names the
// clip and what to do afterwards. Without data the film is null and nothing is dispatched.
void PlayFilm(TourStage& stage, TourData data) {
    GameConfigHandle& config = stage.Session().Get<GameConfigHandle>();
    const ScenoAsset* film =
        data == TourData::None ? nullptr : UiCommonOf(config.Data()).introVideo();
    VideoPlaybackRequest request{.ClipAsset = film};
    if (data == TourData::Most) {
        // Films play one after the other on the same screen.
        request.Callback = [&stage, film] {
            // The film is captured by value because the callback can run after PlayFilm has
            // returned; the stage is captured by reference and must still be there.
            stage.Ui().GameUi().HudLayer().FindFirst<VideoPlaybackScreen>()->Play({film});
        };
    }
    if (film) stage.Session().Get<VideoPlaybackSignal>().Dispatch(request);
}

UiImage& AddImage(SceneObject& parent, glm::vec2 size) {
    SceneObject& object = parent.GetEngine()->Create("picture", &parent);
    object.Add<UiRect>().SetSizeDelta(size);
    return object.Add<UiImage>();
}

void ShowWeapons(TourStage& stage, TourData data) {
    GameConfigHandle& config = stage.Session().Get<GameConfigHandle>();
    SceneObject& row = stage.Show("ui/cover");
    row.Add<RowGroup>();
    for (const auto& card : config.Data().characterCards) {
        if (data == TourData::None) break;
        // The texture is asked for at 280 by 280 and shown at 140 by 140, so two pixels of it fall
        // on each unit of the box.
        AddImage(row, {140, 140})
            .SetSprite(std::make_shared<Sprite>(Sprite{
                stage.Session().Get<GearIconGenerator>().GetWeaponTexture(*card, 280, 280)}));
    }
}

// A hero in a light room, with a glow.
void ShowHero(TourStage& stage, TourData data) {
    Container& session = stage.Session();
    GameConfigHandle& config = session.Get<GameConfigHandle>();
    UiImage& image = AddImage(stage.Show("ui/cover"), {400, 560});
    auto& view = image.Object().Add<CameraViewImage>();
    // The room is made a child of the picture's object, so it goes away together with the picture.
    view.lightRoom = session.Get<GameAssetLoader>().LoadAndInstantiate<RenderingLightRoom>(
        UiCommonOf(config.Data()).entityRenderingLightRoom(), &image.Object());
    if (data == TourData::None) return;
    if (data == TourData::Most) view.lightRoom->cam->Object().Add<QZPost>();
    // Static, so that the loaded skin outlives this call and is shared by later visits, whatever
    // moment the hero arrives.
    static LoadedSkinSet model;
    const auto& cards = config.Data().characterCards;
    const auto request = CharacterSkinGenerator::CreateRequest::Create(*cards.front());
    // The hero may come after the screen has been cleared, or not at all, so the view is held
    // weakly and both are checked.
    session.Get<CharacterSkinGenerator>().CreateSkin(request, model,
                                                     [view = Weak(&view)](SceneObject* hero) {
                                                         if (view && hero) view->AddSubject(*hero);
                                                     });
}

const TourArea kArea("pictures", {{"film", PlayFilm, 1, 3.5},
                                  {"weapons", ShowWeapons},
                                  {"hero", ShowHero, 1, 1}});

}  // namespace
}  // namespace grindle
