#pragma once

#include <memory>

namespace grindle {

class GameConfigHandle;
class RewardingGroup;
class RootUI;
struct GachaBoxTemplate;

// Shows how a box is opened whose contents the player has been given. They are saved by then.
void OpenBox(const RootUI& ui, GameConfigHandle& config, const GachaBoxTemplate& box,
             std::shared_ptr<RewardingGroup> contents);

}  // namespace grindle
