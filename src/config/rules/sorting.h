#pragma once

#include <compare>
#include <type_traits>

#include "config/meta/cards.h"
#include "config/meta/shop.h"

namespace grindle {

// The order in which menus list records: cards and shop tabs with the smallest `ordering` first,
// all others with the largest; equal ones by id. Less than 0 means that `a` comes first.
template <class T>
requires requires(const T& record) {
    record.ordering, record.id;
}
std::strong_ordering Sort(const T& a, const T& b) {
    constexpr bool kSmallestFirst =
        std::is_same_v<T, CharacterCardTemplate> || std::is_same_v<T, ShopCategoryTemplate>;
    const auto order = kSmallestFirst ? a.ordering <=> b.ordering : b.ordering <=> a.ordering;
    return order != 0 ? order : a.id <=> b.id;
}

}  // namespace grindle
