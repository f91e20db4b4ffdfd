#pragma once

#include <utility>

namespace grindle {

// A record with the changes that a test is about:
//     With<Tag>([](auto& tag) { tag.id = 3; })
template <class T, class Change>
T With(Change change) {
    T record;
    change(record);
    return record;
}

}  // namespace grindle
