#pragma once

#include <optional>
#include <string>

#include "config/gameplay/enums.h"
#include "config/transfer/match.h"
#include "foundation/math/fvector.h"

namespace grindle {

class BufferIO;
class TesselRoot;

// The payloads of the messages that players send into the frames, read and checked as a whole
// before anything of them counts: a message that throws here does nothing, for every participant.

struct JoinTeamMessage {
    int team;
    std::string varnel;
    Box<WorldPlayerTO> player;  // left out when the participants know the account already
    JoinTeamMessage(BufferIO& input, TesselRoot& root);
};

// Messages with an index may be sent again after a lost connection, with the same index.
struct ChooseHeroMessage {
    uint32_t index;
    Box<CharacterTO> hero;
    bool debugMode;
    ChooseHeroMessage(BufferIO& input, TesselRoot& root);
};

struct StateHash {
    int frame;
    int hash;
};

struct ControlHeroMessage {
    FVector position;  // where the sender saw the hero
    FVector direction;
    WeaponTypeAssignment aimingWeapon;
    FVector aim;
    uint32_t frame;
    std::optional<StateHash> hash;  // rides on every 30th
    ControlHeroMessage(BufferIO& input, TesselRoot& root);

    // The frame in one byte, by which senders remember when a message went out.
    uint32_t FrameByte() const { return frame % 255; }
};

struct UseWeaponMessage {
    uint32_t index;
    WeaponTypeAssignment weapon;
    FVector from;
    FVector to;
    int startedFrame;
    UseWeaponMessage(BufferIO& input, TesselRoot& root);
};

struct HoldWeaponMessage {
    uint32_t index;
    WeaponTypeAssignment weapon;
    FVector facing;
    HoldWeaponMessage(BufferIO& input, TesselRoot& root);
};

struct TeamWeaponMessage {
    uint32_t index;
    FVector to;
    int startedFrame;
    TeamWeaponMessage(BufferIO& input, TesselRoot& root);
};

struct StateHashMessage : StateHash {
    StateHashMessage(BufferIO& input, TesselRoot& root);
};

struct EmoteMessage {
    uint32_t emoteId;
    int entityUid;
    EmoteMessage(BufferIO& input, TesselRoot& root);
};

struct CheatMessage {
    uint32_t command;
    CheatMessage(BufferIO& input, TesselRoot& root);
};

struct NodeMessage {
    int nodeUid;
    NodeMessage(BufferIO& input, TesselRoot& root);
};

struct RelayJoinMessage {
    Box<WorldPlayerTO> player;  // none where the relay does not know its players
    RelayJoinMessage(BufferIO& input, TesselRoot& root);
};

}  // namespace grindle
