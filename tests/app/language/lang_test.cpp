/*
 * Checks how texts are looked up by language, how the writing of numbers follows that language,
 * and how a device's locale becomes a language code. Once a Lang has been made, the static
 * QZLang::Tran answers from its texts. SetLanguage changes both these answers and CurrentCulture,
 * which is shared and outlives the Lang.
 */
#include "app/language/lang.h"

#include <gtest/gtest.h>

#include "app/config/config.h"
#include "app/language/locale_key_map.h"
#include "app/settings/device_settings.h"
#include "engine/services/device_facts.h"
#include "foundation/text/culture.h"
#include "support/memory_resources.h"
#include "support/record.h"

namespace grindle {
namespace {

using Texts = std::vector<std::pair<const char*, const char*>>;

Translation Text(const char* id, const Texts& texts) {
    return With<Translation>([&](auto& text) {
        text.id = id;
        for (const auto& [language, value] : texts) {
            text.translations.push_back(With<LangStrings>([&](auto& made) {
                made.key = language;
                made.value = value;
            }));
        }
    });
}

struct LangTest : testing::Test {
    LangTest() {
        const auto language = [](const char* code) {
            return With<LanguageConfig>([&](auto& made) { made.id = made.defaultCulture = code; });
        };
        auto texts = std::make_shared<LangConfig>();
        texts->languages = {language("en"), language("fr")};
        // The texts differ in how complete they are: "play" has both languages, "shop" has no
        // French entry.
        texts->translations = {Text("play", {{"en", "Play"}, {"fr", "Jouer"}}),
                               Text("shop", {{"en", "Shop"}}),
                               Text("chat", {{"en", "Chat"}, {"fr", ""}})};
        config.Lang.Set(texts);
    }

    MemoryResources resources;
    Config config{resources};
    SettingsStore store;
    DeviceSettings device{store, store};
};

TEST_F(LangTest, TextsAreInThePlayersLanguageElseInEnglish) {
    Lang lang(config.Lang, device);
    EXPECT_EQ(QZLang::Tran("play"), "Play");
    // An unknown id comes back between stars unless the caller gives a text to use instead.
    EXPECT_EQ(QZLang::Tran("lost"), "*lost*");
    EXPECT_EQ(QZLang::Tran("lost", "Lost"), "Lost");
    EXPECT_EQ(QZLang::Tran("", "Lost"), "");

    lang.SetLanguage("fr");
    EXPECT_EQ(QZLang::Tran("play"), "Jouer");
    EXPECT_EQ(QZLang::Tran("shop"), "Shop");
    EXPECT_EQ(QZLang::Tran("chat"), "chat");  // somebody has to notice
    EXPECT_TRUE(lang.HasTran("play"));
    // HasTran asks about the current language alone: "shop" is shown in English, yet counts as
    // missing in French.
    EXPECT_FALSE(lang.HasTran("shop") || lang.HasTran("chat") || lang.HasTran("lost"));
    // A new Lang over the same device settings begins in French, so the choice is kept there and
    // not in the object.
    EXPECT_EQ(Lang(config.Lang, device).CurrentLanguage(), "fr");
}

TEST_F(LangTest, NumbersAreWrittenInTheSameLanguage) {
    Lang lang(config.Lang, device);
    lang.SetLanguage("fr");
    EXPECT_EQ(CurrentCulture().decimalSeparator, ",");
    lang.SetLanguage("xx");  // nobody knows how
    // A language without a known culture leaves the former one in place, here the French comma.
    EXPECT_EQ(CurrentCulture().decimalSeparator, ",");
    lang.SetLanguage("en");
    EXPECT_EQ(CurrentCulture().decimalSeparator, ".");

    // The third argument is the culture of the system. Its region counts only for its own
    // language: German is then written the Swiss way, with a point, while French keeps its comma.
    Lang inSwitzerland(config.Lang, device, "de-CH");
    inSwitzerland.SetLanguage("fr");
    EXPECT_EQ(CurrentCulture().decimalSeparator, ",");
    inSwitzerland.SetLanguage("de");
    EXPECT_EQ(CurrentCulture().decimalSeparator, ".") << "his own language";
    // Puts the shared culture back, or later tests would write numbers the Swiss way.
    inSwitzerland.SetLanguage("en");
}

TEST(LocaleKeyMap, NamesTheLanguageOfTheDevice) {
    // The "?" is the fallback handed to the call, so it marks a language that is not known.
    // Chinese is split by region or script, and Norwegian "nb" is folded into "no".
    const std::pair<const char*, const char*> known[] = {
        {"de_AT", "de"},    {"nb_NO", "no"},      {"hi_IN", "?"}, {"zh_HK", "zh-hk"},
        {"zh_CN", "zh-cn"}, {"zh_Hant", "zh-tw"}, {"C", "en"},
    };
    for (const auto& [locale, code] : known) {
        DeviceFacts device;
        ReadLocale(locale, device);
        EXPECT_EQ(GetSystemIso6391Key(device, "?"), code) << locale;
    }
    const std::pair<const char*, const char*> names[] = {
        {"de", "German"}, {"nn", "Norwegian"}, {"hi", "Unknown"}};
    for (const auto& [language, name] : names) {
        EXPECT_EQ(GetSystemLanguage({.language = language}), name);
    }
}

}  // namespace
}  // namespace grindle
