#include "engine/services/device.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/dialogs/error_dialog.h"
#include "tour/tour.h"

namespace grindle {
namespace {

void OpenMessage(TourStage& stage, TourData data) {
    const RootUI& ui = stage.Ui();
    if (data == TourData::None) {
        ui.ShowDialog("", "", "");
    } else if (data == TourData::Ordinary) {
        ui.ShowDialog("Leave the match?", "A bot goes on for you.", "Leave")->AddButton("Stay");
    } else {
        std::string text;
        while (text.size() < 400) text += "The connection was lost and nobody knows why. ";
        ui.ShowDialog("The match cannot be joined any more", text, "Try it again")
            ->AddButton("Leave the match");
    }
}

void OpenError(TourStage& stage, TourData data) {
    static RecordedDevice device;
    std::string text;
    while (text.size() < 600) text += "The connection was lost and nobody knows why. ";
    const ErrorDialog::Message kMessages[] = {
        {.text = "The game could not be loaded.\n#14"},
        {.text = "Oops"},
        {.text = text, .btnText = "Read what can be done", .actionUrl = "https://example.org"},
    };
    ErrorDialog::Show(stage.engine, stage.program.prototypes, device,
                      kMessages[static_cast<size_t>(data)], nullptr);
}

const TourArea kArea("dialogs", {{"message", OpenMessage, 1, 0.5}, {"error", OpenError}});

}  // namespace
}  // namespace grindle
