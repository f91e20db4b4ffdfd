#include "simulation/level/level_rule_messaging.h"

#include <algorithm>

#include "simulation/core/world.h"
#include "simulation/core/world_tasks.h"
#include "simulation/level/level_rules.h"

namespace grindle {

void LevelRuleMessaging::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    for (const auto& message : world.Rules->Rule().messages) messages_.push_back(*message);
    if (messages_.empty()) GenerateDefaultMessages();
    std::stable_sort(messages_.begin(), messages_.end(), [](const auto& a, const auto& b) {
        return a.fromSeconds2dp < b.fromSeconds2dp;
    });
    world.Tasks->Start(Announce(), nullptr);
}

void LevelRuleMessaging::GenerateDefaultMessages() {
    const FixedNumber length = World->Rules->EndTimeFromStart();
    if (length < 60) return;
    for (int left : {60, 30, 10}) {
        LevelRuleMessage message;
        message.fromSeconds2dp = (length - left).To2DecimalPlaces();
        message.text = std::to_string(left) + " seconds remaining!";
        message.sound = "roundEndIn" + std::to_string(left);
        messages_.push_back(std::move(message));
    }
}

Routine LevelRuleMessaging::Announce() {
    co_await NextFrame{};
    for (const LevelRuleMessage& message : messages_) {
        while (World->Rules->TimeSinceStart().To2DecimalPlaces() < message.fromSeconds2dp) {
            co_await NextFrame{};
        }
        MessageTriggered.Dispatch(message);
    }
}

}  // namespace grindle
