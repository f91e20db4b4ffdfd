#pragma once

#include <string>

#include "app/language/lang_config_handle.h"
#include "foundation/text/qz_lang.h"

namespace grindle {

class DeviceSettings;

// The texts of the game in the language of the player: the translator of the whole program, for as
// long as it exists.
class Lang : public Translator {
  public:
    static constexpr std::string_view FallbackLanguage = "en";

    // Reads the player's language; the habits of the system's owner come as "de-CH".
    Lang(LangConfigHandle& texts, DeviceSettings& device, std::string systemCulture = {});

    const std::string& CurrentLanguage() const { return language_; }
    // Chooses a language by its code. Numbers are written as it does, or as they are where the
    // player lives, when it is spoken there; the device remembers it.
    void SetLanguage(const std::string& code);

    // A text by its id, in the fallback language where the player's has none. Texts that a download
    // lacks are those that came with the program. An id without any text shows itself, an unknown
    // one in asterisks, so that either is noticed.
    std::string_view Tran(std::string_view id, Fallback fallback) const override;
    // Whether the player's own language has the text.
    bool HasTran(std::string_view id) const;

  private:
    const Translation* Find(std::string_view id) const;
    void UpdateCulture();

    LangConfigHandle& texts_;
    DeviceSettings& device_;
    const std::string systemCulture_;
    std::string language_;
};

}  // namespace grindle
