#pragma once

#include "engine/render/colour.h"

namespace grindle::palette {

// The game's own colours: few, bold and flat, on a quiet ground. The two sides are blue and orange,
// which all kinds of colour vision tell apart; marks on the floor differ in shape as well.
inline constexpr Colour kFriend = Colour::Hex(0x2E8BFF);
inline constexpr Colour kFoe = Colour::Hex(0xFF7A1A);
inline constexpr Colour kNeutral = Colour::Hex(0xF2EFE6);

inline constexpr Colour kInk = Colour::Hex(0x1B2036);    // outlines, text on light ground
inline constexpr Colour kNight = Colour::Hex(0x2A3152);  // panels
inline constexpr Colour kPaper = Colour::Hex(0xFFFFFF);
inline constexpr Colour kGold = Colour::Hex(0xFFC93C);
inline constexpr Colour kHeal = Colour::Hex(0x58D68D);
inline constexpr Colour kHurt = Colour::Hex(0xFF4D5E);

inline constexpr Colour kFloor = Colour::Hex(0xC9B8A0);
inline constexpr Colour kFloorEdge = Colour::Hex(0xB5A28B);
inline constexpr Colour kStone = Colour::Hex(0x8C86A8);
inline constexpr Colour kWood = Colour::Hex(0xB9733F);
inline constexpr Colour kLeaf = Colour::Hex(0x5DB075);
inline constexpr Colour kSteel = Colour::Hex(0x6F7C99);
inline constexpr Colour kSkin = Colour::Hex(0xF0B98D);

}  // namespace grindle::palette
