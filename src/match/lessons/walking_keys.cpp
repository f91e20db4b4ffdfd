/*
 * Replaces the four direction words in the label's text once, at the start. The keys stand for
 * places: where W sits, a French keyboard has Z. The object must carry a Label, which is
 * dereferenced unchecked.
 */
#include "match/lessons/walking_keys.h"

#include "engine/frame/engine.h"
#include "engine/window/keyboard.h"
#include "foundation/text/qz_lang.h"

namespace grindle {

void WalkingKeys::OnStart() {
    auto& label = *Object().Get<Label>();
    const auto letter = [font = GetEngine().ui.font](Key key) { return LetterOn(key, font); };
    label.SetText(QZLang::ReplaceString(label.Text(), {{"up", letter(Key::W)},
                                                       {"left", letter(Key::A)},
                                                       {"down", letter(Key::S)},
                                                       {"right", letter(Key::D)}}));
}

}  // namespace grindle
