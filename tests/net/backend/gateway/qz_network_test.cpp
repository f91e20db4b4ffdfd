/*
 * Runs a QZNetwork client against a test gateway and checks what its user hears: answers, ended
 * calls, lost and regained connections, and giving up. A test sets a trouble through
 * services.switches, makes calls, moves the clock and compares the string to which the listener
 * and the call handlers append. The clock moves only when a test moves it, but sockets need real
 * time, so tests run frames until something has happened and only then let seconds pass.
 * TakeEvents and log.Take empty what they return, so a check sees only what is new.
 */
#include "net/backend/gateway/qz_network.h"

#include <algorithm>
#include <cstdlib>

#include "net/backend/support/gateway_fixture.h"

namespace grindle {
namespace {

// A service that gives back what it gets.
struct Echo : IGatewayService {
    std::string Name() const override { return "echo"; }
    GatewayAnswer Answer(const GatewayCall& call) override {
        return {.payload = {call.payload.begin(), call.payload.end()}};
    }
};

class QZNetworkTest : public GatewayTest {
  protected:
    QZNetworkTest() { services.gateway.Add(echo); }

    // The text is both token and payload, so the events show what became of which call: "a " for
    // an answer, "late-a " if the answer had waited for the program, "no-a " if the call ended
    // without one.
    NetworkCallPtr Ask(const std::string& text) {
        ClientServerMessageHeader header;
        header.service = "echo";
        header.tokenid = text;
        return network.Send(std::move(header), {text.begin(), text.end()},
                            {.onResponse =
                                 [this](const NetworkResponse& response) {
                                     if (response.hasWaited) events += "late-";
                                     events.append(response.payload.begin(),
                                                   response.payload.end());
                                     events += ' ';
                                 },
                             .onCancelled = [this, text] { events += "no-" + text + ' '; }});
    }
    // The seconds at which the client has tried to connect.
    std::string AttemptsWithin(int seconds) {
        std::string attempts;
        // The clock stands still within a round and then moves on by a second. Attempts in the
        // same round therefore get the same number: a lost connection that is tried again at once
        // gives "0 0 ".
        for (const Ticks start = clock.passed; clock.passed < start + std::chrono::seconds(seconds);
             Pass(1)) {
            // At least 20 milliseconds of real time, in which the sockets can bring back a refusal
            // or an answer before the next second begins.
            for (int i = 0; i < 100; ++i) {
                std::this_thread::sleep_for(std::chrono::microseconds(200));
                Frame();
            }
            const std::string text = log.Take();
            told += text;
            for (size_t at = 0; (at = text.find("Connecting ", at)) != text.npos; ++at) {
                attempts += std::to_string((clock.passed - start) / std::chrono::seconds(1)) + " ";
            }
        }
        return attempts;
    }
    // Calls that were cancelled leave the queue too, so an empty queue does not prove that all
    // were answered; that is for the events to tell.
    bool UntilAnswered() {
        return Until([&] { return network.NumberOfRequestsInQueue() == 0; });
    }

    Echo echo;
    std::string told;  // by the log during all attempts
};

TEST_F(QZNetworkTest, AnswersEachCallInItsTurn) {
    Ask("a");
    Ask("b");
    Ask("c")->Cancel();
    const NetworkCallPtr last = Ask("d");
    EXPECT_EQ(network.NumberOfRequestsInQueue(), 3);
    network.Connect();
    EXPECT_TRUE(UntilAnswered());
    EXPECT_EQ(TakeEvents(), "no-c connected a b d ");
    EXPECT_EQ(last->Status(), NetworkCallStatus::Received);

    network.Connect();  // tells of the connection once more
    Frame();
    EXPECT_EQ(TakeEvents(), "connected ");
    network.Disconnect();
    EXPECT_EQ(TakeEvents(), "disconnected ");
}

// Each trouble strikes once. A call that gets no answer is sent again, so x is answered in every
// case, and the events show whether the connection was lost on the way.
TEST_F(QZNetworkTest, GoesOnAfterEachTrouble) {
    const struct {
        const char* trouble;
        double pause;
        const char* events;
    } cases[] = {
        {"single-bytes", 0, "x "},
        {"slow:0.1", 0, "x "},
        {"hang-up", 0, "closed returned x "},
        {"garbage", 0, "closed returned x "},
        {"status:3", 0, "closed returned x "},  // wait and retry
        {"silent", 26, "x "},                   // others go on
        {"half", 26, "closed returned x "},
    };
    network.Connect();
    EXPECT_TRUE(Until([&] { return !TakeEvents().empty(); }));
    for (const auto& [trouble, pause, expected] : cases) {
        // Without this calm, the losses of earlier cases could lengthen the pauses before new
        // attempts.
        Pass(11);  // all was well for a while
        EXPECT_TRUE(UntilAnswered());
        services.switches.Set(std::string("echo=once,") + trouble);
        Ask("x");
        if (pause > 0) {
            // The gateway uses the switch up when it meets the call. Only then may the clock run
            // on, for a call that has not left yet cannot run out of time.
            EXPECT_TRUE(Until([&] { return services.switches.Of("echo").once == false; }));
            Until([frames = std::make_shared<int>(0)] { return ++*frames > 100; });
            // After 26 seconds a call without an answer has run out of time. If the gateway was
            // merely silent, the call goes out again on the same connection; half an answer costs
            // the connection.
            Pass(pause);
        }
        EXPECT_TRUE(UntilAnswered()) << trouble;
        EXPECT_EQ(TakeEvents(), expected) << trouble << "\n" << log.Take();
    }
}

TEST_F(QZNetworkTest, HandsOnWhatNobodyAskedFor) {
    TestAccount& ann = services.accounts.Create();
    services.accounts.LogIn(ann);
    ClientServerMessageHeader header;
    header.service = "echo";
    header.authentication = ann.ticket;
    network.Send(std::move(header), {}, {});
    network.Connect();
    EXPECT_TRUE(UntilAnswered());
    // Pushed first, so if it reached the wrong player it would be heard before push:b.
    services.gateway.Push("somebody else", "news", {'a'});
    services.gateway.Push(ann.varnel, "news", {'b'});
    std::string heard;
    EXPECT_TRUE(Until([&] { return (heard += TakeEvents()).ends_with("push:b "); }));
    EXPECT_EQ(heard, "connected push:b ");
}

TEST_F(QZNetworkTest, FollowsARedirect) {
    TestServices others;
    others.gateway.Add(echo);
    const int port = others.gateway.Port();
    services.switches.Set("echo=redirect:127.0.0.1:" + std::to_string(port));
    network.Connect();
    Ask("x");
    EXPECT_TRUE(Until([&] {
        // Until drives the fixture's own services; this second set has to be worked by hand.
        others.Work();
        return network.NumberOfRequestsInQueue() == 0;
    }));
    EXPECT_EQ(TakeEvents(), "connected closed returned x ");
    EXPECT_EQ(network.Configuration().port, port);
}

TEST_F(QZNetworkTest, GivesUpAfterThreeNewAttempts) {
    const TcpListener deserted(0, TcpListener::Closed);
    QZNetwork lost(At(deserted.Port()), tasklets, clock);
    lost.Listener = this;
    lost.Send({}, {}, {.onCancelled = [this] { events += "ended "; }});
    // Without an onCancelled handler a call is kept when the client gives up.
    const NetworkCallPtr audit = lost.Send({}, {}, {});
    lost.Connect();
    // The first attempt, one more at once, and two after pauses of two seconds.
    EXPECT_EQ(AttemptsWithin(10), "0 0 2 4 ");
    EXPECT_EQ(TakeEvents(), "ended disconnected fatal:DISCONNECT ");
    EXPECT_EQ(audit->Status(), NetworkCallStatus::Queued);  // for the next connection
    // After giving up, a call whose sender wants to hear of its end is ended with the next frame
    // instead of waiting.
    lost.Send({}, {}, {.onCancelled = [this] { events += "too late "; }});
    Frame();
    EXPECT_EQ(TakeEvents(), "too late ");
}

// A client that is let in and soon out again comes less and less often, and does not give up for
// that.
TEST_F(QZNetworkTest, IsPatientWithAGatewayThatIsOverloaded) {
    network.Connect();
    for (const char* trouble : {"status:3", "hang-up"}) {
        EXPECT_TRUE(Until([&] { return network.State() == NetworkState::Connected; }));
        Pass(60);
        services.switches.Set("echo=" + std::string(trouble));
        for (int i = 0; i < 10; ++i) Ask("x");
        log.Take();
        // The first loss is followed by an attempt at once; then the pauses grow to 2, 4 and 8
        // seconds and stay at 10.
        EXPECT_EQ(AttemptsWithin(60), "0 0 2 6 14 24 34 44 54 ") << trouble;
        services.switches.Set("echo");
        // The last attempt was at 54 and the pause is ten seconds, so the next one is due at 64,
        // four seconds into these ten.
        EXPECT_NE(AttemptsWithin(10), "") << trouble;
        EXPECT_TRUE(UntilAnswered());
        EXPECT_EQ(TakeEvents().find("fatal"), std::string::npos);
    }
}

// Whoever is refused is quiet for a while before he asks again, and that is no sign that all is
// well.
TEST_F(QZNetworkTest, ComesNoMoreOftenWhenItIsQuietInBetween) {
    network.Connect();
    EXPECT_TRUE(Until([&] { return network.State() == NetworkState::Connected; }));
    Pass(20);
    services.switches.Set("echo=status:3");
    log.Take();
    std::string attempts;
    for (int i = 0; i < 6; ++i) {
        Ask("x");
        attempts += AttemptsWithin(20);
    }
    // Each attempt adds one blank. If every round began afresh with 0 0 2 6 14, six rounds would
    // make 30 attempts.
    EXPECT_LE(std::ranges::count(attempts, ' '), 20) << attempts;  // in two minutes

    services.switches.Set("echo");
    AttemptsWithin(60);
    services.switches.Set("echo=once,hang-up");
    TakeEvents();
    Ask("y");
    EXPECT_EQ(AttemptsWithin(2), "0 ");  // as after any first loss
    EXPECT_EQ(TakeEvents(), "closed returned y ");
}

// The player presses the same button again and again. The first time it could be a short trouble.
TEST_F(QZNetworkTest, WhoAsksAgainSoonKnowsAfterOneAttempt) {
    network.Connect();
    EXPECT_TRUE(Until([&] { return network.State() == NetworkState::Connected; })) << log.Take();
    services.switches.Set("echo=hang-up");
    // If the pauses grow as for an overloaded gateway, attempts fall at 0 0 2 6 14 24. The rounds
    // begin at 0, 7 and 16, so each is long enough to reach one more attempt: at 6, 14 and 24.
    for (const int seconds : {7, 9, 11}) {
        Ask("x");
        AttemptsWithin(seconds);
        const std::string heard = TakeEvents();
        EXPECT_NE(heard.find("no-x "), heard.npos) << heard << "\n" << told;
    }
    services.switches.Set("echo");
    Ask("y");
    AttemptsWithin(11);
    EXPECT_NE(TakeEvents().find("y "), std::string::npos) << told;
}

// Each time the phone has slept for minutes, and the gateway has not waited for it.
TEST_F(QZNetworkTest, WhoLooksInForAMomentNowAndThenIsThereAtOnce) {
    struct Phone : Clock {
        explicit Phone(const Clock& time) : time(time) {}
        UtcTime UtcNow() const override { return time.UtcNow(); }
        // Stands still while the phone sleeps, whereas the other two clocks go on, so the client
        // can tell a sleep only by comparing them.
        SteadyTime SteadyNow() const override { return time.SteadyNow() - slept; }
        Ticks SinceBoot() const override { return time.SinceBoot(); }
        const Clock& time;
        Ticks slept{0};
    } phone(clock);
    QZNetwork line(Here(), tasklets, phone);
    line.Connect();
    for (int i = 0; i < 8; ++i) {
        ASSERT_TRUE(Until([&] { return line.State() == NetworkState::Connected; }));
        Pass(5);
        line.Pause();
        // The sleep and the clock both grow by ten minutes, so SteadyNow ends up where it was.
        phone.slept += std::chrono::minutes(10);
        Pass(600);
        line.Resume();
        services.switches.Set("echo=once,hang-up");
        ClientServerMessageHeader header;
        header.service = "echo";
        header.tokenid = "look " + std::to_string(i);
        const NetworkCallPtr call = line.Send(std::move(header), {'x'}, {});
        const Ticks back = clock.passed;
        EXPECT_TRUE(Until([&] {
            clock.passed += std::chrono::milliseconds(20);
            return line.NumberOfRequestsInQueue() == 0;
        }));
        EXPECT_EQ(call->Status(), NetworkCallStatus::Received) << i;
        // Even the shortest real pause lasts two seconds, so only an attempt at once can meet
        // this. Eight losses in a row must not make the client wait longer.
        EXPECT_LT(clock.passed - back, std::chrono::seconds(2)) << i;
    }
}

TEST_F(QZNetworkTest, GoesOnTryingAsLongAsItMayNotGiveUp) {
    const TcpListener deserted(0, TcpListener::Closed);
    QZNetwork lost(At(deserted.Port()), tasklets, clock);
    lost.Listener = this;
    mayGiveUp = false;
    lost.Send({}, {}, {.onCancelled = [this] { events += "ended "; }});
    lost.Connect();
    std::string written;
    const auto passUntil = [&](const auto& condition) {
        return Until([&] {
            clock.passed += std::chrono::milliseconds(50);
            written += log.Take();
            return condition();
        });
    };
    EXPECT_TRUE(passUntil([&] { return std::ranges::count(written, 'D') > 9; }));  // Disconnected
    EXPECT_EQ(TakeEvents(), "ended ") << "but nobody waits as long";
    mayGiveUp = true;
    EXPECT_TRUE(passUntil([&] { return !events.empty(); }));
    EXPECT_EQ(TakeEvents(), "disconnected fatal:DISCONNECT ");
}

// Somebody comes home from a match when the gateway is back, but the next attempt is still to come.
TEST_F(QZNetworkTest, TriesOnceMoreBeforeItGivesUpAfterAll) {
    const TcpListener gateway(0, TcpListener::Closed);
    QZNetwork line(At(gateway.Port()), tasklets, clock);
    line.Listener = this;
    mayGiveUp = false;
    line.Connect();
    AttemptsWithin(30);
    EXPECT_EQ(TakeEvents(), "");

    gateway.Open();
    mayGiveUp = true;
    line.Send({}, {}, {.onCancelled = [this] { events += "ended "; }});
    // One second more than the longest pause. The call must neither end nor lead to a fatal event
    // before the attempt that succeeds.
    AttemptsWithin(11);
    EXPECT_EQ(TakeEvents(), "connected ");
}

TEST_F(QZNetworkTest, WatchesTheClock) {
    network.Connect();
    EXPECT_TRUE(Until([&] { return !TakeEvents().empty(); }));
    // The clock may go back a little: 0.4 seconds do no harm, but 0.2 more make 0.6 in all, and
    // the client gives up the connection for a new one.
    Pass(-0.4);
    EXPECT_EQ(TakeEvents(), "");
    Pass(-0.2);
    EXPECT_EQ(TakeEvents(), "closed ");
    EXPECT_TRUE(Until([&] { return TakeEvents() == "returned "; }));

    // A client that has nothing to say asks for a sign of life now and then.
    log.Take();
    Pass(9);
    EXPECT_EQ(log.Take(), "");
    Pass(1.1);
    EXPECT_NE(log.Take().find(">>> Send: ping"), std::string::npos);
    EXPECT_TRUE(UntilAnswered());
    EXPECT_EQ(TakeEvents(), "");
}

TEST_F(QZNetworkTest, PausesWithoutLosingAnything) {
    network.Connect();
    EXPECT_TRUE(Until([&] { return !TakeEvents().empty(); }));
    services.switches.Set("echo=silent,once");
    Ask("x");
    // The gateway swallows the call, so it is still open after 0.05 seconds and the flush returns
    // false.
    EXPECT_FALSE(network.FlushCallsBlocking(0.05, false));
    network.Pause();
    // Longer than the 26 seconds after which an open call would have run out of time; a paused
    // client must take no notice.
    Pass(60);
    EXPECT_EQ(TakeEvents(), "");
    network.Resume();
    EXPECT_TRUE(UntilAnswered());
    EXPECT_EQ(TakeEvents(), "x ");
}

// The window was hidden, or the device slept. What such an answer says about the time is long past.
TEST_F(QZNetworkTest, TellsWhichAnswerHasWaitedForTheProgram) {
    network.Connect();
    EXPECT_TRUE(Until([&] { return !TakeEvents().empty(); }));
    log.Take();
    for (const double away : {50, 3600}) {
        Ask("x");
        Frame();
        // The call must have left before the pause, or no answer could wait. Taking the log in
        // each round keeps the second from finding the line of the first.
        EXPECT_NE(log.Take().find(">>> Send: x"), std::string::npos);
        network.Pause();
        Pass(away);
        // Gives the answer real time to arrive while the client is paused.
        Until([frames = std::make_shared<int>(0)] { return ++*frames > 100; });
        network.Resume();
        EXPECT_TRUE(UntilAnswered());
        // The client's limit lies somewhere between 50 seconds and an hour; the 60 here only tells
        // the two cases apart.
        EXPECT_EQ(TakeEvents(), away > 60 ? "late-x " : "x ");
    }
}

// Calls to a service that is silent, or that brings the gateway down, end in time, and nobody else
// waits for them.
TEST_F(QZNetworkTest, OneBrokenServiceHoldsUpNoOther) {
    // The same behaviour under a second name, so that a switch can strike this service and leave
    // echo well.
    struct Broken : Echo {
        std::string Name() const override { return "broken"; }
    } broken;
    services.gateway.Add(broken);
    network.Connect();
    EXPECT_TRUE(Until([&] { return !TakeEvents().empty(); }));
    for (const char* trouble : {"silent", "hang-up", "status:3"}) {
        EXPECT_TRUE(Until([&] { return network.State() == NetworkState::Connected; }));
        Pass(11);  // all was well for a while
        services.switches.Set("broken=" + std::string(trouble));
        for (int i = 0; i < 2; ++i) {
            ClientServerMessageHeader header;
            header.service = "broken";
            network.Send(std::move(header), {}, {.onCancelled = [this] { events += "failed "; }});
        }
        Ask("x");
        std::string heard;
        // Each round is one second on the clock, 300 at most, and the loop ends when the broken
        // calls have left the queue as well.
        for (int second = 0; second < 300 && network.NumberOfRequestsInQueue() > 0; ++second) {
            for (int i = 0; i < 50; ++i) {
                std::this_thread::sleep_for(std::chrono::microseconds(200));
                Frame();
            }
            heard += TakeEvents();
            Pass(1);
        }
        heard += TakeEvents();
        // How often the connection is lost depends on the trouble, so these events are cut out and
        // only the fate of the calls is compared. Although x was sent last, it must be answered
        // before the others fail.
        for (const std::string_view event : {"closed ", "returned "}) {
            for (size_t at; (at = heard.find(event)) != heard.npos;) heard.erase(at, event.size());
        }
        EXPECT_EQ(heard, "x failed failed ") << trouble;
    }
}

// The gateway is silent to everything, so another attempt may help.
TEST_F(QZNetworkTest, ComesBackToAGatewayWithoutASignOfLife) {
    network.Connect();
    EXPECT_TRUE(Until([&] { return !TakeEvents().empty(); }));
    services.switches.Set("echo=silent,once");
    services.switches.Set("ping=silent,once");
    Ask("x");
    EXPECT_TRUE(Until([&] { return !services.switches.Of("echo").silent; }));
    // First the call runs out of time, which makes the client ping; when the ping has no answer
    // after three seconds either, the connection is given up. In the "silent" case of
    // GoesOnAfterEachTrouble the ping is answered, and the connection stays.
    Pass(26);
    EXPECT_TRUE(Until([&] { return !services.switches.Of("ping").silent; }));
    Pass(3);
    EXPECT_TRUE(UntilAnswered());
    EXPECT_EQ(TakeEvents(), "closed returned x ");
}

// The call goes out again, and still its first answer counts.
TEST_F(QZNetworkTest, TakesALateAnswer) {
    network.Connect();
    EXPECT_TRUE(Until([&] { return !TakeEvents().empty(); }));
    services.switches.Set("echo=slow:0.3,once");
    Ask("x");
    // Zero shows that the gateway has taken the first sending and used up the slow switch. From
    // then on echo is silent, so the only answer that can come is the first.
    EXPECT_TRUE(Until([&] { return services.switches.Of("echo").slow == 0; }));
    services.switches.Set("echo=silent");
    Pass(26);
    EXPECT_TRUE(UntilAnswered());
    EXPECT_EQ(TakeEvents(), "x ");
}

TEST_F(QZNetworkTest, OneBadHandlerCostsNobodyElseHisAnswer) {
    network.Send({}, {}, {.onResponse = [](const NetworkResponse&) { throw Error("Mine."); }});
    Ask("x");
    network.Connect();
    EXPECT_TRUE(UntilAnswered());
    EXPECT_EQ(TakeEvents(), "connected x ");
    EXPECT_NE(log.Take().find("Mine."), std::string::npos);
}

TEST_F(QZNetworkTest, SpeaksOnlyWithWhomItTrusts) {
    // OpenSSL takes its trusted certificates from this variable, so it is set before the client is
    // made. It holds for the whole process and is therefore removed again below.
    setenv("SSL_CERT_FILE", services.tls.CertificateFile().c_str(), 1);
    const NetworkConfiguration secure{.host = "localhost", .port = services.tls.Port()};
    QZNetwork trusting(secure, tasklets, clock);
    trusting.Connect();
    EXPECT_TRUE(Until([&] { return trusting.State() == NetworkState::Connected; }));

    services.switches.Set("connect=stranger");
    Frame();
    QZNetwork careful(secure, tasklets, clock);
    careful.Connect();
    log.Take();
    std::string said;
    EXPECT_TRUE(Until([&] { return (said += log.Take()).find("SSL failed2") != said.npos; }));
    EXPECT_NE(careful.State(), NetworkState::Connected);
    unsetenv("SSL_CERT_FILE");

    // Only this device is spoken to in the clear, whatever the configuration says.
    EXPECT_TRUE((NetworkConfiguration{.host = "gateway.example", .useSsl = false}).UsesSsl());
    // A macro would split its arguments at the comma between the braces; the outer parentheses
    // prevent that.
    EXPECT_FALSE((NetworkConfiguration{.host = "localhost", .useSsl = false}).UsesSsl());
}

}  // namespace
}  // namespace grindle
