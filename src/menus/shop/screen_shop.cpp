#include "menus/shop/screen_shop.h"

#include <algorithm>

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/meta/levelling.h"
#include "config/meta/shop.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "foundation/logging/logger.h"
#include "gameui/utils/reveal.h"
#include "menus/shop/shop_item_ui.h"
#include "menus/shop/shop_offers.h"
#include "meta/ads/video_ads_helper.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_shop_card_rotations.h"
#include "meta/economy/requirements.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/root/stretch.h"

namespace grindle {
namespace {

constexpr float kRevealDelay = 0.15f;

const ScenoAsset* FindWidget(const ShopItemTemplate& item, const UIShopItems& widgets,
                             PlayerProfile& profile) {
    if (dynamic_cast<const GachaBoxShopItemTemplate*>(&item)) return widgets.gachaBox();
    if (dynamic_cast<const VideoAdShopItemTemplate*>(&item)) return widgets.videoAd();
    if (!dynamic_cast<const CardRotationShopItemTemplate*>(&item)) return nullptr;
    const bool isMet = Requirements::IsRequirementsMet(profile, item.requirement.Get());
    return isMet ? widgets.rotatingCard() : widgets.rotatingCardLocked();
}

}  // namespace

void ScreenShop::OnWake() {
    ScreenBase::OnWake();
    HideIfParented(categoryPrototype);
}

void ScreenShop::Inject(Container& scope) {
    ScreenBase::Inject(scope);
    scope.Get(assets_, user_, videos_, screenChanged_, refresh_);
}

void ScreenShop::MovedToTop() {
    ScreenBase::MovedToTop();
    if (currentCategory_) {
        RefreshItems();
    } else {
        EnsureCategoriesPopulated();
    }
    refreshes_ = Connection(*refresh_, Bind<&ScreenShop::RefreshItems>(this));
}

void ScreenShop::MovedToQueue() {
    ScreenBase::MovedToQueue();
    refreshes_ = {};
}

void ScreenShop::SetCustomScreenLaunchData(const ScreenLaunchData& data) {
    const auto* currency = std::get_if<const CurrencyTemplate*>(&data);
    if (!currency) return;
    EnsureCategoriesPopulated();
    const auto related = std::ranges::find_if(categories_, [&](const ShopCategoryItem* tab) {
        return tab->ShopCategory->relatedCurrency() == *currency;
    });
    if (related != categories_.end()) return SetCategory(**related);
    Logger::Warn("Could not found shop category related to currency", (*currency)->idLabel);
}

// --- Categories

void ScreenShop::EnsureCategoriesPopulated() {
    if (currentCategory_ || !categoriesContainer || !categoryPrototype) return;
    std::vector<const ShopCategoryTemplate*> sorted;
    for (const auto& category : gameConfig_->Data().shopCategories) sorted.push_back(&*category);
    std::ranges::sort(sorted, {}, [](const ShopCategoryTemplate* category) {
        return std::pair(category->ordering, std::string_view(category->id));
    });
    for (const ShopCategoryTemplate* category : sorted) {
        auto* tab = assets_->InstantiateInjected(categoryPrototype, categoriesContainer);
        tab->Populate(*category);
        tab->Clicked.Add(Bind<&ScreenShop::OnCategoryClicked>(this));
        RevealTableItem(tab->Object(), static_cast<int>(categories_.size()), itemRevealSecs,
                        itemRevealDelaySecs, kRevealDelay);
        categories_.push_back(tab);
    }
    if (!categories_.empty()) SetCategory(*categories_.front());
}

void ScreenShop::OnCategoryClicked(ButtonSymbol& button) {
    SetCategory(static_cast<ShopCategoryItem&>(button));
}

void ScreenShop::SetCategory(ShopCategoryItem& category) {
    if (&category == currentCategory_) return;
    if (currentCategory_) currentCategory_->SetInteractivity(Interactivities::Enabled);
    if (itemsOverlay_) itemsOverlay_->Destroy();
    currentCategory_ = &category;
    category.SetInteractivity(Interactivities::Disabled);
    if (const ScenoAsset* overlay = category.ShopCategory->itemsOverlayPrototype()) {
        itemsOverlay_ = assets_->LoadAndInstantiate(overlay, overlayArea ? overlayArea : &Object());
        UiRect* rect = itemsOverlay_ ? itemsOverlay_->Get<UiRect>() : nullptr;
        if (rect) StretchToParent(*rect);
    }
    RefreshItems();
    if (auto screen = GetScreenInfo()) {
        screen->ScreenName += "-" + category.ShopCategory->name;
        screenChanged_->Dispatch(*screen);
    }
}

// --- Offers

// Offers are looked at again and again: videos come and go with their service, and what the player
// gets may open an offer.
void ScreenShop::OnUpdate() {
    if (currentCategory_ && FindOffers() != offers_) RefreshItems();
}

std::vector<ScreenShop::Offer> ScreenShop::FindOffers() const {
    const GameConfig& config = gameConfig_->Data();
    std::vector<Offer> offers;
    for (const auto& item : config.shopItems) {
        const bool isHere = item->category_id == currentCategory_->ShopCategory->id;
        if (!isHere || !IsOffered(*item, user_->Profile, *videos_)) continue;
        offers.push_back({item.Get(), FindWidget(*item, ShopUiOf(config), user_->Profile)});
    }
    return offers;
}

void ScreenShop::RefreshItems() {
    if (!currentCategory_) return;
    for (SceneObject* old : std::exchange(items_, {})) old->Destroy();
    offers_ = FindOffers();
    for (const Offer& offer : offers_) AddItem(offer);
    // In a low division the cards of a higher one are not for sale, and may still get better.
    const PlayerProfile& profile = user_->Profile;
    const auto isAtBest = [&](const auto* card) { return profile.CharacterCards.IsAtBest(*card); };
    const bool isAllAtBest =
        items_.empty() && SellsCards() && !profile.ShopCardRotations.HasOthers() &&
        std::ranges::all_of(profile.CharacterCards.GetAllOwnedCards(), isAtBest);
    SetActiveIfExists(noItemsMessage, items_.empty() && !isAllAtBest);
    SetActiveIfExists(allAtBestMessage, isAllAtBest);
}

bool ScreenShop::SellsCards() const {
    return std::ranges::any_of(gameConfig_->Data().shopItems, [this](const auto& item) {
        return item->category_id == currentCategory_->ShopCategory->id &&
               dynamic_cast<const CardRotationShopItemTemplate*>(item.Get());
    });
}

void ScreenShop::AddItem(const Offer& offer) {
    auto* widget = assets_->LoadAndInstantiate<ShopItemUi>(offer.widget, itemContainer);
    if (!widget) return Logger::Warn("Nothing shows the shop item", offer.item->id);
    widget->Populate(*offer.item);
    RevealTableItem(widget->Object(), static_cast<int>(items_.size()), itemRevealSecs,
                    itemRevealDelaySecs, kRevealDelay);
    items_.push_back(&widget->Object());
}

}  // namespace grindle
