// What the log collector is told beside a message.
#include "main/logging/game_logging.h"

#include <gtest/gtest.h>

#include "foundation/files/write_file_safely.h"
#include "foundation/logging/collector/logstash_logger.h"
#include "main/support/home.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

// Nobody takes the records, so they wait in the folder.
class GameLoggingTest : public testing::Test {
  protected:
    ~GameLoggingTest() override {
        logging.reset();
        Logger::Init({CapturedLog::Usual});
    }

    // Whether a record that is made now has this field.
    bool Tells(const std::string& name, const std::string& value) {
        logging->Collector()->SendWithStandardFields("Hello");
        std::filesystem::path last;
        for (const auto& file : std::filesystem::directory_iterator(folder / "logs")) {
            last = std::max(last, file.path());
        }
        const auto bytes = ReadWholeFile(last);
        const std::string record(bytes->begin(), bytes->end());
        return record.find('"' + name + "\":\"" + value + '"') != record.npos;
    }

    TemporaryFolder folder;
    std::optional<GameLogging> logging{
        std::in_place,
        GameLogging::Settings{.collectorHost = "localhost", .dataFolder = folder.Path()}};
};

TEST_F(GameLoggingTest, NamesThePlayerAsHeIsCalledNow) {
    Home home(folder.Path());
    home.Wait<MainMenu>();
    EXPECT_TRUE(Tells("playerName", home.Profile().Name()));
    home.Profile().SetName("Ann");
    home.Run(1.5);
    EXPECT_TRUE(Tells("playerName", "Ann"));
}

}  // namespace
}  // namespace grindle
