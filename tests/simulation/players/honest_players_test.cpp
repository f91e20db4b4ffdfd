// People who do nothing wrong on lines that are not good: whatever they choose, and whenever, each
// plays whom he chose last as soon as the rules allow it.
#include <gtest/gtest.h>

#include <deque>
#include <random>

#include "config/gameplay/level_rules.h"
#include "config/meta/cards.h"
#include "simulation/entities/entity.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/support/known_game.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

constexpr int kSecond = 15;  // in frames

// Each frame takes three steps: Act, then one step of the match, then ExpectWhomHeChose. Only Act
// advances frame_, and the delays on the line as well as the checks are counted in it.
class Person : public Live {
  public:
    Person(TestMatch& match, TestClient& client, unsigned seed)
        : match_(match), client_(client), random_(seed) {
        // What the client queues goes to Send, which decides about loss and delay; it reaches
        // client_.outbox only when Deliver moves it there.
        client.world.IO->QueueHandler = [this](uint8_t code, std::vector<uint8_t> message,
                                               bool reliable) {
            Send({client_.playerId, code, std::move(message)}, reliable);
        };
        client.world.IO->OnFramesCaughtUpToLive();
        client.world.IO->UserChoseHero.Add(Bind<&Person::OnChose>(this));
    }

    // What the player does before the next frame.
    void Act() {
        ++frame_;
        // One chance in 600 per frame, so the line breaks about every 40 seconds.
        if (isActing && Chance(40 * kSecond)) BreakLine();
        // frame_ is already 1 at the first comparison, so the initial backAt_ of 0 sends no join.
        // After a break this holds in a single frame, the first in which IsAway is false again.
        if (backAt_ == frame_) {
            match_.extra.push_back({client_.playerId, WorldIO::CODE_SERVER_PLAYER_JOIN, {}});
        }
        if (const WorldPlayer* user = User(); user && !IsAway()) {
            if (user->Team == 0) {
                // He asks in frames 1, 46, 91 and so on until he has a team, which leaves time for
                // an answer to arrive.
                if (frame_ % (3 * kSecond) == 1) Join();
            } else {
                Play(*user);
            }
        }
        Deliver();
    }
    bool isActing = true;  // otherwise he just waits at home
    bool IsAway() const { return frame_ < backAt_; }
    WorldPlayer* User() const { return client_.world.Players->User(); }

    // Called after each frame.
    void ExpectWhomHeChose() {
        const WorldPlayer& user = *User();
        const Entity* hero = user.HasActiveEntity() ? user.GetEntity() : nullptr;
        // hero_ is compared by address and never followed, so the old entity need not exist any
        // more. A frame without a hero stores null, so coming back after a fall is not taken for a
        // change.
        if (hero && hero_ && hero != hero_) {
            if (client_.world.Rules->WithinActiveTime()) {
                EXPECT_GE(frame_ - changed_, 5 * kSecond) << "healthy again and again";
            }
            EXPECT_FALSE(user.Plays(played_)) << "the same hero, but healthy";
            changed_ = frame_;
        }
        hero_ = hero;
        if (hero) played_ = user.SpawnedHeroTO->card->template_();
        // The player may have come home only at the end of the frame.
        const bool mayChange = user.CanChangeClassNow() && frame_ - changed_ > 5 * kSecond;
        // exchange stores this frame's answer and returns the previous one, so the choice must be
        // in effect only when a change was allowed in two frames running. heard_ counts here, not
        // chosen_, because a wish still on the line cannot be played yet.
        if (std::exchange(mightChange_, mayChange) && mayChange && hero && heard_) {
            EXPECT_TRUE(user.Plays(heard_)) << "player " << user.Uid() << " in frame " << frame_;
        }
    }
    void ExpectHisChoiceInTheEnd() const {
        EXPECT_TRUE(User()->Plays(chosen_)) << "player " << User()->Uid();
    }

  private:
    void OnChose(const CharacterTO& hero) { heard_ = hero.card->template_(); }
    void Join() { client_.world.IO->UserJoinTeam(TestMatch::MakePlayer(client_.playerId), -1); }
    // A call takes one number from random_, so reordering the conditions around it changes what a
    // seed plays.
    bool Chance(int oneIn) { return random_() % static_cast<unsigned>(oneIn) == 0; }

    // The player walks home and away, fires at whatever is in the middle, and changes his mind.
    void Play(const WorldPlayer& user) {
        WorldIO& io = *client_.world.IO;
        const auto& characters = user.PlayerTO().characters;
        // The first wish needs no luck and is made even if he no longer acts, since the final
        // check needs a chosen_. Later ones come up about every 45 frames.
        if ((!chosen_ || (isActing && Chance(3 * kSecond))) && user.CanChangeClassNow()) {
            const CharacterTO& wish = *characters[random_() % characters.size()];
            chosen_ = wish.card->template_();
            io.UserChooseHero(wish, false);
        }
        if (!user.HasActiveEntity()) return;
        if (Chance(10 * kSecond)) goesHome_ = !goesHome_;
        const FVector here = user.GetEntity()->Position();
        const FVector home = client_.world.Layout->GetTeamSpawnPoint(user.Team, false)->Position;
        const FVector way = (goesHome_ || !isActing ? home : FVector()) - here;
        const FVector aim = (FVector() - here).Normalized();
        io.UserHeroControl(here, here + way.Normalized() * 3, WeaponTypeAssignment::None, aim);
        if (Chance(kSecond)) {
            io.UserHeroUseWeapon(WeaponTypeAssignment::Primary, here, here + aim * 5, frame_);
        }
    }

    // --- His line: what must arrive does so in its order, some of it a second late.

    void Send(FrameMessage message, bool reliable) {
        if (IsAway() || (!reliable && Chance(5))) return;
        const int delay = Chance(6) ? kSecond + static_cast<int>(random_() % 5) : 2;
        // A message never overtakes an earlier one: if the last is due in frame 27, one sent in
        // frame 11 and due in 13 waits until 27 too. So line_ stays sorted, and Deliver need only
        // look at its front.
        const int before = line_.empty() ? 0 : line_.back().first;
        line_.emplace_back(std::max(before, frame_ + delay), std::move(message));
    }
    void Deliver() {
        while (!line_.empty() && line_.front().first <= frame_) {
            client_.outbox.push_back(std::move(line_.front().second));
            line_.pop_front();
        }
    }
    // Everything that is on its way over the player's line is lost.
    void BreakLine() {
        if (IsAway() || !User()) return;
        line_.clear();
        // He is away for 15 to 239 frames, a little under 16 seconds at most.
        backAt_ = frame_ + kSecond + static_cast<int>(random_() % (15 * kSecond));
        match_.extra.push_back({client_.playerId, WorldIO::CODE_SERVER_PLAYER_LEFT, {}});
    }

    TestMatch& match_;
    TestClient& client_;
    std::mt19937 random_;
    std::deque<std::pair<int, FrameMessage>> line_;  // with the frames in which they arrive
    const CharacterCardTemplate* chosen_ = nullptr;
    const CharacterCardTemplate* heard_ = nullptr;  // the last choice that has arrived
    const Entity* hero_ = nullptr;
    const CharacterCardTemplate* played_ = nullptr;
    int frame_ = 0;
    int backAt_ = 0;
    // Far enough back for the first change to pass the wait of 75 frames: in frame 1 the gap is
    // already 1001.
    int changed_ = -1000;
    bool mightChange_ = false;
    bool goesHome_ = false;
};

TEST(HonestPlayers, PlayWhomTheyChoseLast) {
    TesselRoot root;
    const auto game = ReadKnownGame(root);
    root.Register(game, true);
    for (auto& rules : game->levelRules) rules->winningScore = rules->endTimeSeconds = 0;
    for (unsigned seed = 1; seed <= 6; ++seed) {
        const char* level = seed % 2 == 0 ? "clockworks" : "scrapyard";
        SCOPED_TRACE(level + (" " + std::to_string(seed)));
        TestMatch match(*game, level, 3, static_cast<int>(seed));
        match.GiveAllCards();
        // The handlers set in the constructor keep the address of their Person, so the people must
        // not move as more are added. A deque leaves its elements in place when it grows at the
        // end; a vector would not.
        std::deque<Person> people;
        for (auto& client : match.clients) {
            // Steps of 9 keep the seeds apart: the first person gets 1 to 6 over the six matches,
            // the second 10 to 15.
            people.emplace_back(match, *client, people.size() * 9 + seed);
        }
        const auto run = [&](int seconds) {
            for (int i = 0; i < seconds * kSecond; ++i) {
                for (Person& person : people) person.Act();
                // Players 1, 2 and 3 fall in turn, at i = 49, 99 and 149, and then player 1 again.
                const int falls = 1 + i / 50 % 3;
                if (people[0].isActing && i % 50 == 49 &&
                    match[0].world.Players->FindActive(falls)->GetEntity()) {
                    match.Kill(falls);
                } else {
                    match.Run();
                }
                // This leaves only the lambda; the check of HasFailure after the runs is what ends
                // the test.
                if (HasFatalFailure()) return;
                for (Person& person : people) person.ExpectWhomHeChose();
            }
        };
        run(120);
        for (Person& person : people) person.isActing = false;
        // These 600 quiet frames outlast the longest break of 239, the delay of up to 19 and the
        // wait of 75 between changes, so the last wish must be in effect afterwards.
        run(40);
        if (HasFailure()) return;
        for (const Person& person : people) person.ExpectHisChoiceInTheEnd();
    }
}

}  // namespace
}  // namespace grindle
