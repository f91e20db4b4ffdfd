#include "meta/news/news_feeds_manager.h"

#include "app/settings/device_settings.h"
#include "config/meta/cards.h"
#include "config/social/news_story_data.h"
#include "engine/container/container.h"
#include "meta/economy/requirements.h"
#include "meta/profile/user_profile.h"

namespace grindle {

NewsStoryHandle::NewsStoryHandle(QZNewsFeedsManager& parent, const NewsFeedStory& story,
                                 PlayerProfile& profile)
    : QZNewsStoryHandle(parent, story),
      profile_(profile),
      data_(As<BrambleNewsFeedStoryData>(story.customData.Get())) {}

bool NewsStoryHandle::ShouldBeVisibleAt(DateTime timeNow, bool showPreviews) const {
    return QZNewsStoryHandle::ShouldBeVisibleAt(timeNow, showPreviews) &&
           (!data_ || Requirements::IsRequirementsMet(profile_, data_->requirement.Get()));
}

const CharacterCardTemplate* NewsStoryHandle::HeroCardTemplate() const {
    return data_ ? data_->heroCard() : nullptr;
}

std::vector<const CharacterCardTemplate*> NewsStoryHandle::MainMenuHeroCards() const {
    if (!data_) return {};
    std::vector<const CharacterCardTemplate*> cards = data_->mainMenuHeroCards();
    std::erase(cards, nullptr);
    return cards;
}

void NewsFeedsManager::Inject(Container& session) {
    session.Get(device_, user_);
    Init(session.Get<QZNewsConfigHandler>(), session.Get<ServerTime>(), *this);
}

bool NewsFeedsManager::ShowPreviews() const {
    return device_->DebugMode.Get();
}

std::unique_ptr<QZNewsStoryHandle> NewsFeedsManager::CreateHandle(const NewsFeedStory& story) {
    return std::make_unique<NewsStoryHandle>(*this, story, user_->Profile);
}

std::string NewsFeedsManager::Read() const {
    return device_->NewsStoriesSeen.Get();
}
void NewsFeedsManager::Write(const std::string& ids) {
    device_->NewsStoriesSeen.Set(ids);
    device_->Save();  // phones end programs that nobody looks at
}

}  // namespace grindle
