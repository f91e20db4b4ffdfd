#pragma once

#include <functional>
#include <unordered_map>

#include "engine/ui/events/key_handler.h"
#include "engine/ui/events/pointer_event.h"
#include "gameui/cards/character_card_ui.h"
#include "match/hud/choose_class/in_game_choose_class_menu_item.h"
#include "uikit/sequences/ui_anim_sequence.h"
#include "uikit/symbols/texts_symbol.h"
#include "worldview/stage/in_game_choose_class_poses.h"

namespace grindle {

class ExitLevelConfirmationSignal;
class ScreenChangedSignal;
class UserProfile;

// Where the user chooses his hero, and one of the weapons that he has for him, beside his team on a
// stage. By clicks, or by keys: the numbers choose at once, Enter takes the one that is shown.
class InGameChooseClassMenu : public Component,
                              public ClickHandler,
                              public DragHandler,
                              public KeyHandler {
  public:
    SceneObject* buttonsContainer = nullptr;
    InGameChooseClassMenuItem* buttonPrototype = nullptr;
    SceneObject* subButtonsContainer = nullptr;  // holds the buttons of the hero's weapons
    InGameChooseClassMenuItem* subButtonPrototype = nullptr;
    InGameChooseClassPoses* characterPosesPrototype = nullptr;
    InGameChooseClassPoses* characterPoses3CharsPrototype = nullptr;  // for small teams
    ButtonSymbol* selectButton = nullptr;
    ButtonSymbol* exitButton = nullptr;
    ButtonSymbol* infoButton = nullptr;       // looks at the hero closely, and back
    SceneObject* infoPanel = nullptr;         // what the hero can do; seen only then
    CharacterCardUi* cardDetailUi = nullptr;  // the values of his weapon; seen only then
    TextsSymbol* respawnIn = nullptr;
    SceneObject* gameInProgressGo = nullptr;  // seen while the others fight without the user
    EntityPortraitPanel* portrait = nullptr;  // who he is, and what he is good at
    UIAnimSequence* fadeOutAnimation = nullptr;

    // The names under which it is told that heroes are chosen now, and that this is over.
    static constexpr const char* kChoosing = "characterSelect";
    static constexpr const char* kChosen = "characterSelectComplete";

    // Told whether the match accepts the hero: then the menu closes, else another can be chosen.
    using Response = std::function<void(bool)>;
    using Callback = std::function<void(const CharacterTO& hero, Response response)>;
    void StartChooseSequence(Callback callback);
    // The menu has its answer, and goes by itself.
    bool IsClosing() const { return isClosing_; }

    void Inject(Container& scope) override;
    void OnWake() override;
    void OnUpdate() override;
    void OnDestroy() override;

    bool Owns(Key key) const override;
    void OnStruck(Key key) override;

    // A drag turns the stage.
    void OnClick(const PointerEvent&) override {}
    void OnDragBegin(const PointerEvent&) override {}
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent&) override {}

    static constexpr auto Fields() {
        using I = InGameChooseClassMenu;
        return FieldsOf<&I::buttonsContainer, &I::buttonPrototype, &I::subButtonsContainer,
                        &I::subButtonPrototype, &I::characterPosesPrototype,
                        &I::characterPoses3CharsPrototype, &I::selectButton, &I::exitButton,
                        &I::infoButton, &I::infoPanel, &I::cardDetailUi, &I::respawnIn,
                        &I::gameInProgressGo, &I::portrait, &I::fadeOutAnimation>();
    }

  private:
    const CharacterTO* FirstSelection() const;
    // The user's own hero of a card; as long as he has none, one to look at.
    const CharacterTO* CharacterOf(const CharacterCardTemplate& card);
    const CharacterTO* FindOwned(const EntityTemplate* hero) const;
    const CharacterCardTemplate* FirstCardOf(const EntityTemplate* hero) const;
    const InGameChooseClassPoses* StagePrototype() const;
    void PopulateButtons();
    void PopulateWeapons();
    InGameChooseClassMenuItem& AddItem(const InGameChooseClassMenuItem& prototype,
                                       SceneObject& container, const CharacterTO& character,
                                       std::string_view name);
    int GetHeroUsedCount(const EntityTemplate* hero) const;

    void Select(const CharacterTO& character);
    void OnItemClicked(InGameChooseClassMenuItem& item);
    void OnSelectClicked(ButtonSymbol&) { SendSelected(); }
    void OnExitClicked(ButtonSymbol&) { Exit(); }
    void OnInfoClicked(ButtonSymbol&);
    void SendSelected();
    void OnSelectionResponse(bool accepted);
    void Exit();
    void CloseAnimated();
    Routine FadeOut();
    void TellChosen();
    void PostVoice(const std::string& line) const;
    void ShowStatus() const;
    void ShowAbilities() const;

    Container* scope_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    GameWorld* world_ = nullptr;
    ScreenChangedSignal* screenChanged_ = nullptr;
    UserProfile* user_ = nullptr;  // none where nobody is signed in
    Callback callback_;
    std::vector<Box<CharacterTO>> notOwned_;
    std::vector<InGameChooseClassMenuItem*> heroButtons_;
    std::vector<InGameChooseClassMenuItem*> weaponButtons_;
    std::unordered_map<const EntityTemplate*, int> heroesUsed_;
    const CharacterTO* selected_ = nullptr;
    Weak<InGameChooseClassPoses> stage_;
    bool waiting_ = false;  // whether the match has yet to answer
    bool isClosing_ = false;
    bool toldChosen_ = false;
    bool showsInfo_ = false;
};

}  // namespace grindle
