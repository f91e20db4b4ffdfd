/*
 * Follows a player's record from the first start into the save file and back. Most tests alter the
 * content, the file or the record between two calls of session.Start(), and then look at what the
 * new start made of it. Save() writes the record and tells whether that worked, while ReadSave and
 * Write go past the profile to the file itself. What fails must cost the player nothing: a bad
 * file is kept, and an unwritten record stays dirty.
 */
#include "meta/profile/user_profile.h"
#include "config/root/settings.h"

#include <gtest/gtest.h>

#include <fstream>

#include "foundation/files/write_file_safely.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_monies.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_profile_stats.h"
#include "meta/support/test_session.h"
#include "support/hex.h"

namespace grindle {
namespace {

struct UserProfileTest : testing::Test {
    // Null if the file cannot be read, so a test should check the result before it looks inside.
    Box<PlayerProfileTO> ReadSave() {
        const auto bytes = ReadWholeFile(session.SaveFile());
        return bytes ? FromBytes<PlayerProfileTO>(*bytes) : nullptr;
    }
    // Opening the stream empties the file, and the temporary closes it at the end of the
    // statement, so the text is all that the next start finds.
    void Write(std::string_view text) {
        std::ofstream(session.SaveFile(), std::ios::binary) << text;
    }
    TestSession session;
};

TEST_F(UserProfileTest, ANewAccountIsCompleteAndOnTheDiskAtOnce) {
    session.Start();
    PlayerProfile& profile = session.Profile();
    EXPECT_EQ(profile.Varnel().size(), 36u);
    EXPECT_EQ(profile.Monies.Get(1u), 100);
    EXPECT_TRUE(profile.Heroes.OwnsHero(session.Hero(1)));
    EXPECT_EQ(profile.CharacterCards.GetAllSelectedCards().size(), 1u);
    // No test code has called Save() here: the start itself must have written the account.
    const Box<PlayerProfileTO> saved = ReadSave();
    ASSERT_TRUE(saved);
    EXPECT_EQ(saved->basicInfo->varnel, profile.Varnel());
    EXPECT_EQ(saved->heroes->heroes.size(), 1u);
}

TEST_F(UserProfileTest, TheFileHasTheBytesThatServicesRead) {
    session.content.heroLeveling.clear();
    session.content.metaConfig->startingMonies.pop_back();
    session.Start();
    PlayerProfileTO& record = session.Profile().Record();
    *record.basicInfo = PlayerBasicInfoTO();
    // Short fixed values replace what the start has filled in, so that the whole file can be
    // spelled out below.
    record.basicInfo->varnel = "a";
    record.basicInfo->name = "b";
    record.basicInfo->avatarId = 1;
    record.heroes->heroes[0]->heroLevelCap = 3;
    session.User().MarkDirty();
    ASSERT_TRUE(session.User().Save());
    // Compares the file byte for byte. A changed field number, type or order fails here even if
    // the program could still read its own files.
    EXPECT_EQ(
        *ReadWholeFile(session.SaveFile()),
        Hex("12 08 0A 01 61 12 01 62 18 01 32 07 0A 05 04 08 01 30 06 3A 00 42 07 0A 05 08 01 "
            "10 C8 01 82 01 09 0A 07 06 08 01 18 02 20 01 BA 01 0E 08 80 D0 95 FF BC 31 10 80 D0 "
            "95 "
            "FF BC 31"));
}

TEST_F(UserProfileTest, EverythingIsThereAfterARestartWhatNobodyKnowsIncluded) {
    session.Start();
    PlayerProfile& profile = session.Profile();
    profile.SetName("Rosa");
    profile.Monies.Set(1u, 77);
    profile.Stats.Set(PlayerStatKey::Damage, FixedNumber::FromInt(5));
    // Written straight into the record, past the profile's own methods, to show that such data
    // survive saving and loading too.
    profile.Record().guild.Make().guildUid = "guild";
    ASSERT_TRUE(session.User().Save());
    const PlayerProfileTO saved = profile.PopulateToTO();
    session.Start();
    EXPECT_TRUE(Equal(session.Profile().PopulateToTO(), saved));
    EXPECT_EQ(session.Profile().Name(), "Rosa");
    EXPECT_EQ(session.Profile().Record().guild->guildUid, "guild");
}

TEST_F(UserProfileTest, ABuildMayBringTheSaveThatPlayersBeginWith) {
    PlayerProfileTO made;
    // The made record has a name but no varnel, so the 36 characters checked below must have been
    // given at the start.
    made.basicInfo.Make().name = "Tester";
    const Bytes bytes = made.ToBytes();
    session.resources.texts["saves/sav2Linux"] = std::string(bytes.begin(), bytes.end());
    session.Start();
    EXPECT_EQ(session.Profile().Name(), "Tester");
    EXPECT_EQ(session.Profile().Varnel().size(), 36u) << "an account of his own";
}

TEST_F(UserProfileTest, AFileThatIsNoSaveIsKeptWhileANewAccountTakesItsPlace) {
    // An empty file is treated like one with nonsense: it is no save, and it is kept.
    for (const std::string text : {"", "\xFF\xFF\xFF nonsense"}) {
        session.Start();
        Write(text);
        session.Start({.Varnel = "account", .Ruvel = "device"});
        EXPECT_EQ(session.Profile().Varnel(), "account");
        EXPECT_EQ(session.Profile().Monies.Get(1u), 100);
        const std::vector<std::string> told = session.ui.TakeList();
        ASSERT_EQ(told.size(), 1u);
        // The last line of the notice is the path of the kept file. The size found there must
        // match what was written, 0 bytes in the first round and 12 in the second.
        const std::string kept = told[0].substr(told[0].rfind('\n') + 1);
        EXPECT_EQ(std::filesystem::file_size(kept), text.size()) << kept;
        EXPECT_TRUE(ReadSave());
        session.ui.CloseNotice();
    }
}

TEST_F(UserProfileTest, AFileThatCannotBeReadNowStaysAndEndsTheGame) {
    session.Start();
    const auto file = session.SaveFile();
    std::filesystem::rename(file, session.folder / "away");
    // A directory under the save's name exists but cannot be read as a file. Unlike nonsense in a
    // file, this must end the start, since a new account could otherwise take the place of a save
    // that is only out of reach for now.
    std::filesystem::create_directory(file);
    std::vector<ErrorIncident> incidents;
    session.errors.ShowIncident = [&](const ErrorIncident& each) { incidents.push_back(each); };
    EXPECT_THROW(session.Start(), FileError);
    ASSERT_EQ(incidents.size(), 1u);
    EXPECT_TRUE(incidents[0].EndsProgram);
    EXPECT_NE(incidents[0].FriendlyMessage.find(file.string()), std::string::npos);
    EXPECT_FALSE(session.User().Save()) << "there is nobody yet";
    EXPECT_TRUE(std::filesystem::is_directory(file));
}

TEST_F(UserProfileTest, NobodyIsWithoutAHeroWhateverTheGameHasLost) {
    session.Start();
    session.User().Save();
    const auto cards = session.content.characterCards;
    // The card that the player has saved is now unknown to the content, which would leave him with
    // none. The start gives him the starting card 3 instead, and the old one stays in his record:
    // when the content is back, he has both.
    session.content.characterCards[0]->id = 7;
    session.content.metaConfig->startingCards_id = {3};
    session.Start();
    ASSERT_EQ(session.Profile().CreateWorldPlayerTO().characters.size(), 1u);
    EXPECT_EQ(session.Profile().CreateWorldPlayerTO().characters[0]->card->template_id, 3u);
    session.User().Save();
    session.content.characterCards = cards;
    session.Start();
    EXPECT_EQ(session.Profile().CreateWorldPlayerTO().characters.size(), 2u);
}

TEST_F(UserProfileTest, WhatNewerDataGrantForACardIsForThoseWhoHaveIt) {
    const auto cap = [&] { return session.Profile().Heroes.GetHeroes()[0]->heroXPCap; };
    session.content.metaConfig->startingHeroXpCap = 0;
    session.content.heroLeveling[0]->levels[1]->xpRequired = 1000;
    session.Start();
    session.Profile().CharacterCards.Add(&session.Card(2), 1);
    session.User().Save();
    const int before = cap();
    auto& granted = session.content.characterCardLeveling[1]->levels[0]->uncapXp;
    // The grant rises by 20 and then falls back. The first restart lifts the cap to before + 20,
    // the second must leave it there. Saving in between makes the raised cap part of what the
    // second restart loads.
    for (const int more : {20, -20}) {
        granted += more;
        session.Start();
        EXPECT_EQ(cap(), before + 20) << "what he has stays";
        session.User().Save();
    }
}

TEST_F(UserProfileTest, WhatCannotBeWrittenStaysToBeSavedAndIsToldOnce) {
    session.Start();
    const auto file = session.SaveFile();
    std::filesystem::remove(file);
    // A file cannot take the place of a directory that has something in it, so each Save() fails
    // until remove_all has cleared the way.
    std::filesystem::create_directories(file / "in the way");
    session.User().MarkDirty();
    EXPECT_FALSE(session.User().Save());
    EXPECT_FALSE(session.User().Save());
    EXPECT_TRUE(session.User().Dirty());
    // Two saves have failed by now, but the player gets a single notice.
    EXPECT_EQ(session.ui.TakeList().size(), 1u);
    session.Profile().Monies.Set(1u, 777);
    EXPECT_FALSE(session.User().Save());
    // The 777 has never reached the disk, so this start has to take it from what the program still
    // holds in memory.
    session.Start();
    EXPECT_EQ(session.Profile().Monies.Get(1u), 777) << "as long as the program runs";
    std::filesystem::remove_all(file);
    EXPECT_TRUE(session.User().Save());
    EXPECT_FALSE(session.User().Dirty());
    session.Start();
    EXPECT_EQ(session.Profile().Monies.Get(1u), 777);
}

TEST_F(UserProfileTest, SecretsAreNeitherInTheFileNorInWhatIsUploaded) {
    struct Upload : Live {
        void On(const std::string&, const PlayerProfileTO& record) {
            secrets = TakeSecretsOf(record);
        }
        // Joins both secrets into one text: ruvel, and a "!" if there is an authPayload. Empty
        // means that the record has neither, while "nothing came" would show that no upload took
        // place.
        static std::string TakeSecretsOf(const PlayerProfileTO& record) {
            return record.basicInfo->ruvel +
                   (record.activeMatch->matchJoinInfo->authPayload ? "!" : "");
        }
        std::string secrets = "nothing came";
    } upload;
    session.Start({.Varnel = "account", .Ruvel = "device token"});
    session.uploads.Add(Bind<&Upload::On>(&upload));
    auto& match = session.Profile().Record().activeMatch.Make().matchJoinInfo.Make();
    match.roomId = "room";
    match.authPayload = Bytes{1, 2, 3};
    ASSERT_TRUE(session.User().Save());
    EXPECT_EQ(upload.secrets, "");
    EXPECT_EQ(Upload::TakeSecretsOf(*ReadSave()), "");
    // The file has neither secret, as just checked, yet both return after a restart, so they have
    // to be kept apart from it.
    session.Start();
    EXPECT_EQ(session.Profile().BasicData().ruvel, "device token");
    EXPECT_EQ(session.Profile().Record().activeMatch->matchJoinInfo->authPayload, (Bytes{1, 2, 3}));
}

TEST_F(UserProfileTest, AnAccountKeepsItsMatchServiceAsLongAsThereIsOne) {
    using enum MultiplayerMode;
    auto& modes = session.content.multiplayerConfig.Make().multiplayerAbTestingModes;
    session.Start({.Varnel = "abc"});
    EXPECT_EQ(session.User().MultiplayerMode(), VexaSyncUdp) << "not shared out";
    modes = {VexaSyncUdp, PhotonUdp, VexaSyncTcp};
    session.Start();
    const auto assigned = session.User().MultiplayerMode();
    // The number comes from the characters of "abc", with codes 97, 98 and 99: 31 * (31 * 97 + 98)
    // + 99 = 96354. The remainder by 3 modes is 0, which picks the first of them.
    EXPECT_EQ(assigned, VexaSyncUdp) << "96354 is divisible by 3";
    session.Start();
    EXPECT_EQ(session.User().MultiplayerMode(), assigned);
    // The assigned mode is no longer in the list, so the account must get another; with one entry
    // there is only one choice.
    modes = {PhotonUdp};
    session.Start();
    EXPECT_EQ(session.User().MultiplayerMode(), PhotonUdp);
}

}  // namespace
}  // namespace grindle
