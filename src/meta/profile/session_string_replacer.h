#pragma once

#include "foundation/text/char_replacer.h"

namespace grindle {

class Container;
class GameConfigHandle;
class UserProfile;
struct DeviceFacts;

// The texts that describe player, device and versions, for addresses, mails and lobbies. They are
// as the player wrote them: whoever puts them into an address encodes them.
class StandardSessionStringReplacer {
  public:
    void Inject(Container& scope);
    void SetStandardReplacers(Replacements& texts) const;

  private:
    UserProfile* user_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    const DeviceFacts* device_ = nullptr;
};

}  // namespace grindle
