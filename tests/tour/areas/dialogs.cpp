#include "gameui/dialogs/basic_dialog.h"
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

const TourArea kArea("dialogs", {{"message", OpenMessage}});

}  // namespace
}  // namespace grindle
