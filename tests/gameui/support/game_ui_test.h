/*
 * Gives UI tests a running engine with the game's UI installed in a container, on a screen of 1280
 * by 720. The constructor registers the components, installs the app and the UI and keeps the root
 * in ui. A test then adds prototypes with Add, shows them through ui and lets time pass with Run.
 */
#pragma once

#include <gtest/gtest.h>

#include "app/app_installer.h"
#include "app/config/config.h"
#include "engine/container/container.h"
#include "engine/prototypes/prototypes.h"
#include "engine/ui/ui_components.h"
#include "foundation/platform/packed_resources.h"
#include "gameui/gameui_components.h"
#include "gameui/gameui_installer.h"
#include "gameui/root/root_ui.h"
#include "protostore/assets/assets.h"
#include "support/captured_log.h"
#include "uikit/uikit_components.h"

namespace grindle {

// The game's screens with its own data, and prototypes that a test adds.
class GameUiTest : public testing::Test, public Live {
  protected:
    GameUiTest() {
        RegisterUiComponents(prototypes);
        RegisterUiKitComponents(prototypes);
        RegisterGameUiComponents(prototypes);
        engine.stage.screen.size = {1280, 720};
        scope->Install([&] {
            scope->BindInstance(engine);
            InstallApp(*scope, resources, data, prototypes);
            InstallGameUi(*scope);
        });
        ui = &scope->Get<RootUI>();
    }
    ~GameUiTest() override {
        // The objects go while the container is still there, as they may use what it holds; the
        // scope is let go last.
        top.DestroyNow();
        engine.life.DestroyDoomed();
        engine.life.Free();
        scope = nullptr;
    }

    // Adds a prototype. The asset is good until the end of the test.
    const ScenoAsset* Add(const std::string& id, const std::string& prototype) {
        // Read looks here before the packed resources, so an id that exists there is overridden,
        // and a second Add with the same id replaces the first text.
        resources.texts["Managed/" + id] = prototype;
        // Each asset has its own allocation, so the pointer stays good when the vector grows.
        ScenoAsset& asset = *assets.emplace_back(std::make_unique<ScenoAsset>());
        asset.id = id;
        return &asset;
    }
    void Run(double seconds) {
        constexpr double kFrame = 0.05;
        // The small slack absorbs rounding: 0.1 gives two frames. A shorter time still costs a
        // whole frame, so Run(0.01) passes 0.05.
        for (double passed = 0; passed < seconds - 0.001; passed += kFrame) {
            engine.RunFrame(kFrame);
        }
    }

    CapturedLog log;
    struct Resources : ResourceStore {
        PackedResources packed;
        std::map<std::string, std::string, std::less<>> texts;
        std::optional<std::vector<uint8_t>> Read(std::string_view key) const override {
            const auto found = texts.find(key);
            if (found == texts.end()) return packed.Read(key);
            return std::vector<uint8_t>(found->second.begin(), found->second.end());
        }
    };
    // Members are made from the top down, and later ones are built from earlier ones, so their
    // order must stay.
    Resources resources;
    Config data{resources};
    Prototypes prototypes{resources};
    std::vector<std::unique_ptr<ScenoAsset>> assets;
    Engine engine;
    SceneObject& top = engine.Create("top");
    std::shared_ptr<Container> scope = std::make_shared<Container>(nullptr, &top);
    RootUI* ui = nullptr;
};

}  // namespace grindle
