/*
 * Turns the bytes of each kind of message into typed fields, with one constructor per kind. A
 * constructor throws on a weapon or an input number that can't be, and WorldIO::TryRead makes a
 * refusal of that, so handlers never see half a message. Only the hash inside a control message
 * may fail without taking the rest along.
 */
#include "simulation/io/frame_messages.h"

#include "foundation/bytes/buffer_io.h"
#include "foundation/core/errors.h"
#include "simulation/core/game_world_utils.h"
#include "simulation/io/players_validation.h"

namespace grindle {
namespace {

WeaponTypeAssignment ReadWeapon(int value) {
    const auto weapon = static_cast<WeaponTypeAssignment>(value);
    // The cast accepts any number, so the check is whether the value has a name in the enum.
    if (TypeOf(weapon).NameOf(value).empty()) {
        throw ArgumentError("Unknown weapon " + std::to_string(value));
    }
    return weapon;
}

// Nobody sends so many inputs, and whoever is told such a number counts on from there.
uint32_t ReadInputNumber(BufferIO& input) {
    constexpr uint32_t kMost = 1 << 30;
    const uint32_t number = input.ReadUint();
    // 1 << 30 itself still passes. The limit leaves room for WorldIO to add its 10,000 without
    // wrapping 32 bits.
    if (number > kMost) throw ArgumentError("No such input " + std::to_string(number));
    return number;
}

// The state hash is no part of what the player does: a broken one costs only itself.
std::optional<StateHash> TryReadHash(BufferIO& input) {
    try {
        const int frame = input.ReadInt();
        return StateHash{frame, input.ReadInt()};
    } catch (const Error&) {
        return {};
    }
}

}  // namespace

// The members of a message are declared, and therefore read, in the order of the bytes.

JoinTeamMessage::JoinTeamMessage(BufferIO& input, TesselRoot& root) : team(input.ReadInt()) {
    // Either way varnel gets set; player stays null when only the varnel was sent.
    if (input.ReadBool()) {
        varnel = input.ReadString();
    } else {
        player = FromBytes<WorldPlayerTO>(input.ReadSizedBytes(), &root);
        varnel = player->varnel;
    }
}

ChooseHeroMessage::ChooseHeroMessage(BufferIO& input, TesselRoot& root)
    : index(ReadInputNumber(input)),
      hero(FromBytes<CharacterTO>(input.ReadSizedBytes(), &root)),
      debugMode(input.ReadBool()) {}

ControlHeroMessage::ControlHeroMessage(BufferIO& input, TesselRoot&)
    : position(GameWorldUtils::ReadPosition(input)),
      direction(GameWorldUtils::ReadFacing(input)),
      aimingWeapon(ReadWeapon(input.ReadByte())) {
    // The aim is in the bytes only when a weapon is being aimed. Reading it regardless would take
    // the bytes of the frame number.
    if (aimingWeapon != WeaponTypeAssignment::None) aim = GameWorldUtils::ReadFacing(input);
    frame = input.ReadUint();
    // Needs the frame read just above. The hash comes last, so nothing after it can be misread
    // when it is broken.
    if (PlayersValidation::IsValidationHashSendControl(FrameByte())) hash = TryReadHash(input);
}

UseWeaponMessage::UseWeaponMessage(BufferIO& input, TesselRoot&)
    : index(ReadInputNumber(input)),
      weapon(ReadWeapon(input.ReadInt())),
      from(GameWorldUtils::ReadPosition(input)),
      to(GameWorldUtils::ReadPosition(input)),
      startedFrame(input.ReadInt()) {}

HoldWeaponMessage::HoldWeaponMessage(BufferIO& input, TesselRoot&)
    : index(ReadInputNumber(input)),
      weapon(ReadWeapon(input.ReadInt())),
      facing(GameWorldUtils::ReadFacing(input)) {}

TeamWeaponMessage::TeamWeaponMessage(BufferIO& input, TesselRoot&)
    : index(ReadInputNumber(input)),
      to(GameWorldUtils::ReadPosition(input)),
      startedFrame(input.ReadInt()) {}

// Here the hash is the whole message, so a broken one fails it.
StateHashMessage::StateHashMessage(BufferIO& input, TesselRoot&) {
    frame = input.ReadInt();
    hash = input.ReadInt32R();
}

EmoteMessage::EmoteMessage(BufferIO& input, TesselRoot&)
    : emoteId(input.ReadUint()), entityUid(input.ReadInt()) {}

CheatMessage::CheatMessage(BufferIO& input, TesselRoot&) : command(input.ReadUint()) {}

NodeMessage::NodeMessage(BufferIO& input, TesselRoot&) : nodeUid(input.ReadInt()) {}

RelayJoinMessage::RelayJoinMessage(BufferIO& input, TesselRoot& root) {
    // Takes all remaining bytes, with no length in front. An empty payload leaves player null,
    // which Admit lets through.
    if (input.Available() > 0) player = FromBytes<WorldPlayerTO>(input.Unread(), &root);
}

}  // namespace grindle
