#include "foundation/text/qz_lang.h"

#include <atomic>

namespace grindle {
namespace {

std::atomic<const Translator*> translator{nullptr};

std::string_view Find(std::string_view id, Fallback fallback) {
    const Translator* installed = translator.load(std::memory_order_acquire);
    return installed ? installed->Tran(id, fallback) : fallback.value_or("");
}

}  // namespace

Translator::~Translator() {
    const Translator* self = this;
    translator.compare_exchange_strong(self, nullptr);
}

void QZLang::SetTranslator(const Translator* installed) {
    translator.store(installed, std::memory_order_release);
}

std::string QZLang::Tran(std::string_view id, Fallback fallback) {
    return std::string(Find(id, fallback));
}

std::string QZLang::Tran(std::string_view id, const Replacements& replacements, Fallback fallback) {
    return ReplaceString(Find(id, fallback), replacements);
}

std::string QZLang::ReplaceString(std::string_view text, const Replacements& replacements) {
    CharArray filled(text.size());
    return WriteReplaced(filled, text, replacements).ToString();
}

CharArray& WriteLoc(CharArray& target, std::string_view id, Fallback fallback) {
    return target.Write(Find(id, fallback));
}

CharArray& WriteLoc(CharArray& target, std::string_view id, const CharReplacer& replacements,
                    Fallback fallback) {
    return WriteReplaced(target, Find(id, fallback), replacements);
}

}  // namespace grindle
