#pragma once

#include <rapidjson/document.h>

#include <functional>
#include <string>
#include <string_view>

namespace grindle {

// Gives the text of a prototype by its id; throws when there is none.
using PrototypeText = std::function<std::string(std::string_view id)>;

// A prototype with everything that it "extends" written out. What it says itself is merged into
// that word by word; null takes away what was there.
rapidjson::Document ReadExtended(const PrototypeText& text, std::string_view id);

}  // namespace grindle
