#include "net/backend/users/user_service.h"

#include <gtest/gtest.h>

#include "net/backend/support/recorded_network.h"
#include "support/captured_log.h"
#include "support/hex.h"

namespace grindle {
namespace {

class LoginTest : public testing::Test {
  protected:
    LoginTest() { services.Register(users); }

    std::shared_ptr<LoginUserServiceCommand> Login(const std::string& token) {
        const auto login = std::make_shared<LoginUserServiceCommand>(token);
        users.Execute(login);
        return login;
    }
    // The request that was sent last, as if it had been at that time.
    std::string Sent() const {
        auto request = network.Last<BaseReq>();
        request->timestamp = 1'500'000'000'000;
        return Text(request->ToBytes());
    }

    CapturedLog log;
    RecordedNetwork network;
    RecordedHandler handler;
    UserService users;
    RpcServices services{network, handler, {}};
};

TEST_F(LoginTest, AsksByTheTokenOfTheDevice) {
    Login("");
    EXPECT_EQ(Sent(),
              "08 01 10 07 3A 0A 30 2E 32 2E 31 2E 31 35 31 34 58 80 B0 DE F7 D3 2B 82 07 00");
    EXPECT_EQ(network.sent.back().header.service, "userservice");
    Login("abc");
    EXPECT_EQ(Sent(),
              "08 02 10 07 3A 0A 30 2E 32 2E 31 2E 31 35 31 34 58 80 B0 DE F7 D3 2B "
              "82 07 07 08 02 1A 03 61 62 63");
    EXPECT_EQ(log.Take().find("abc"), std::string::npos);
}

TEST_F(LoginTest, TakesOnlyAWholeTicket) {
    const struct {
        const char* what;
        const char* answer;
        bool accepted;
        GatewayStatus status = GatewayStatus::GW_OK;
    } cases[] = {
        {"fine", "08 01 10 07 18 C8 01 82 07 0D 0A 01 54 12 02 76 31 18 00 22 02 72 31", true},
        {"without data", "08 01 10 07 18 C8 01", false},
        {"without a token", "08 01 10 07 18 C8 01 82 07 0B 0A 01 54 12 02 76 31 18 00 22 00",
         false},
        {"forbidden", "08 01 10 07 18 93 03", false},
        {"no payload", "", false},
        {"nonsense", "FF FF FF", false},
        {"maintenance", "08 01 10 07 18 C8 01", false, GatewayStatus::GW_UNDER_MAINTENANCE},
    };
    for (const auto& [what, answer, accepted, status] : cases) {
        services.Authentication = {};
        const auto login = Login("old");
        EXPECT_FALSE(login->Finished());
        try {
            network.Answer(Hex(answer), status);
        } catch (const Error&) {  // whoever delivers answers logs it
        }
        EXPECT_TRUE(login->Finished()) << what;
        EXPECT_EQ(login->Ticket().has_value(), accepted) << what;
        EXPECT_EQ(services.Authentication.Ticket, accepted ? "T" : "") << what;
    }
    const auto login = Login("");
    network.Answer(Hex(cases[0].answer));
    EXPECT_EQ(login->Ticket()->Varnel, "v1");
    EXPECT_EQ(login->Ticket()->Ruvel, "r1");
}

TEST_F(LoginTest, EndsWithoutAnAnswer) {
    const auto lost = Login("");
    network.sent.back().listener.onCancelled();
    EXPECT_TRUE(lost->Finished());

    services.Config.Mocked = true;
    const auto mocked = Login("abc");
    EXPECT_TRUE(mocked->Finished());
    EXPECT_FALSE(mocked->Ticket());
    EXPECT_EQ(network.sent.size(), 1U);
}

}  // namespace
}  // namespace grindle
