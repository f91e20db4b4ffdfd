/*
 * Tries a screen with hasty input and reports presses that a player did not mean. StrikeKeys sends
 * Enter and Escape; ClickTwice clicks the same place twice with a short pause. Each try opens the
 * screen afresh, lets a Witness listen to its buttons, sends input through the engine's frames and
 * closes the screen again. The faults compare what the Witness heard with what could be pressed
 * before the input.
 */
#include "tour/tour_presses.h"

#include <algorithm>
#include <map>
#include <set>

#include "app/signals/scene_signals.h"
#include "engine/render/stage/camera.h"
#include "engine/ui/graphics/label.h"
#include "gameui/guidance/lightbox_tutorial_overlay.h"
#include "main/flow/scene_names.h"
#include "menus/main/main_menu.h"
#include "meta/economy/player_monies.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/controls/button_symbol.h"
#include "uikit/controls/struck_button.h"

namespace grindle {
namespace {

// Corners 0 and 2 have to be opposite ones, as their mean is the place to click.
glm::vec2 MiddleOf(const ButtonSymbol& button) {
    const auto corners = button.Object().Get<UiRect>()->WorldCorners();
    return glm::vec2(corners[0] + corners[2]) * 0.5f;
}

// Joins the labels with a space behind each: "Buy" and "50" give "Buy 50 ". ClickTwice compares
// the whole string, so a new price on the same button is noticed.
std::string ReadOn(const ButtonSymbol& button) {
    std::string all;
    std::vector<Label*> labels;
    button.Object().FindAll(labels);
    for (const Label* label : labels) all += label->Text() + " ";
    return all;
}

// A witness who listens to every button that there is.
class Witness : public Live {
  public:
    explicit Witness(TourStage& stage) : stage_(stage) { Look(); }
    ~Witness() override {
        // A Witness may outlive the screen, as Close runs before it goes out of scope. Buttons
        // that are gone by then are skipped.
        for (const auto& button : listened_) {
            if (button) button->Clicked.Remove(Bind<&Witness::OnClicked>(this));
        }
    }

    // The buttons that can be pressed now, and what stands on them.
    std::map<const ButtonSymbol*, std::string> Look() {
        std::map<const ButtonSymbol*, std::string> seen;
        std::vector<ButtonSymbol*> buttons;
        stage_.Ui().GameUi().Object().FindAll(buttons);
        for (ButtonSymbol* button : buttons) {
            // Look may run several times on one screen, and AddUnique keeps a click from being
            // noted once for each. Buttons out of reach are listened to as well, though not
            // returned, so that a key that presses one is found out.
            button->Clicked.AddUnique(Bind<&Witness::OnClicked>(this));
            listened_.emplace_back(button);
            if (IsWithinReach(*button)) seen[button] = ReadOn(*button);
        }
        return seen;
    }

    // Weak, since a click may destroy the button that it presses.
    std::vector<Weak<ButtonSymbol>> clicked;

  private:
    void OnClicked(ButtonSymbol& button) { clicked.emplace_back(&button); }

    TourStage& stage_;
    std::vector<Weak<ButtonSymbol>> listened_;
};

// Holds references to the row and the stage, which have to outlive it. Open and Close belong in
// pairs, so that no try starts on the remains of the last.
class Presser {
  public:
    Presser(const TourRow& row, TourStage& stage, TourData data)
        : row_(row), stage_(stage), data_(data) {}

    void StrikeKeys() {
        for (const auto& [key, name] : {std::pair(Key::Enter, "Enter"), {Key::Escape, "Escape"}}) {
            Open();
            Witness witness(stage_);
            const auto seen = witness.Look();
            const auto* lightbox =
                stage_.Ui().GameUi().Object().FindFirst<LightboxTutorialOverlay>();
            // While a lightbox is in front, presses by a key are not judged, but closed dialogs
            // and the purse still are.
            const bool isGuided = lightbox && lightbox->IsInFront();
            // All that is compared later has to be taken before the key goes down.
            const auto before = Purse();
            const auto dialogs = OpenDialogs();
            const QZBaseDialog* front = stage_.Ui().Dialogs().CurrentDialog();
            stage_.engine.input.incoming = {{.kind = WindowEvent::Kind::KeyDown, .key = key},
                                            {.kind = WindowEvent::Kind::KeyUp, .key = key}};
            // Both events arrive in this one frame, so what they set off at once is seen, but
            // nothing that needs more time.
            stage_.engine.RunFrame(1 / 60.0);
            for (const auto& button : witness.clicked) {
                if (!button || isGuided) continue;
                if (button->Object().Get<OnlyByHand>())
                    Fail(*button.Get(), std::string(name) + " presses it");
                // The keys of the map are addresses from before the stroke, so a button that was
                // out of reach then is not found.
                if (!seen.contains(button.Get())) {
                    Fail(*button.Get(), std::string(name) + " reaches it, which no click does");
                }
            }
            for (const auto& dialog : dialogs) {
                // Escape may close the dialog in front but none behind it. A dialog that is
                // already destroyed leaves an empty pointer and is passed over.
                if (dialog && dialog->IsClosed() && dialog.Get() != front) {
                    Fail(*dialog.Get(), std::string(name) + " closes it behind another");
                }
            }
            // Vectors compare from the first element on: {100, 5} to {100, 3} is less and counts
            // as paid.
            if (Purse() < before) faults.push_back(std::string(name) + " pays");
            Close();
        }
    }

    void ClickTwice(double pause) {
        // Places are kept rather than buttons, because each try opens the screen anew and the old
        // buttons are gone.
        const std::vector<glm::vec2> places = Places();
        for (const glm::vec2& place : places) {
            Open();
            Witness witness(stage_);
            const auto seen = witness.Look();
            Click(place);
            stage_.Run(pause);
            // This second look also starts to listen to buttons that the first click has brought
            // up; without it their presses would go unheard.
            const auto now = witness.Look();
            // Forgets the first click, so that only the second one is judged below.
            witness.clicked.clear();
            Click(place);
            for (const auto& button : witness.clicked) {
                const auto known = button ? seen.find(button.Get()) : seen.end();
                if (!button) continue;
                if (known == seen.end()) {
                    // A button that was there before is a fault only if its words have changed and
                    // it is marked OnlyByHand: "Buy 50 " that turned into "Buy 80 " would pay
                    // another price than the one he saw.
                    Fail(*button.Get(), "the second click presses it, which has just come up");
                } else if (now.contains(button.Get()) && now.at(button.Get()) != known->second &&
                           button->Object().Get<OnlyByHand>()) {
                    Fail(*button.Get(), "the second click pays for \"" + now.at(button.Get()) +
                                            "\" and not for \"" + known->second + "\"");
                }
            }
            Close();
        }
    }

    std::vector<std::string> faults;

  private:
    void Open() {
        row_.open(stage_, data_);
        // Comes after the row has opened, to catch listeners that it added, and before time runs.
        stage_.Session().Get<LoadLevelSignal>().RemoveAll();  // he stays here
        stage_.Run(row_.seconds);
    }
    void Close() {
        stage_.engine.scenes.Load(kBlankScene);
        stage_.Clear();
        stage_.engine.Create("camera").Add<Camera>();
    }

    std::vector<glm::vec2> Places() {
        Open();
        std::vector<glm::vec2> places;
        {
            // The inner block ends the Witness before the screen is closed. The places come in the
            // order of the buttons' addresses, which may differ from run to run.
            Witness witness(stage_);
            for (const auto& [button, text] : witness.Look()) {
                places.push_back(MiddleOf(*button));
            }
        }
        Close();
        return places;
    }

    void Click(glm::vec2 place) {
        // Down and up get a frame each, so a click takes two frames of a sixtieth of a second.
        for (const auto kind : {WindowEvent::Kind::PointerDown, WindowEvent::Kind::PointerUp}) {
            stage_.engine.input.incoming.push_back({.kind = kind, .position = place});
            stage_.engine.RunFrame(1 / 60.0);
        }
    }

    std::vector<int> Purse() {
        const PlayerMonies& monies = stage_.Session().Get<UserProfile>().Profile.Monies;
        return {monies.Get(1u), monies.Get(2u)};
    }
    // Weak pointers, so that StrikeKeys can still ask after dialogs that the key has destroyed.
    std::vector<Weak<QZBaseDialog>> OpenDialogs() {
        std::vector<QZBaseDialog*> found;
        stage_.Ui().GameUi().DialogLayer().FindAll(found);
        return {found.begin(), found.end()};
    }

    void Fail(const Component& on, const std::string& what) {
        faults.push_back(std::string(GetHierarchicalPath(on.Object())) + ": " + what);
    }

    const TourRow& row_;
    TourStage& stage_;
    const TourData data_;
};

}  // namespace

std::vector<std::string> FindFaultsOfPresses(const TourRow& row, TourStage& stage, TourData data) {
    Presser presser(row, stage, data);
    presser.StrikeKeys();
    // 0.05 seconds stand for a double click, 0.3 for an impatient second one. The faults of both
    // pauses add up with those of the keys, so the same one may appear twice.
    for (const double pause : {0.05, 0.3}) presser.ClickTwice(pause);
    return presser.faults;
}

}  // namespace grindle
