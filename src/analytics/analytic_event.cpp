/*
 * Builds analytic events and keeps their parameters as a list of names and values. The factories
 * at the end start an event by name and chain AddToAttribute, which puts a prefix before the key
 * and passes it to AddParam. AddParam drops what is empty and stores the rest through Set, which
 * keeps one value for each name. Names are looked up from the front of the list.
 */
#include "analytics/analytic_event.h"

#include <algorithm>

#include "config/rules/money.h"
#include "foundation/core/errors.h"
#include "foundation/platform/developer_run.h"

namespace grindle {
namespace {

// A name may hold one colon, but not at its start: "a:b" passes, while ":b" and "a:b:c" throw.
void CheckName(const std::string& name) {
    const size_t colon = name.find(':');
    if (colon == std::string::npos) return;
    if (colon == 0) throw ArgumentError("Param name can not start with seperator (:) in " + name);
    if (name.find(':', colon + 1) != std::string::npos) {
        throw ArgumentError("Param has multiple separators: " + name);
    }
}

}  // namespace

AnalyticParams::AnalyticParams() = default;
// The list is taken as it stands: unlike Set and AddParam, this neither merges equal names nor
// drops null values.
AnalyticParams::AnalyticParams(std::initializer_list<AnalyticParam> params) : params_(params) {}
AnalyticParams::AnalyticParams(const AnalyticParams&) = default;
AnalyticParams::AnalyticParams(AnalyticParams&&) noexcept = default;
AnalyticParams::~AnalyticParams() = default;
// The argument is already a copy or a moved value, so swapping cannot fail and assigning an object
// to itself does no harm.
AnalyticParams& AnalyticParams::operator=(AnalyticParams other) noexcept {
    params_.swap(other.params_);
    return *this;
}
bool AnalyticParams::operator==(const AnalyticParams&) const = default;

bool AnalyticValue::operator==(const AnalyticValue& other) const {
    const variant& mine = *this;
    // Calls the variant's own comparison by name: two values are equal when they hold the same
    // alternative with equal contents.
    return std::operator==(mine, other);
}

void AnalyticParams::Set(std::string_view name, AnalyticValue value) {
    // A known name keeps its place in the list and gets the new value; a new name goes to the end.
    if (AnalyticValue* found = Find(name)) {
        *found = std::move(value);
    } else {
        params_.push_back({std::string(name), std::move(value)});
    }
}

// Returns null if the name is missing. The pointer leads into the list, so do not keep it across a
// Set or Remove.
const AnalyticValue* AnalyticParams::Find(std::string_view name) const {
    const auto found = std::ranges::find(params_, name, &AnalyticParam::name);
    return found == params_.end() ? nullptr : &found->value;
}

AnalyticValue* AnalyticParams::Find(std::string_view name) {
    // Without as_const this would call itself for ever. Casting const away is allowed, as this
    // object is not const here.
    return const_cast<AnalyticValue*>(std::as_const(*this).Find(name));
}

void AnalyticParams::Remove(std::string_view name) {
    std::erase_if(params_, [&](const AnalyticParam& param) { return param.name == name; });
}

size_t AnalyticParams::size() const {
    return params_.size();
}
const AnalyticParam* AnalyticParams::begin() const {
    return params_.data();
}
const AnalyticParam* AnalyticParams::end() const {
    return params_.data() + params_.size();
}

AnalyticEvent& AnalyticEvent::AddParam(std::string_view name, AnalyticValue value) {
    // A null value is skipped, so it does not clear a value that was set before under the same
    // name.
    if (name.empty() || value.IsNull()) return *this;
    // A bad name throws in a developer's run; elsewhere it is stored unchecked.
    if (IsDeveloperRun()) CheckName(std::string(name));
    Params.Set(name, std::move(value));
    return *this;
}

AnalyticEvent& AnalyticEvent::AddToAttribute(std::string_view key, AnalyticValue value) {
    return AddParam(std::string(ATTRIBUTES_PREFIX).append(key), std::move(value));
}

AnalyticEvent& AnalyticEvent::AddSpendCurrency(const Money* money) {
    // Without money the event stays as it is, so CreatePurchase can pass its cost on unchecked.
    // Money that exists must have a currency, as its label is read below.
    if (!Exists(money)) return *this;
    return AddToAttribute("ig_currency_type_spend", money->currency()->idLabel)
        .AddToAttribute("ig_currency_quantity_spend", money->amount);
}

AnalyticEvent AnalyticEvent::CreateScreen(std::string_view screenName) {
    return AnalyticEvent("app.view").AddToAttribute("app_funnel_page", screenName);
}

AnalyticEvent AnalyticEvent::CreatePurchase(std::string_view itemId, std::string_view itemGroup,
                                            const Money* cost, int count) {
    return AnalyticEvent("ig.purchase")
        .AddToAttribute("ig_item", itemId)
        .AddToAttribute("ig_item_group", itemGroup)
        .AddToAttribute("ig_item_quantity", count)
        .AddSpendCurrency(cost);
}

AnalyticEvent AnalyticEvent::CreateCollect(std::string_view itemId, std::string_view itemGroup) {
    return AnalyticEvent("ig.collect")
        .AddToAttribute("ig_item", itemId)
        .AddToAttribute("ig_item_group", itemGroup);
}

}  // namespace grindle
