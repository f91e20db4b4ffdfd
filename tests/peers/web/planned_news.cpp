/*
 * Adds a fixed set of news stories to a database, dated relative to the time that the caller
 * gives. The stories are written as JSON and read at each call, then each gets its start and end
 * before it is appended. Stories that the database already holds stay in front of them.
 */
#include "peers/web/planned_news.h"

#include "config/social/news.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

constexpr int64_t kHour = 3'600'000;

// The literal ends at the first closing bracket that a double quote follows, so no text in it may
// end with a bracket. PlanNews finds the story "old" by its id, so that id must stay as it is.
constexpr const char* kPlans = R"({"stories": [
  {"id": "old", "status": "Live", "template_id": "default", "items": [
    {"languageCode": "en", "headerText": "Yesterday's fair", "bodyText": "It was loud."}]},
  {"id": "preview", "status": "Preview", "template_id": "default", "items": [
    {"languageCode": "en", "headerText": "Not out yet", "bodyText": "Only developers read this."}]},
  {"id": "veterans", "status": "Live", "template_id": "default",
   "customData": {"_type": "BrambleNewsFeedStoryData", "requirement": {"requirements": [
     {"_type": "RequireDivision", "division_id": "copper-3"}]}},
   "items": [{"languageCode": "en", "headerText": "For old hands", "bodyText": "You know it all."}]},
  {"id": "sela", "status": "Live", "template_id": "hero",
   "customData": {"_type": "BrambleNewsFeedStoryData", "heroCard_id": 3},
   "items": [
    {"languageCode": "de", "headerText": "Sela ist da", "thumbnailText": "Sela ist da"},
    {"languageCode": "en", "headerText": "Sela is here", "thumbnailText": "Sela is here",
     "bodyText": "She brings light to the Foundry.", "callToActionButtonText": "Meet her",
     "callToActionMacros": ["dialog:heroes"]}]},
  {"id": "fair", "status": "Live", "template_id": "default", "pinned": true,
   "customData": {"_type": "BrambleNewsFeedStoryData", "mainMenuHeroCards_id": [4]},
   "items": [
    {"languageCode": "en", "headerText": "The fair", "thumbnailText": "The fair is in town",
     "bodyText": "Five matches, and your points add up. Will you come?",
     "storyImageAsset_id": "news/pictures/scrapyard",
     "thumbnailImageAsset_id": "news/pictures/scrapyard", "callToActionButtonText": "To the arenas",
     "callToActionMacros": ["dialog:arenas"]}]},
  {"id": "storm", "status": "Live", "template_id": "of-tomorrow", "popup": true, "items": [
    {"languageCode": "en", "headerText": "A storm is coming", "thumbnailText": "A storm is coming",
     "bodyText": "Bring a hat.", "storyImageAsset_id": "news/pictures/millpond",
     "thumbnailImageAsset_id": "news/pictures/millpond"}]}]})";

}  // namespace

void PlanNews(NewsConfig& news, int64_t nowMs) {
    // Refuse turns a misspelled member into an exception, where it would otherwise be skipped
    // without a word.
    auto plans = TesselJson::Deserialize<NewsConfig>(kPlans, TesselJson::Unknown::Refuse);
    int64_t start = nowMs - 24 * kHour;
    for (auto& story : plans->stories) {
        // The start moves on by an hour before it is used, so the first story began 23 hours ago
        // and the sixth 18 hours ago. No two share a start, and list order is also time order.
        story->startTimeMsecs = start += kHour;
        story->endTimeMsecs = story->id == "old" ? nowMs - kHour : nowMs + 24 * kHour;
        news.stories.push_back(story);
    }
}

}  // namespace grindle
