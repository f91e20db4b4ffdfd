#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace grindle {

struct Money;
struct AnalyticParam;

// The values of an event by their names, in the order in which they were added.
class AnalyticParams {
  public:
    AnalyticParams();
    AnalyticParams(std::initializer_list<AnalyticParam> params);
    AnalyticParams(const AnalyticParams&);
    AnalyticParams(AnalyticParams&&) noexcept;
    AnalyticParams& operator=(AnalyticParams) noexcept;
    ~AnalyticParams();

    // Replaces the value of the same name, in its place.
    void Set(std::string_view name, struct AnalyticValue value);
    // A value by its name; null when there is none.
    const AnalyticValue* Find(std::string_view name) const;
    AnalyticValue* Find(std::string_view name);
    void Remove(std::string_view name);

    size_t size() const;
    const AnalyticParam* begin() const;
    const AnalyticParam* end() const;
    bool operator==(const AnalyticParams&) const;

  private:
    std::vector<AnalyticParam> params_;
};

// What an event may tell: nothing, a text, a number, a group of values or a list of groups.
struct AnalyticValue : std::variant<std::monostate, std::string, bool, int32_t, int64_t, double,
                                    AnalyticParams, std::vector<AnalyticParams>> {
    using variant::variant;
    AnalyticValue(std::string_view text) : variant(std::string(text)) {}  // NOLINT: made to convert
    AnalyticValue(const char* text) {                                     // NOLINT: made to convert
        if (text) emplace<std::string>(text);
    }

    bool IsNull() const { return index() == 0; }
    bool operator==(const AnalyticValue& other) const;
};

struct AnalyticParam {
    std::string name;
    AnalyticValue value;
    bool operator==(const AnalyticParam&) const = default;
};

// Something that the makers of the game want to know of, while it is put together:
//
//     AnalyticEvent("ig.equip").AddToAttribute("hero", hero.idLabel).AddToAttribute("level", 3)
//
// The names of its values are a group, a colon and a key; most are "attributes".
class AnalyticEvent {
  public:
    static constexpr std::string_view ATTRIBUTES_OBJ_NAME = "attributes";
    static constexpr std::string_view ATTRIBUTES_PREFIX = "attributes:";

    explicit AnalyticEvent(std::string_view eventName, AnalyticParams initialParams = {})
        : EventName(eventName), Params(std::move(initialParams)) {}

    std::string EventName;
    AnalyticParams Params;

    // Adds a value; without a name or a value nothing. Developer runs refuse names that no service
    // could read.
    AnalyticEvent& AddParam(std::string_view name, AnalyticValue value);
    AnalyticEvent& AddToAttribute(std::string_view key, AnalyticValue value);
    AnalyticEvent& AddSpendCurrency(const Money* money);

    static AnalyticEvent CreateScreen(std::string_view screenName);
    static AnalyticEvent CreatePurchase(std::string_view itemId, std::string_view itemGroup,
                                        const Money* cost, int count);
    static AnalyticEvent CreateCollect(std::string_view itemId, std::string_view itemGroup);
};

}  // namespace grindle
