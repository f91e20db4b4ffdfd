#include "match/lessons/walking_keys.h"

#include "engine/window/keyboard.h"
#include "foundation/text/qz_lang.h"

namespace grindle {

void WalkingKeys::OnStart() {
    auto& label = *Object().Get<Label>();
    label.SetText(QZLang::ReplaceString(label.Text(), {{"up", LetterOn(Key::W)},
                                                       {"left", LetterOn(Key::A)},
                                                       {"down", LetterOn(Key::S)},
                                                       {"right", LetterOn(Key::D)}}));
}

}  // namespace grindle
