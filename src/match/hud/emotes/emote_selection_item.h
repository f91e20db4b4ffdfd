#pragma once

#include "uikit/controls/button_symbol.h"
#include "worldview/overlays/emote_item.h"

namespace grindle {

// All buttons for emotes wait together after one was sent.
class EmoteCooldown : public Live {
  public:
    void Inject(Container& scope);
    // Lets all of them wait for so many seconds.
    void Start(float seconds);
    float TimeLeft() const;
    float PartLeft() const;

  private:
    const Engine* engine_ = nullptr;
    float waitTime_ = 0;
    double unlockTime_ = 0;
};

// A button for an emote, or for a kind of them.
class EmoteSelectionItem : public Component, public PressHandler, public HoverHandler {
  public:
    EmoteItem* emoteItem = nullptr;
    ButtonSymbol* btn = nullptr;
    UiImage* waitProgress = nullptr;
    EmoteItem* aboveThumb = nullptr;  // the same emote above, while a finger hides it

    Signal<EmoteSelectionItem&> Pressed;
    Signal<EmoteSelectionItem&> Entered;
    // The button was let go by the pointer that pressed it, wherever that is by now.
    Signal<EmoteSelectionItem&, const PointerEvent&> Released;

    void Populate(const EmoteTemplate& emote);
    const EmoteTemplate* Emote() const { return emoteItem ? emoteItem->Emote() : nullptr; }
    bool IsUnderPointer() const { return isUnderPointer_; }

    void Inject(Container& scope) override;
    void OnUpdate() override { ShowWait(); }
    void OnDisable() override { SetUnderPointer(false); }
    void OnPress(const PointerEvent&) override { Pressed.Dispatch(*this); }
    void OnRelease(const PointerEvent& event) override { Released.Dispatch(*this, event); }
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent&) override { SetUnderPointer(false); }

    static constexpr auto Fields() {
        using E = EmoteSelectionItem;
        return FieldsOf<&E::emoteItem, &E::btn, &E::waitProgress, &E::aboveThumb>();
    }

  private:
    void ShowWait() const;
    void SetUnderPointer(bool isUnder);

    const EmoteCooldown* cooldown_ = nullptr;
    bool isUnderPointer_ = false;
};

}  // namespace grindle
