#pragma once

#include <rapidjson/document.h>

#include <string_view>

namespace grindle {

// Blocks that many prototypes extend may say what has to stay as it is, in two words of their text:
//
//     "SymbolDefinition": {"Modifiers": [
//         {"Component": "title/Label", "Field": "style", "Type": "Lock"}]},
//     "UILockedSizeSymbol": {"LockWidth": true}
//
// Who changes a locked field gets an Error. Of a component with unlocked ones, only those may be
// changed. A locked width or height is kept whatever size is written.

// Checks locks before what a prototype says is merged into the block that it extends.
void CheckSymbolLocks(const rapidjson::Value& block, const rapidjson::Value& own,
                      std::string_view blockId);
// Sets locked widths and heights back after the merge.
void KeepLockedSize(const rapidjson::Value& block, rapidjson::Value& merged);
// Takes both words out, as they mean nothing to the objects that are made of the text.
void ForgetSymbolWords(rapidjson::Value& json);

}  // namespace grindle
