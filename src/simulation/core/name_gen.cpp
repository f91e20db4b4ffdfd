#include "simulation/core/name_gen.h"

#include <random>

#include "config/root/lang_config.h"

namespace grindle {
namespace {

std::string AtLeastTwoDigits(int number) {
    const std::string digits = std::to_string(number);
    return digits.size() < 2 ? "0" + digits : digits;
}

}  // namespace

std::string NameGen::GetName(int seed, int postfixNumber) {
    random_.SetSeed(seed);
    const std::string prefix = Draw(prefixes_);
    const std::string suffix = Draw(suffixes_);
    if (prefix.empty() || suffix.empty()) {
        return "Player" + std::to_string(random_.Range(100, 10000));
    }
    return prefix + suffix + (postfixNumber < 0 ? "" : AtLeastTwoDigits(postfixNumber));
}

std::string NameGen::MakeName(const LangConfig* language, int postfixNumber) {
    return NameGen(language).GetName(static_cast<int>(std::random_device()() >> 1), postfixNumber);
}

std::string NameGen::Draw(Words& words) {
    if (!words.count) words.count = Count(words);
    return *words.count < 1 ? std::string() : TextOf(words, random_.Range(0, *words.count));
}

std::string NameGen::TextOf(const Words& words, int index) const {
    const Translation* word = language_->GetTranslationById(words.key + std::to_string(index));
    return word && !word->translations.empty() ? word->translations[0]->value : std::string();
}

int NameGen::Count(const Words& words) const {
    int count = 0;
    while (language_ && language_->GetTranslationById(words.key + std::to_string(count))) ++count;
    return count;
}

}  // namespace grindle
