#include "analytics/analytic_text.h"

#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <cmath>

#include "foundation/logging/log_value.h"

namespace grindle {
namespace {

class JsonForm {
  public:
    explicit JsonForm(rapidjson::StringBuffer& buffer) : writer_(buffer) {}

    void operator()(std::monostate) { writer_.Null(); }
    void operator()(const std::string& text) { writer_.String(text.data(), SizeOf(text)); }
    void operator()(bool value) { writer_.Bool(value); }
    void operator()(int32_t value) { writer_.Int(value); }
    void operator()(int64_t value) { writer_.Int64(value); }
    void operator()(double value) { std::isfinite(value) ? writer_.Double(value) : writer_.Null(); }
    void operator()(const AnalyticParams& group) {
        writer_.StartObject();
        for (const auto& [name, value] : group) {
            writer_.Key(name.data(), SizeOf(name));
            std::visit(*this, static_cast<const AnalyticValue::variant&>(value));
        }
        writer_.EndObject();
    }
    void operator()(const std::vector<AnalyticParams>& list) {
        writer_.StartArray();
        for (const AnalyticParams& group : list) (*this)(group);
        writer_.EndArray();
    }

  private:
    static rapidjson::SizeType SizeOf(const std::string& text) {
        return static_cast<rapidjson::SizeType>(text.size());
    }
    rapidjson::Writer<rapidjson::StringBuffer> writer_;
};

}  // namespace

std::string ToJson(const AnalyticParams& parameters) {
    rapidjson::StringBuffer buffer;
    JsonForm write(buffer);
    write(parameters);
    return {buffer.GetString(), buffer.GetSize()};
}

std::string ToText(const AnalyticValue& value) {
    const auto form = [](const auto& typed) -> std::string {
        using T = std::decay_t<decltype(typed)>;
        if constexpr (std::is_same_v<T, AnalyticParams>) {
            return ToJson(typed);
        } else if constexpr (std::is_same_v<T, std::vector<AnalyticParams>>) {
            std::string list;
            for (const AnalyticParams& group : typed)
                list += (list.empty() ? "" : ",") + ToJson(group);
            return "[" + list + "]";
        } else if constexpr (std::is_same_v<T, std::monostate>) {
            return "";
        } else {
            return LogValue(typed).ToString();
        }
    };
    return std::visit(form, static_cast<const AnalyticValue::variant&>(value));
}

}  // namespace grindle
