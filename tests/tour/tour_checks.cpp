/*
 * Finds faults in the UI by measuring it and by asking what a press would meet, without pressing
 * anything. FindFaultsOfPicture gathers the canvases of both scenes and hands them to one Checker,
 * which measures the texts and then tries points on the controls. Boxes are measured in local
 * units but the screen in pixels, so places go through PointToWorld before the two are compared.
 * FindCoveredWords works apart from that: it takes labels from the layers of one root and compares
 * where their letters stand.
 */
#include "tour/tour_checks.h"

#include <cmath>
#include <span>

#include "engine/frame/engine.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/selectable.h"
#include "engine/ui/events/event_system.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/ui_rect.h"
#include "gameui/guidance/lightbox_tutorial_overlay.h"
#include "gameui/root/game_root_ui.h"
#include "gameui/texts/full_text_ui.h"
#include "match/controls/button_control_item.h"
#include "match/hud/level/level_hud.h"
#include "match/lessons/tutorial_entity_pointer.h"
#include "menus/social/side_bar_dragger.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/controls/button_symbol.h"
#include "uikit/dialogs/qz_ui_dialogs.h"
#include "uikit/tracking/qz_ui_world_tracker.h"

namespace grindle {
namespace {

constexpr float kTolerance = 1;  // units, or pixels
// The smallest sizes on a phone of 6.5 inches, in units: letters of 1.6 and places for a thumb of 7
// millimetres.
constexpr float kSmallestText = 17;
constexpr float kSmallestReach = 74;

// A group with alpha 0 hides all below it, so the walk goes from the graphic's own object up to
// the top. Anything above 0 counts as seen, however faint.
bool IsSeen(const Graphic& graphic) {
    if (graphic.Alpha() <= 0 || !graphic.Running()) return false;
    for (const SceneObject* at = &graphic.Object(); at; at = at->Parent()) {
        const auto* group = at->Get<CanvasGroup>();
        if (group && group->alpha <= 0) return false;
    }
    return true;
}

// Where the letters of a label stand.
Rect OnScreen(const Label& label) {
    const UiRect& rect = *label.Object().Get<UiRect>();
    const glm::vec2 box = rect.Size();
    const glm::vec2 needed(label.Wish(0).preferred, label.Wish(1).preferred);
    // Only a label that wraps or shrinks is held to the width of its box. Others keep their full
    // width and stick out.
    const bool fills = needed.x > box.x && (label.Style().wraps || label.Style().shrinks);
    // The y of the style is turned round: 0 puts the letters at the upper end of the area's range,
    // 1 at the lower one.
    const glm::vec2 align(label.Style().align.x, 1 - label.Style().align.y);
    const glm::vec2 size(fills ? box.x : needed.x, needed.y);
    // Also right when the text is larger than its box: 140 needed in 100, aligned at 0.5, starts
    // 20 before the box and ends 20 behind it.
    const glm::vec2 from = rect.Area().min + (box - size) * align;
    const Transform& place = label.Object().transform;
    return {glm::vec2(place.PointToWorld(glm::vec3(from, 0))),
            glm::vec2(place.PointToWorld(glm::vec3(from + size, 0)))};
}

// The letters without what lines keep free above and below them.
Rect LettersOf(const Label& label) {
    constexpr float kFree = 0.2f;
    const Rect area = OnScreen(label);
    // The height on the screen divided by the preferred one is the scale of the label. Letters of
    // size 30 at scale 2 lose 0.2 * 30 * 2 = 12 at each end. The division needs a text with some
    // height, and FindCoveredWords drops empty labels before it comes here.
    const float free = kFree * label.Style().size * area.Height() / label.Wish(1).preferred;
    return {area.min + glm::vec2(0, free), area.max - glm::vec2(0, free)};
}

// Collects faults over as many calls as its owner makes. The size of the screen is read once, in
// the constructor, so a Checker should not outlive a change of it.
class Checker {
  public:
    explicit Checker(Engine& engine)
        : engine_(engine), screen_{{0, 0}, glm::vec2(engine.stage.screen.size)} {}

    void CheckTexts(const SceneObject& top) {
        std::vector<Label*> labels;
        top.FindAll(labels);
        for (const Label* label : labels) {
            if (IsSeen(*label) && !label->Text().empty()) CheckText(*label);
        }
    }

    void CheckControls(const SceneObject& top) {
        std::vector<PressHandler*> controls;
        top.FindAll(controls);
        // PressHandler is not itself a Component, so this casts across to the other base. A
        // handler that is no component would throw std::bad_cast.
        for (PressHandler* control : controls) CheckControl(dynamic_cast<Component&>(*control));
    }

    std::vector<std::string> faults;

  private:
    void CheckText(const Label& label) {
        if (label.Style().size < kSmallestText) Add(label, "\"" + label.Text() + "\" is too small");
        const UiRect& rect = *label.Object().Get<UiRect>();
        const glm::vec2 needed(label.Wish(0).preferred, label.Wish(1).preferred);
        const glm::vec2 box = rect.Size();
        // A label that wraps or shrinks is as wide as its box, unless a word alone is wider.
        const bool wraps = label.Style().wraps || (label.Style().shrinks && needed.x > box.x);
        const char* const kNames[] = {" wider", " higher"};
        // Axis 0 is the width, which is left out for labels that wrap; axis 1 is the height. A
        // text that needs 104.4 in a box of 100 is reported as 4 wider.
        for (int axis = wraps ? 1 : 0; axis < 2; ++axis) {
            const float over = needed[axis] - box[axis];
            if (over <= kTolerance) continue;
            Add(label, "\"" + label.Text() + "\" is " + std::to_string(std::lround(over)) +
                           kNames[axis] + " than its box");
        }
        // What a mask cuts off may well lie outside the screen, as in a long list. The box was
        // still checked above.
        if (GetComponentInParents<Mask>(label.Object(), true)) return;
        if (GetComponentInParents<QZUIWorldTracker>(label.Object(), true))
            return;  // texts that follow a hero may leave the screen
        const Rect letters = OnScreen(label);
        // Here the tolerance is in pixels, as OnScreen has already left the units of the label.
        const Rect seen = screen_.Grown(kTolerance);
        if (!seen.Contains(letters.min) || !seen.Contains(letters.max)) {
            Add(label, "\"" + label.Text() + "\" leaves the screen");
        }
    }

    // Reports at most one fault from the places it tries and stops there. The reach of thumbs is
    // looked at only for controls that passed all of them.
    void CheckControl(const Component& control) {
        // Controls for thumbs are left out: they have half of the screen each, below all that lies
        // there.
        if (dynamic_cast<const ButtonControlItem*>(&control)) return;
        const SceneObject& object = control.Object();
        const auto* rect = object.Get<UiRect>();
        const auto* selectable = dynamic_cast<const Selectable*>(&control);
        const bool works = selectable ? selectable->Works() : IsInteractable(object);
        if (!control.Running() || !rect || !works) return;
        // Buttons are pressed near their corners, too: what lies over half of it or beyond the edge
        // is in the way as well.
        constexpr glm::vec2 kPlaces[] = {
            {0.5f, 0.5f}, {0.1f, 0.1f}, {0.1f, 0.9f}, {0.9f, 0.1f}, {0.9f, 0.9f}};
        // Sticks are only tried at their middle: they take what their buttons leave.
        const bool isButton = selectable || object.Get<ButtonSymbol>();
        // The middle has to stay first in kPlaces, since sticks try just that one.
        for (const glm::vec2& place : std::span(kPlaces).first(isButton ? 5 : 1)) {
            // Places are shares of the area: 0.1 of a button 200 wide is 20 units from its edge.
            const glm::vec2 local = rect->Area().min + rect->Area().Size() * place;
            const glm::vec2 point = object.transform.PointToWorld(glm::vec3(local, 0));
            // Must come before the test against the screen: a row that is scrolled out may lie
            // beyond the edge and is no fault.
            if (IsScrolledAway(object, point)) continue;
            if (!screen_.Contains(point)) return Add(control, "it leaves the screen");
            const SceneObject* reached = Press(point);
            // A smaller button on this one may take the press, but a parent or a neighbour may
            // not.
            if (reached == &object || (reached && IsPartOf(*reached, object))) continue;
            // Compares addresses, so the loop has to go over kPlaces by reference; with a copy the
            // middle would never be recognised.
            const char* const where = &place == &kPlaces[0] ? "at its middle" : "near a corner";
            return Add(control, std::string("a click ") + where + " reaches " +
                                    (reached ? reached->name : std::string("nothing")));
        }
        const glm::vec2 middle = object.transform.PointToWorld(glm::vec3(rect->Area().Centre(), 0));
        const bool isForFights = GetComponentInParents<LevelHud>(object, true);
        if (isForFights && !IsScrolledAway(object, middle)) CheckReach(control, middle);
    }

    // Whether a list has scrolled the object out of sight.
    static bool IsScrolledAway(const SceneObject& object, glm::vec2 point) {
        const auto* mask = GetComponentInParents<Mask>(object, false);
        const auto* window = mask ? mask->Object().Get<UiRect>() : nullptr;
        // The point is taken back into the local space of the mask, so its scale and position need
        // no extra care. Without a mask nothing counts as scrolled away.
        return window &&
               !window->Area().Contains(mask->Object().transform.PointToLocal(glm::vec3(point, 0)));
    }
    // Finds the graphic at the pixel and climbs to the nearest object that handles presses, as a
    // label or an icon usually lies on top of its button. Null means that no graphic was met or
    // that nothing above it listens.
    const SceneObject* Press(glm::vec2 pixel, bool byFinger = false) const {
        const Graphic* met = engine_.ui.Find(pixel, byFinger);
        const SceneObject* reached = met ? &met->Object() : nullptr;
        while (reached && !reached->Get<PressHandler>()) reached = reached->Parent();
        return reached;
    }
    // Whether one object is a part of the other: buttons may have smaller ones on them.
    static bool IsPartOf(const SceneObject& part, const SceneObject& object) {
        // Starts at the parent, so an object is no part of itself; callers compare the two first.
        for (const SceneObject* at = part.Parent(); at; at = at->Parent()) {
            if (at == &object) return true;
        }
        return false;
    }

    // Checks controls that thumbs press during a fight.
    void CheckReach(const Component& control, glm::vec2 middle) {
        const SceneObject& object = control.Object();
        // Half of the reach less one unit, in pixels: 37 - 1 = 36 units are 18 pixels at a scale
        // of 0.5. The unit less keeps the points inside a control of exactly the smallest size.
        const float far =
            (kSmallestReach / 2 - 1) * GetComponentInParents<Canvas>(object, true)->Scale();
        for (const glm::vec2 way :
             {glm::vec2(-1, 0), glm::vec2(1, 0), glm::vec2(0, -1), glm::vec2(0, 1)}) {
            // Stricter than the clicks above: a part of the control does not count, and each of
            // the four sides that fails adds a fault of its own.
            if (Press(middle + way * far, true) != &object) Add(control, "a thumb misses it");
        }
    }

    void Add(const Component& component, const std::string& problem) {
        faults.push_back(GetHierarchicalPath(component.Object()) + ": " + problem);
    }

    Engine& engine_;
    const Rect screen_;
};

}  // namespace

// Texts are checked on each canvas, even while input is locked. Controls are checked only from the
// object in front, if there is one.
std::vector<std::string> FindFaultsOfPicture(Engine& engine) {
    std::vector<Canvas*> canvases;
    for (const Scene* scene : {&engine.scenes.Current(), &engine.scenes.Lasting()}) {
        for (const SceneObject* object : scene->Objects()) object->FindAll(canvases);
    }
    Checker checker(engine);
    for (const Canvas* canvas : canvases) {
        const SceneObject& top = canvas->Object();
        checker.CheckTexts(top);
        const auto* root = top.Get<GameRootUI>();
        // While the root locks input no control can be reached, so each would be reported.
        if (root && root->InteractionLocked()) continue;
        // Controls behind a dialog, a lightbox or a drawer are out of reach, and have to be.
        const auto* lightbox = root ? top.FindFirst<LightboxTutorialOverlay>() : nullptr;
        const Component* front = lightbox && lightbox->IsInFront() ? lightbox : nullptr;
        // The first that applies wins: a lightbox in front, then the current dialog, then an open
        // drawer. With none of them the whole canvas is checked.
        if (root && !front) front = root->Dialogs().CurrentDialog();
        const auto* drawer = root && !front ? top.FindFirst<SideBarDragger>() : nullptr;
        if (drawer && drawer->IsOpen()) front = drawer;
        checker.CheckControls(front ? front->Object() : top);
    }
    // A member of a local object is not moved by a plain return, so the move is spelled out.
    return std::move(checker.faults);
}

std::vector<std::string> FindCoveredWords(const GameRootUI& root) {
    constexpr float kBig = 25;
    std::vector<Label*> labels;
    // A dialog covers all that lies behind it, but announcements may come in front, too.
    root.DialogLayer().FindAll(labels);
    // Of the dialog layer only announcements stay. This has to run before the other layers are
    // added, or their labels would be thrown out as well.
    std::erase_if(labels, [](const Label* label) {
        return !GetComponentInParents<FullTextOverlay>(label->Object(), true);
    });
    for (const SceneObject* layer : {&root.BottomLayer(), &root.HudLayer()}) layer->FindAll(labels);
    std::erase_if(labels, [](const Label* label) {
        return !IsSeen(*label) || label->Text().empty() ||
               GetComponentInParents<QZUIWorldTracker>(label->Object(), true) ||
               GetComponentInParents<TutorialEntityPointer>(label->Object(), true);
    });
    std::vector<std::string> covered;
    for (const Label* word : labels) {
        // Small words are not asked about, but they stay in the list and can still be what lies on
        // a big one. Two big words that overlap are reported twice, once from each side.
        if (word->Style().size < kBig) continue;
        const Rect letters = LettersOf(*word);
        // The first match in the order of the list is named; further ones are not reported.
        const auto lies = std::ranges::find_if(labels, [&](const Label* other) {
            return other != word && !LettersOf(*other).Intersection(letters).Empty();
        });
        if (lies == labels.end()) continue;
        covered.push_back("\"" + word->Text() + "\" and \"" + (*lies)->Text() + "\" (" +
                          GetHierarchicalPath((*lies)->Object()) + ")");
    }
    return covered;
}

}  // namespace grindle
