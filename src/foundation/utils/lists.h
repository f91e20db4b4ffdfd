#pragma once

#include <algorithm>
#include <iterator>

namespace grindle {

template <class List, class T>
bool Contains(const List& list, const T& item) {
    return std::find(std::begin(list), std::end(list), item) != std::end(list);
}

// The place of the first item in a list that equals this one, or -1.
template <class List, class T>
int IndexOf(const List& list, const T& item) {
    const auto found = std::find(std::begin(list), std::end(list), item);
    return found == std::end(list) ? -1 : static_cast<int>(found - std::begin(list));
}

}  // namespace grindle
