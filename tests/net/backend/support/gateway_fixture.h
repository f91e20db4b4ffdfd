#pragma once

#include <gtest/gtest.h>

#include <string>

#include "foundation/core/enum_names.h"
#include "net/backend/gateway/qz_network.h"
#include "peers/test_services.h"
#include "support/captured_log.h"
#include "support/test_clock.h"
#include "support/threads_at_rest.h"

namespace grindle {

// A client and the test services in one thread. The sockets are real and have threads, which do in
// each frame what they can; the time of the client passes when the test says so.
class GatewayTest : public testing::Test, public Live, protected NetworkListener {
  protected:
    GatewayTest() {
        network.Listener = this;
        network.OnNetworkCloseForRetry.Add(Bind<&GatewayTest::OnClose>(this));
        network.OnNetworkConnectedAfterRetry.Add(Bind<&GatewayTest::OnReturn>(this));
        network.OnPushMessageReceived.Add(Bind<&GatewayTest::OnPush>(this));
    }

    static NetworkConfiguration At(int port) {
        return {.host = "127.0.0.1", .port = port, .useSsl = false};
    }
    NetworkConfiguration Here() const { return At(services.gateway.Port()); }

    void Frame() {
        services.Work();
        LetOthersWork();
        const double seconds = std::chrono::duration<double>(clock.passed).count();
        tasklets.BeginFrame(seconds, seconds);
        tasklets.Step();
    }
    void Pass(double seconds) {
        clock.passed += std::chrono::duration_cast<Ticks>(std::chrono::duration<double>(seconds));
        Frame();
    }
    // Steps frames in no time, until the sockets have done their work.
    template <class Condition>
    bool Until(const Condition& condition) {
        for (int i = 0; i < 20'000; ++i) {
            if (condition()) return true;
            std::this_thread::sleep_for(std::chrono::microseconds(500));
            Frame();
        }
        return condition();
    }
    std::string TakeEvents() { return std::exchange(events, {}); }

    void OnNetworkConnected() override { events += "connected "; }
    void OnNetworkDisconnected() override { events += "disconnected "; }
    bool MayGiveUp() const override { return mayGiveUp; }
    void OnFatalError(NetworkErrorType error) override {
        events += "fatal:" + std::string(NameOf(error)) + " ";
    }
    void OnClose(UtcTime) { events += "closed "; }
    void OnReturn(UtcTime) { events += "returned "; }
    void OnPush(const NetworkResponse& message) {
        events += "push:" + std::string(message.payload.begin(), message.payload.end()) + " ";
    }

    CapturedLog log;
    TestServices services;
    TestClock clock;
    Tasklets tasklets;
    QZNetwork network{Here(), tasklets, clock};
    std::string events;
    bool mayGiveUp = true;
};

}  // namespace grindle
