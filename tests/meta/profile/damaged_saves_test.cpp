// A save may be damaged, empty, or written by a program that is older or newer.
#include <gtest/gtest.h>

#include <limits>

#include "config/meta/gacha.h"
#include "foundation/files/write_file_safely.h"
#include "meta/economy/player_boosters.h"
#include "meta/economy/player_timed_gacha_boxes.h"
#include "meta/profile/player_local_notifications.h"
#include "meta/support/regular_player.h"
#include "protostore/records/field_access.h"

namespace grindle {
namespace {

// Where a number of a record lies.
struct Number {
    // Points into the record that was walked, so it holds only as long as that record lives and
    // its lists keep their place.
    void* at;
    const FieldType* field;

    void Set(int64_t value) const {
        // A nullable number is taken to be an optional uint32_t. The cast keeps the low 32 bits:
        // -1 and the largest int64_t both become 4294967295, the smallest becomes 0.
        if (field->form == Form::Nullable) {
            *static_cast<std::optional<uint32_t>*>(at) = static_cast<uint32_t>(value);
        } else if (SizeOf(field->encoding) == sizeof(int64_t)) {
            Store(at, value);
        } else {
            // Clamped rather than cut, since a cast would turn the largest int64_t into -1 and the
            // smallest into 0, and the limits of the narrow field would go untried. The constants
            // are 64 bits wide because std::clamp wants one type.
            constexpr int64_t kLeast = std::numeric_limits<int32_t>::min();
            constexpr int64_t kMost = std::numeric_limits<int32_t>::max();
            Store(at, static_cast<int32_t>(std::clamp(value, kLeast, kMost)));
        }
    }
};

// A record is no number itself; AddNumbers goes into it instead.
bool IsNumber(const FieldType& field) {
    switch (field.encoding) {
        case Encoding::Uint32:
        case Encoding::Int32:
        case Encoding::Sint32:
        case Encoding::Uint64:
        case Encoding::Int64:
        case Encoding::Sint64:
        case Encoding::Duration:
            return true;
        default:
            return false;
    }
}

// Collects the numbers of a record and of all that it holds.
void AddNumbers(ProtoItem& item, std::vector<Number>& numbers) {
    // The order depends only on the types and on what the record holds, so a record and its copy
    // give the same number at the same index. An empty box has no item and is passed over.
    const auto add = [&](void* value, const FieldType& field) {
        if (IsNumber(field)) numbers.push_back({value, &field});
        if (field.encoding != Encoding::Record) return;
        if (ProtoItem* held = static_cast<AnyBox*>(value)->Item()) AddNumbers(*held, numbers);
    };
    const auto addAll = [&](std::span<const FieldType> fields) {
        for (const FieldType& field : fields) {
            void* value = ValueOf(item, field);
            if (!field.list) {
                add(value, field);
                continue;
            }
            ForEachElement(value, field,
                           [&](const void* element) { add(const_cast<void*>(element), field); });
        }
    };
    if (item.Type().base) addAll(item.Type().base->fields);
    addAll(item.Type().fields);
}

struct DamagedSavesTest : testing::Test {
    // The player has a little of everything.
    DamagedSavesTest() {
        for (int day = 0; day < 10; ++day) player.PlayDay();
        PlayerProfile& profile = player.profile();
        // Money comes first, so that the purchases below can be paid. Their results are not
        // checked.
        profile.Monies.Set(1u, 50'000);
        profile.Monies.Set(2u, 5'000);
        auto& ladder = player.Ladder();
        TryPurchase(profile, ladder.EnrollInTournament());
        TryPurchase(profile, ladder.BuyLife());
        for (int i = 0; i < 3; ++i) ladder.DebugMatchWon();
        for (const auto& booster : profile.Config().boosters) {
            profile.Boosters.Add(*booster);
            profile.Boosters.StartBooster(*booster);
            // Added once more after the start, so that the save has seen both a started booster
            // and a later addition.
            profile.Boosters.Add(*booster);
        }
        for (const auto& gem : profile.Config().gearGems) profile.Inventory.Add(*gem);
        for (const auto& box : profile.Config().gachaBoxes) profile.TimedGachas.TryAdd(*box);
        // Taken last, as only what is in the profile by now can be damaged later.
        lived = profile.PopulateToTO();
    }
    // What a player does, and what his screens ask.
    void PlayOn() {
        PlayerProfile& profile = player.profile();
        // Whatever the numbers say, the player must have a character to enter a match with. Most
        // other results are ignored: a refused purchase is fine, a crash or a freeze is not.
        EXPECT_FALSE(profile.CreateWorldPlayerTO().characters.empty());
        player.PlayMatch();
        player.Spend();
        profile.ArenaSeasons.GetTimeRemainingToSeasonEnd();
        profile.LocalNotifications.MarkDirty();
        profile.LocalNotifications.SaveIfRequired();
        player.Ladder().GetEligiableRewards();
        player.Ladder().GetRewardsAhead();
        player.Ladder().ClaimNextClaimableReward();
        TryPurchase(profile, player.Ladder().BuyLife());
        TryPurchase(profile, player.Ladder().PrestigeTournament());
        player.session.log.Take();
        player.session.TakeEvents();
    }

    RegularPlayer player;
    PlayerProfileTO lived;
};

TEST_F(DamagedSavesTest, AnyNumberMayBeWrong) {
    std::vector<Number> all;
    AddNumbers(lived, all);
    EXPECT_GT(all.size(), 100u);
    for (size_t i = 0; i < all.size(); ++i) {
        using Limits = std::numeric_limits<int64_t>;
        for (const int64_t value : {int64_t{-1}, Limits::min(), Limits::max()}) {
            PlayerProfileTO damaged = lived;
            std::vector<Number> numbers;
            // Collected again from the copy, because the numbers in all point into lived, which
            // must stay whole for the next round. Index i means the same field in both.
            AddNumbers(damaged, numbers);
            numbers[i].Set(value);
            SCOPED_TRACE(std::string(numbers[i].field->name) + " " + std::to_string(value));
            player.profile().PopulateFromTO(std::move(damaged));
            // Real time and not the session's, to notice a loop that counts as far as a damaged
            // number tells it to.
            const SteadyTime start = SystemClock().SteadyNow();
            PlayOn();
            EXPECT_LT(SystemClock().SteadyNow() - start, std::chrono::seconds(20)) << "it freezes";
        }
    }
}

// --- The file

struct SaveFileTest : testing::Test {
    SaveFileTest() {
        session.Start();
        session.Profile().Monies.Set(1u, 700);
        session.Profile().CharacterCards.Add(&session.Card(3), 5);
        session.Profile().Record().guild.Make().guildUid = "guild";
        session.User().Save();
        good = *ReadWholeFile(session.SaveFile());
        // The session must not write over the damaged file before the test has looked at it.
        session.device.AutoSaveEnabled.Set(false);
    }
    Bytes Damage(Chance& chance) const {
        Bytes bytes = good;
        const auto any = [&] {
            // The upper end of Range is left out, so this is a valid index from 0 to size - 1; the
            // bytes must not be empty.
            return static_cast<size_t>(chance.Range(0, static_cast<int>(bytes.size())));
        };
        // Gives 0 to 4, so two files in five come to the default and have single bytes
        // overwritten.
        switch (chance.Range(0, 5)) {
            case 0:
                bytes.resize(any());
                break;
            case 1:
                std::fill(bytes.begin() + static_cast<ptrdiff_t>(any()), bytes.end(), 0);
                break;
            case 2:  // a field of a program that is newer
                for (const uint8_t byte : {0xFA, 0x0F, 0x01, 0x41}) bytes.push_back(byte);
                break;
            default:
                // One to three bytes. A new value may equal the old one, so a file can come out
                // undamaged, which the test allows for.
                for (int i = chance.Range(1, 4); i > 0; --i) {
                    bytes[any()] = static_cast<uint8_t>(chance.Range(0, 256));
                }
        }
        return bytes;
    }
    // Whether a file in the folder has these bytes; forgets all but the save.
    bool IsKept(const Bytes& bytes) {
        bool isKept = false;
        for (const auto& file : std::filesystem::directory_iterator(session.folder.Path())) {
            if (file.path() == session.SaveFile()) continue;
            // The comparison is made before the |=, so one equal file is enough, and the loop goes
            // on to remove the rest for the next round.
            isKept |= *ReadWholeFile(file.path()) == bytes;
            std::filesystem::remove(file.path());
        }
        return isKept;
    }
    TestSession session;
    Bytes good;
};

TEST_F(SaveFileTest, IsTakenOverOrStillThere) {
    constexpr int kFiles = 300;
    const GameConfig whole = session.content;
    // A fixed seed gives the same 300 files in each run, so the number in the trace leads back to
    // a failing one.
    Chance chance(1);
    for (int i = 0; i < kFiles; ++i) {
        SCOPED_TRACE(i);
        const Bytes bytes = Damage(chance);
        WriteFileSafely(session.SaveFile(), bytes, WaitForDisk::No);
        // The game's other data may lack what the player has.
        session.content.characterCards = whole.characterCards;
        session.content.currencies = whole.currencies;
        // Gives 0, 1 or 2, so the last card is missing in about a third of the rounds, and the
        // last currency, drawn separately, in another third.
        if (chance.Range(0, 3) == 0) session.content.characterCards.pop_back();
        if (chance.Range(0, 3) == 0) session.content.currencies.pop_back();
        session.Start();
        ASSERT_FALSE(session.Profile().CreateWorldPlayerTO().characters.empty());
        const bool isTold = !session.ui.TakeList().empty();
        // Both ways matter: a player who is told something must still have his old bytes in
        // another file, and no such file may pile up when nothing was wrong.
        ASSERT_EQ(IsKept(bytes), isTold);
        if (isTold) {
            // An unread notice comes back at the next start and would be taken for one about the
            // next file.
            session.ui.CloseNotice();
        } else {
            // A save that nobody was told about was understood as a whole.
            ASSERT_EQ(FromBytes<PlayerProfileTO>(bytes)->ToBytes(), bytes);
        }
        session.log.Take();
    }
}

// He may close the game in his first lesson, before any menu.
TEST_F(SaveFileTest, ThatWasDamagedIsToldUntilThePlayerHasReadIt) {
    WriteFileSafely(session.SaveFile(), Bytes{0xFF}, WaitForDisk::No);
    session.Start();
    const std::vector<std::string> told = session.ui.TakeList();
    ASSERT_EQ(told.size(), 1u);
    // Starting again without closing the notice must tell the same; only CloseNotice below ends
    // it.
    session.Start();
    EXPECT_EQ(session.ui.TakeList(), told);
    session.ui.CloseNotice();
    session.Start();
    EXPECT_EQ(session.ui.TakeList(), std::vector<std::string>());
}

}  // namespace
}  // namespace grindle
