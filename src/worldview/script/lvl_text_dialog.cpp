/*
 * Shows the text of a dialog node, at once or typed in by a routine. A request for removal is only
 * noted in a flag, and the next update closes the dialog, with a fade if one can be started.
 */
#include "worldview/script/lvl_text_dialog.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/engine.h"
#include "foundation/text/qz_lang.h"
#include "simulation/level/nodes/view_nodes.h"

namespace grindle {
namespace {

bool BeginsCharacter(char byte) {
    // In UTF-8 the bytes after the first of a character have the form 10xxxxxx; all others begin
    // one.
    return (static_cast<unsigned char>(byte) & 0xC0) != 0x80;
}

std::string_view FirstCharacters(std::string_view text, int count) {
    size_t end = 0;
    for (; end < text.size(); ++end) {
        // Stops at the start of the character after the last wanted one, so none is cut: two
        // characters of "né!" are three bytes.
        if (BeginsCharacter(text[end]) && count-- == 0) break;
    }
    return text.substr(0, end);
}

}  // namespace

void LvlTextDialog::OnWake() {
    if (!fadeOut) return;
    fadeOut->ActivationStyle = ActivationStyles::None;
    fadeOut->OnSequenceComplete.Add(Bind<&LvlTextDialog::FadedOut>(this));
}

void LvlTextDialog::Populate(LvlActTextDialogNode& node) {
    removal_ = Connection(node.RemoveTriggered, Bind<&LvlTextDialog::OnRemoveTriggered>(this));
    if (!text) return;
    // A routine left from an earlier call would go on writing its old text over the new one.
    if (const TaskletPtr typing = std::exchange(typing_, nullptr)) typing->Stop();
    const std::string& id = node.NodeTemplate.text;
    const std::string whole = QZLang::Tran(id, id);
    text->SetText(animateTextIn ? "" : whole);
    if (animateTextIn) typing_ = StartRoutine(TypeIn(whole));
}

Routine LvlTextDialog::TypeIn(std::string whole) {
    constexpr float kDelay = 0.5f;
    const auto length = static_cast<float>(std::ranges::count_if(whole, BeginsCharacter));
    co_await Seconds{kDelay};
    for (float progress = 0; progress < 1;) {
        co_await NextFrame{};
        // Capped at 1 so that the last pass shows the whole text. Progress follows time, not
        // length: at 0.25, 10 of 40 characters are seen.
        progress = std::min(1.0f, progress + GetEngine().time.delta);
        text->SetText(FirstCharacters(whole, static_cast<int>(std::lrint(progress * length))));
    }
}

void LvlTextDialog::OnUpdate() {
    if (std::exchange(removed_, false)) Close();
}

void LvlTextDialog::Close() {
    removal_.Disconnect();
    // Without a fade, or when it does not start, nothing would end the dialog later, so it goes at
    // once.
    if (!fadeOut || !fadeOut->OnTriggerSequence()) Object().Destroy();
}

}  // namespace grindle
