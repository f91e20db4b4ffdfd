#pragma once

#include <array>
#include <optional>

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "meta/tournaments/player_tournament.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class GameAssetLoader;
class GameConfigHandle;
class GameStartingUtils;
class MetaUi;
class RootUI;

// What every view of a tournament shows, small or large: what it is about, how long it goes on, and
// what belongs to its state. All parts are optional.
class BaseTournamentPanelUi : public Component {
  public:
    Label* nameTxt = nullptr;
    Label* descTxt = nullptr;
    Label* timeToStartTxt = nullptr;
    Label* timeToEndTxt = nullptr;
    Label* requirementTxt = nullptr;  // what the player lacks to enter it
    UiImage* iconImg = nullptr;
    UiImage* pictureImg = nullptr;
    std::vector<SceneObject*> teaseObjects;
    std::vector<SceneObject*> activeObjects;
    std::vector<SceneObject*> endedObjects;
    std::vector<SceneObject*> activeOrEndedObjects;
    ButtonSymbol* playBtn = nullptr;

    void PopulateFromBase(IPlayerTournament& tournament);
    // The tournament; null once it is over for the player.
    IPlayerTournament* Tournament() const { return tournament_.Get(); }

    // A tap on the button that it stands on: claims what there is, or opens the dialog.
    virtual void TournamentButtonClicked() = 0;

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using B = BaseTournamentPanelUi;
        return FieldsOf<&B::nameTxt, &B::descTxt, &B::timeToStartTxt, &B::timeToEndTxt,
                        &B::requirementTxt, &B::iconImg, &B::pictureImg, &B::teaseObjects,
                        &B::activeObjects, &B::endedObjects, &B::activeOrEndedObjects,
                        &B::playBtn>();
    }

  protected:
    // The numbers that the kind shows. When one of them or the state changes, it draws again.
    using Facts = std::array<int, 6>;
    virtual Facts GetFacts() const = 0;
    virtual void Draw() = 0;

    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    MetaUi* metaUi_ = nullptr;
    RootUI* ui_ = nullptr;

  private:
    void DrawTimeLefts(DateTime now) const;
    void RefreshStateContainers(TournamentTimeState state) const;
    void OnPlayLevelClicked(ButtonSymbol& button);

    GameStartingUtils* starter_ = nullptr;  // none outside the menu
    Weak<IPlayerTournament> tournament_;
    bool hasNextRound_ = false;
    std::optional<TournamentTimeState> drawnState_;
    Facts drawn_{};
};

}  // namespace grindle
