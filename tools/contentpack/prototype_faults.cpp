#include "prototype_faults.h"

#include <rapidjson/document.h>

#include <algorithm>

#include "sources.h"

namespace grindle {
namespace {

class PrototypeFaults {
  public:
    PrototypeFaults(const std::set<std::string>& texts, const std::set<std::string>& icons)
        : texts_(texts), icons_(icons) {}

    void Visit(const std::string& place, const rapidjson::Value& value) {
        if (value.IsArray()) {
            for (const auto& element : value.GetArray()) Visit(place, element);
        }
        if (!value.IsObject()) return;
        for (const auto& member : value.GetObject()) {
            const std::string name = member.name.GetString();
            const std::string inner = place + "/" + name;
            if (name == "textId" || name.ends_with("TextId")) Check(inner, member.value, texts_);
            if (name == "icon" && place.ends_with("/UiImage")) Check(inner, member.value, icons_);
            Visit(inner, member.value);
        }
    }

    std::vector<std::string> Found;

  private:
    void Check(const std::string& place, const rapidjson::Value& value,
               const std::set<std::string>& known) {
        const std::string name = value.IsString() ? value.GetString() : "";
        if (name.empty() || known.contains(name)) return;
        Found.push_back(place + " names \"" + name + "\", which is not there");
    }

    const std::set<std::string>& texts_;
    const std::set<std::string>& icons_;
};

}  // namespace

std::vector<std::string> FindPrototypeFaults(const std::filesystem::path& folder,
                                             const std::set<std::string>& texts,
                                             const std::set<std::string>& icons) {
    PrototypeFaults faults(texts, icons);
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.path().extension() != ".json") continue;
        rapidjson::Document read;
        read.Parse<rapidjson::kParseCommentsFlag>(ReadText(entry.path()).c_str());
        faults.Visit(entry.path().lexically_relative(folder).generic_string() + ": ", read);
    }
    std::ranges::sort(faults.Found);
    return faults.Found;
}

}  // namespace grindle
