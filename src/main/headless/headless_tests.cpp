/*
 * Loads the tests, runs them and, if wanted, submits the result, each as a routine that is driven
 * to its end on this thread before the next one starts.
 */
#include "main/headless/headless_tests.h"

#include <thread>

#include "devtools/checks/test_run.h"
#include "engine/services/device_facts.h"
#include "foundation/routines/tasklets.h"

namespace grindle {
namespace {

// Steps the routine with short sleeps until it has finished. A problem noted in the run by then is
// thrown, so no later stage starts after it.
void Play(Routine routine, const TestRun& run) {
    Tasklets tasklets;
    const TaskletPtr task = tasklets.StartTasklet(std::move(routine));
    while (!task->Finished()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        tasklets.BeginFrame(0, 0);
        tasklets.Step();
    }
    if (!run.Problem().empty()) throw Error(run.Problem());
}

}  // namespace

std::string RunTestsHeadless(Config& config, const std::string& address) {
    const std::unique_ptr<HttpClient> http = MakeHttpClient();
    const DeviceFacts device = ReadDeviceFacts();
    TestRun run(*http, config.Game, device);
    Play(run.Load(address), run);
    Play(run.Run(), run);
    run.LogDetails();
    if (run.IsWanted()) Play(run.Submit(), run);
    return run.Summary();
}

}  // namespace grindle
