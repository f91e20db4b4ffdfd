#include "gameui/boxes/gacha_box_dialog.h"

#include "engine/container/container.h"
#include "foundation/text/qz_lang.h"
#include "foundation/text/time_text.h"
#include "foundation/time/server_time.h"
#include "meta/economy/buying_helper.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void GachaBoxDialog::Inject(Container& scope) {
    BaseDialog::Inject(scope);
    scope.Get(buying_, time_);
}

void GachaBoxDialog::OnStart() {
    BaseDialog::OnStart();
    if (buyBtn) buyBtn->Clicked.Add(Bind<&GachaBoxDialog::OnBuyClicked>(this));
}

void GachaBoxDialog::Show(const GachaBoxTemplate& box, std::string_view message) {
    if (boxUi) boxUi->Populate(box);
    if (messageTxt) messageTxt->SetText(message);
    SetActiveIfExists(messageTxt, !message.empty());
    SetActiveIfExists(buyBtn, shown_.Give != nullptr);
    SetActiveIfExists(timeLeftTxt, endTime_.has_value());
}

void GachaBoxDialog::ShowBuyable(const GachaBoxTemplate& box, Offer offer, Bought bought) {
    Sell(std::move(offer), std::move(bought));
    Show(box, "");
}

void GachaBoxDialog::ShowSkippable(const GachaBoxTemplate& box, DateTime endTime, Offer offer,
                                   Bought bought) {
    endTime_ = endTime;
    if (buyBtn) buyBtn->SetText(QZLang::Tran("arena-skip"));
    Sell(std::move(offer), std::move(bought));
    Show(box, "");
}

void GachaBoxDialog::Sell(Offer offer, Bought bought) {
    offer_ = std::move(offer);
    bought_ = std::move(bought);
    ShowOffer();
}

void GachaBoxDialog::ShowOffer() {
    shown_ = offer_();
    if (costSymbol) costSymbol->Set(shown_.Price);
}

void GachaBoxDialog::OnUpdate() {
    if (!endTime_) return;
    const auto left = *endTime_ - time_->GetCurrentTime();
    if (timeLeftTxt) timeLeftTxt->SetText(CreateFriendlyTimeSpanString(left));
    if (left.count() <= 0) return Close();
    ShowOffer();
}

void GachaBoxDialog::OnBuyClicked(ButtonSymbol&) {
    buying_->Buy(shown_, [self = Weak<GachaBoxDialog>(this),
                          bought = bought_](std::shared_ptr<RewardingGroup> rewards) {
        if (!rewards) return;
        if (self) self->Close();
        bought(std::move(rewards));
    });
}

}  // namespace grindle
