// A second login ends the ticket of the first, so whoever waits a little longer gets in.
#include "net/backend/rpc/rpc_services.h"
#include "net/backend/support/gateway_fixture.h"
#include "net/backend/support/recorded_network.h"
#include "net/backend/users/user_service.h"

namespace grindle {
namespace {

class SlowLoginTest : public GatewayTest {
  protected:
    SlowLoginTest() {
        rpc.Register(users);
        network.Connect();
        EXPECT_TRUE(Until([&] { return network.State() == NetworkState::Connected; }));
    }
    // Logs in while the answer has that trouble, and returns once it is over or so much time has
    // passed.
    std::shared_ptr<LoginUserServiceCommand> LogIn(const std::string& trouble, int seconds) {
        services.switches.Set("userservice=" + trouble);
        log.Take();
        const auto login = std::make_shared<LoginUserServiceCommand>(ruvel);
        users.Execute(login);
        constexpr double kStep = 0.25;
        for (double time = 0; time < seconds && !login->Finished(); time += kStep) {
            for (int i = 0; i < 25; ++i) {
                std::this_thread::sleep_for(std::chrono::microseconds(200));
                Frame();
            }
            Pass(kStep);
        }
        return login;
    }
    bool HasValidTicket(const LoginUserServiceCommand& login) {
        return login.Ticket() && services.accounts.FindByTicket(login.Ticket()->Ticket);
    }

    const std::string ruvel = services.accounts.Create().ruvel;
    RecordedHandler handler;
    UserService users;
    RpcServices rpc{network, handler, {}};
};

TEST_F(SlowLoginTest, GetsInWithTheTicketThatCounts) {
    const struct {
        const char* trouble;
        int seconds;
        int logins;
    } cases[] = {
        {"slow:0.5", 8, 1},
        {"slow:0.5", 11, 1},
        {"silent,once", 14, 2},
        {"hang-up,once", 14, 2},
    };
    for (const auto& [trouble, seconds, logins] : cases) {
        const auto login = LogIn(trouble, seconds);
        EXPECT_TRUE(Until([&] { return login->Finished(); })) << trouble;
        EXPECT_TRUE(HasValidTicket(*login)) << trouble;
        const std::string written = log.Take();
        int sent = 0;
        for (size_t at = 0; (at = written.find(">>> Send:", at)) != written.npos; ++at) {
            sent += written.compare(at, 14, ">>> Send: ping") != 0;
        }
        EXPECT_EQ(sent, logins) << trouble;
    }
}

TEST_F(SlowLoginTest, EndsWhenNobodyAnswersAndMayBeTriedAgain) {
    const auto lost = LogIn("silent", 25);
    EXPECT_TRUE(lost->Finished());
    EXPECT_FALSE(lost->IsAnswered());
    const auto again = LogIn("", 5);
    EXPECT_TRUE(HasValidTicket(*again));
}

}  // namespace
}  // namespace grindle
