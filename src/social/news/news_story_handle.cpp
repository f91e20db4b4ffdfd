/*
 * Picks what a story shows for the manager's LanguageCode and decides when it is visible. Texts,
 * images and macros come from the item of that language first and then, for that field alone, from
 * the default item. The handle holds references to its manager and story, so both must outlive it.
 */
#include "social/news/news_story_handle.h"

#include <algorithm>

#include "social/news/news_feeds_manager.h"

namespace grindle {
namespace {

bool IsSameLanguage(std::string_view a, std::string_view b) {
    // Only A to Z are folded, so "EN" equals "en"; "en-US" does not equal "en", as the lengths
    // differ.
    const auto small = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
    return std::ranges::equal(a, b, {}, small, small);
}

}  // namespace

bool QZNewsStoryHandle::StorySeen() const {
    return parent_.SeenPersistance().WasStorySeen(*this);
}

bool QZNewsStoryHandle::ShouldBeVisibleAt(DateTime timeNow, bool showPreviews) const {
    using enum NewsFeedStoryStatus;
    const bool isOut = story_.status == Live || (showPreviews && story_.status == Preview);
    // A story without items has nothing to show and stays hidden whatever the time.
    return isOut && !story_.items.empty() && StartTime() <= timeNow && timeNow <= EndTime();
}

const NewsFeedTemplate* QZNewsStoryHandle::GetDisplayTemplate() const {
    if (const NewsFeedTemplate* own = story_.template_()) return own;
    const NewsConfig& packaged = parent_.NewsConfigHandle().BakedConfig();
    const NewsFeedTemplate* known = packaged.GetTemplateById(story_.template_id);
    return known ? known : packaged.GetTemplateById("default");
}

// --- Languages

const NewsFeedStoryItem* QZNewsStoryHandle::FindItem(std::string_view languageCode) const {
    // An unset LanguageCode must not match an item whose own code is empty.
    if (languageCode.empty()) return nullptr;
    const auto found = std::ranges::find_if(story_.items, [&](const auto& item) {
        return item && IsSameLanguage(item->languageCode, languageCode);
    });
    return found == story_.items.end() ? nullptr : found->Get();
}

const NewsFeedStoryItem& QZNewsStoryHandle::Default() const {
    // Static, because references to it and its fields are handed out and must stay valid after the
    // call.
    static const NewsFeedStoryItem kNothing;
    if (const NewsFeedStoryItem* english = FindItem(FallbackLanguage)) return *english;
    return story_.items.empty() || !story_.items[0] ? kNothing : *story_.items[0];
}

const NewsFeedStoryItem& QZNewsStoryHandle::Primary() const {
    const NewsFeedStoryItem* own = FindItem(parent_.LanguageCode);
    return own ? *own : Default();
}

const std::string& QZNewsStoryHandle::Text(std::string NewsFeedStoryItem::*field) const {
    // The fallback goes field by field: an item with a body but an empty header shows its own body
    // under the default item's header.
    const std::string& text = Primary().*field;
    return text.empty() ? Default().*field : text;
}

const ScenoAsset* QZNewsStoryHandle::Asset(AssetGetter getter) const {
    const ScenoAsset* asset = (Primary().*getter)();
    return asset ? asset : (Default().*getter)();
}

const List<std::string>& QZNewsStoryHandle::CallToActionMacros() const {
    const List<std::string>& macros = Primary().callToActionMacros;
    return macros.empty() ? Default().callToActionMacros : macros;
}

}  // namespace grindle
