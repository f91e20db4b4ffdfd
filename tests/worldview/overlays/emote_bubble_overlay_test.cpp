/*
 * Lets another hero speak and counts the bubbles, which must neither stay nor appear while he is
 * invisible.
 */
#include "worldview/overlays/emote_bubble_overlay.h"

#include "config/gameplay/emotes.h"
#include "config/gameplay/gameplay_settings.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_visual_hook.h"
#include "worldview/overlays/overlay_fixture.h"

namespace grindle {
namespace {

TEST_F(OverlayTest, WhatHeSaysGivesNobodyAwayWhoHides) {
    content.Settings().defaultEmotePrototype_id = "hud/emote_bubble";
    assets.emplace_back("hud/emote_bubble");
    Start();
    EmoteTemplate emote;
    // Longer than the whole test, so a bubble that goes has not simply run out.
    emote.duration = 3;
    const auto bubbles = [&](bool speaks) {
        if (speaks) Hero(2).Visual->EmoteDispatch.Dispatch(emote);
        Run(0.1);
        return Overlays<EmoteBubbleOverlay>().size();
    };
    EXPECT_EQ(bubbles(true), 1u);
    auto hidden = Hero(2).Effects->InvisibilityLock.Lock();
    // Nothing new is said here; the bubble already on show has to vanish once he hides.
    EXPECT_EQ(bubbles(false), 0u);
    EXPECT_EQ(bubbles(true), 0u);
    hidden.Release();
    EXPECT_EQ(bubbles(true), 1u);
}

}  // namespace
}  // namespace grindle
