/*
 * Finds a text in two steps: first the record of its id, then the entry of a language within it.
 * SetLanguage changes the language of these lookups, the device's setting and the culture
 * together. The data is asked for at each call and not kept here.
 */
#include "app/language/lang.h"

#include <algorithm>

#include "app/settings/device_settings.h"
#include "foundation/text/culture.h"

namespace grindle {
namespace {

const LangStrings* FindKey(const Translation& translation, std::string_view language) {
    for (const auto& text : translation.translations) {
        // Entries may be null and are skipped; the code has to match exactly.
        if (text && text->key == language) return text.Get();
    }
    return nullptr;
}

}  // namespace

Lang::Lang(LangConfigHandle& texts, DeviceSettings& device, std::string systemCulture)
    : texts_(texts),
      device_(device),
      systemCulture_(std::move(systemCulture)),
      language_(device.Language.Get()) {
    UpdateCulture();
    // Comes last, when the language and the culture are already set for whoever asks the
    // translator.
    QZLang::SetTranslator(this);
}

void Lang::SetLanguage(const std::string& code) {
    language_ = code;
    device_.Language.Set(code);
    UpdateCulture();
}

void Lang::UpdateCulture() {
    const LanguageConfig* language = texts_.Data().GetLanguageById(language_);
    // The hyphen keeps a short code from fitting a longer one: "de" fits "de-CH", but "fi" does
    // not fit "fil-PH".
    const bool isSystems = systemCulture_.starts_with(language_ + "-");
    const Culture* culture = isSystems  ? FindCulture(systemCulture_)
                             : language ? FindCulture(language->defaultCulture)
                                        : nullptr;
    // With no culture found, the one set before stays in force.
    if (culture) SetCulture(*culture);
}

const Translation* Lang::Find(std::string_view id) const {
    const Translation* translation = texts_.Data().GetTranslationById(id);
    return translation ? translation : texts_.BakedConfig().GetTranslationById(id);
}

std::string_view Lang::Tran(std::string_view id, Fallback fallback) const {
    if (id.empty()) return {};
    const Translation* translation = Find(id);
    if (!translation) {
        // The result is only a view, so its characters need a place that outlives the call. The
        // next unknown id on the same thread overwrites them.
        static thread_local std::string unknown;
        return fallback ? *fallback : unknown.assign("*").append(id).append("*");
    }
    const LangStrings* text = FindKey(*translation, language_);
    if (!text) text = FindKey(*translation, FallbackLanguage);
    return text && !text->value.empty() ? text->value : translation->id;
}

bool Lang::HasTran(std::string_view id) const {
    const Translation* translation = id.empty() ? nullptr : Find(id);
    const LangStrings* text = translation ? FindKey(*translation, language_) : nullptr;
    return text && !text->value.empty();
}

}  // namespace grindle
