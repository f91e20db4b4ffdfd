#pragma once

namespace grindle {

class Input;
class SceneObject;
class UIAnimSequencer;

// Rows that appear one after the other: each fades and grows in when it is its turn.
void RevealTableItem(SceneObject& item, int index, float revealTimeSecs, float delaySecsPerItem,
                     float initialDelay = 0);

// Leaves it to code to play the sequencer.
void DisableAutoActivation(UIAnimSequencer* sequencer);

// Whether a finger or the mouse is down, wherever it points: to let what is shown run faster.
bool IsPointerDown(const Input& input);

}  // namespace grindle
