#pragma once

#include <gtest/gtest.h>

#include <cstdlib>

#include "main/program/game_program.h"
#include "main/services/bramble_comms.h"
#include "peers/test_services.h"
#include "support/captured_log.h"

namespace grindle {

// The whole game but for its window, and the services that it talks to, in one thread.
class OnlineProgramTest : public testing::Test {
  protected:
    OnlineProgramTest() {
        for (const auto& [name, value] : services.Settings()) {
            setenv(name.c_str(), value.c_str(), 1);
        }
        Start();
    }
    ~OnlineProgramTest() override {
        for (const auto& [name, value] : services.Settings()) unsetenv(name.c_str());
    }

    // Anew, as the next time that the player comes.
    void Start() {
        program = nullptr;
        program =
            std::make_unique<GameProgram>(GameProgram::Player(), MatchServices(), folder.Path());
        program->engine.tasklets.onError = [this](std::exception_ptr) { hasFailed = true; };
    }
    template <class Service>
    Service& Get() {
        return program->scopes.Session()->Get<Service>();
    }

    void Frame(double seconds = 0.001) {
        services.Work();
        program->engine.RunFrame(seconds);
        std::this_thread::sleep_for(std::chrono::microseconds(500));
    }
    template <class Condition>
    bool Until(const Condition& condition) {
        for (int i = 0; i < 20'000 && !condition(); ++i) Frame();
        return condition();
    }
    // Whether it has come to its end.
    bool Play(Routine routine) {
        const TaskletPtr task = program->engine.tasklets.StartTasklet(std::move(routine));
        return Until([&] { return task->Finished(); }) && !std::exchange(hasFailed, false);
    }

    CapturedLog log;
    TestServices services;
    TemporaryFolder folder;
    std::unique_ptr<GameProgram> program;
    bool hasFailed = false;
};

}  // namespace grindle
