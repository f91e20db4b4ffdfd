/*
 * Tests a spool that keeps log records as files, so that a later spool on the same folder can load
 * them, oldest first. A size limit decides how many stay.
 */
#include "foundation/logging/collector/log_spool.h"

#include <gtest/gtest.h>

#include <fstream>

#include "support/temporary_folder.h"

namespace grindle {
namespace {

std::string Texts(const std::vector<LogSpool::Record>& records) {
    std::string all;
    for (const LogSpool::Record& record : records) all += record.text + " ";
    return all;
}

TEST(LogSpool, KeepsRecordsForTheNextRun) {
    const TemporaryFolder folder;
    {
        LogSpool spool(folder / "logs", 1000);
        EXPECT_TRUE(spool.Load().empty());
        spool.Add("a");
        spool.Remove(spool.Add("b"));
        spool.Add("c");
    }
    // What else may lie in the folder: an empty record and foreign entries, which loading passes
    // over, and a half-written file, which it deletes.
    std::ofstream(folder / "logs" / "621355968000000000");
    std::ofstream(folder / "logs" / "621355968000000001.Ab12Cd") << "half a rec";
    std::ofstream(folder / "logs" / "notes.txt") << "of somebody else";
    std::filesystem::create_directory(folder / "logs" / "7");

    EXPECT_EQ(Texts(LogSpool(folder / "logs", 1000).Load()), "a c ");
    EXPECT_TRUE(std::filesystem::exists(folder / "logs" / "621355968000000000"));
    EXPECT_FALSE(std::filesystem::exists(folder / "logs" / "621355968000000001.Ab12Cd"));
    EXPECT_TRUE(std::filesystem::exists(folder / "logs" / "notes.txt"));
}

TEST(LogSpool, TheOldestMakeRoom) {
    const TemporaryFolder folder;
    LogSpool spool(folder.Path(), 10);
    const LogSpool::Key first = spool.Add("aaaa");
    spool.Add("bbbb");
    spool.Add("cccc");
    spool.Remove(first);  // gone already
    // Three records of 4 make 12, over the limit of 10, so the oldest went when the third was
    // added. With a limit of 5 only one still fits.
    EXPECT_EQ(Texts(LogSpool(folder.Path(), 10).Load()), "bbbb cccc ");
    EXPECT_EQ(Texts(LogSpool(folder.Path(), 5).Load()), "cccc ");
}

}  // namespace
}  // namespace grindle
