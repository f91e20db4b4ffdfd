/*
 * Plays a match with a panel of touch buttons over it, lets a test act as the fingers, and reads
 * back what the first client sent. A test changes the content and adds its buttons before it calls
 * Start, which builds the world, the camera and the panel. Touches then wait in the engine's input
 * queue until the frames that follow take them up. What came of them is read as text from the
 * outbox.
 */
#pragma once

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "config/ui/match.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/camera.h"
#include "foundation/bytes/buffer_io.h"
#include "foundation/core/enum_names.h"
#include "match/controls/buttons_control_ui.h"
#include "match/controls/hero_actions.h"
#include "match/support/hud_fixture.h"
#include "simulation/entities/entity.h"

namespace grindle {

// The first player's hero between his thumbs, seen from right above.
class ControlsTest : public HudTest {
  protected:
    ControlsTest() {
        content.config.uiInGame.Make().worldspace.Make().levelCharacterEntity_id =
            "match/level_character";
        // Assignment replaces whatever list was there before.
        assets = {"match/level_character"};
        // Tests of the aim count on this reach: the strip is 10 long, and a free line of sight
        // ends 10 from the hero.
        content.Ability("shot").distance = Value(10);
    }
    CharacterEntityTemplate& HeroTemplate() {
        // The cast is not checked, so the entity under kHero has to be a CharacterEntityTemplate.
        return static_cast<CharacterEntityTemplate&>(content.Entity(TestContent::kHero));
    }
    // Adds a button as high as the screen, between two shares of its width.
    ButtonControlConfig& AddButton(const std::string& id, float from, float to) {
        ButtonControlPositionTemplate position;
        position.id = id;
        position.anchorMinX = from;
        position.anchorMaxX = to;
        position.anchorMaxY = 1;
        content.config.btnControlPositions.emplace_back(std::move(position));
        auto& layout = HeroTemplate().buttonsControl;
        if (!layout) layout.Make();
        ButtonControlConfig button;
        // The button finds its place by this id, so a test that takes the position away again
        // leaves a button without one.
        button.position_id = id;
        layout->buttons.emplace_back(std::move(button));
        return *layout->buttons.back();
    }

    void Start(int players = 2) {
        HudTest::Start(players);
        scope->Install([&] {
            scope->BindSingle<UserTriedWeaponOnCooldown>();
            scope->BindInstance(root->Add<HeroActions>());
        });
        SceneObject& eye = engine.Create("camera", root);
        eye.transform.SetPose({0, 30, 0}, FromEuler({90, 0, 0}));
        eye.Add<Camera>();
        scope->Get<WorldScenoHooks>().SetUserEntityView(scope->Get<WorldView>().Get(&Hero(1)));
        match->Run(30);  // until the round has begun, and every weapon is ready
        panel = &Show<ButtonsControlUI>("hud/controls/panel");
        Run(1);  // until the curtain has gone
    }

    void Touch(WindowEvent::Kind kind, int64_t finger, glm::vec2 position, double seconds = 0.05) {
        // The event only waits here. It is the run below that lets the frames take it up.
        engine.input.incoming.push_back(
            {.kind = kind, .position = position, .pointer = WindowEvent::kFirstFinger + finger});
        Run(seconds);
    }
    void Down(int64_t finger, glm::vec2 position, double seconds = 0.05) {
        Touch(WindowEvent::Kind::PointerDown, finger, position, seconds);
    }
    void Move(int64_t finger, glm::vec2 position, double seconds = 0.05) {
        Touch(WindowEvent::Kind::PointerMove, finger, position, seconds);
    }
    void Up(int64_t finger, glm::vec2 position, double seconds = 0.05) {
        Touch(WindowEvent::Kind::PointerUp, finger, position, seconds);
    }

    // What the user's weapons were told since the last call: "use Primary, hold Secondary".
    std::string Sent() {
        static const std::map<int, std::string> kCommands = {
            {WorldIO::CODE_HERO_USE_WEAPON, "use "},
            {WorldIO::CODE_HERO_START_WEAPON, "hold "},
            {WorldIO::CODE_HERO_STOP_WEAPON, "let go "},
        };
        std::string text;
        // The exchange leaves an empty outbox, so a test may call Sent just to drop what came
        // before. Messages with other codes are lost too.
        for (const FrameMessage& message : std::exchange((*match)[0].outbox, {})) {
            const auto command = kCommands.find(message.code);
            if (command == kCommands.end()) continue;
            BufferIO input(message.payload);
            // The payload is read in order, so without this the number would be taken for the
            // weapon.
            input.ReadUint();  // the number of the message
            const auto weapon = static_cast<WeaponTypeAssignment>(input.ReadInt());
            text += (text.empty() ? "" : ", ") + command->second + std::string(NameOf(weapon));
        }
        return text;
    }
    EntityCharacterInput& Controls() { return *Hero(1).ControlInput; }

    // Null until Start has shown the panel.
    ButtonsControlUI* panel = nullptr;
};

}  // namespace grindle
