/*
 * Walks the JSON files of a folder, member by member, to gather the names that prototypes offer
 * and to check those that they use. ForEachMember does the walking and hands each member to a
 * visitor with its place, which begins with the file's path. ListParts and ListModels collect
 * names in this way. FindPrototypeFaults takes such sets from its caller and compares, so they
 * have to be gathered first.
 */
#include "prototype_faults.h"

#include <algorithm>
#include <map>

#include "json_file.h"

namespace grindle {
namespace {

// Calls visit with each member of an object, wherever it stands in the files.
template <class Visit>
void ForEachMember(const std::string& place, const rapidjson::Value& value, const Visit& visit) {
    // Elements of an array get the place of the array itself, without a number.
    if (value.IsArray()) {
        for (const auto& element : value.GetArray()) ForEachMember(place, element, visit);
    }
    if (!value.IsObject()) return;
    for (const auto& member : value.GetObject()) {
        const std::string name = member.name.GetString();
        // The outer member is visited before what lies in it. In a.json, a Head below children is
        // visited with the name "Head" and the place "a.json: /children".
        visit(place, name, member.value);
        ForEachMember(place + "/" + name, member.value, visit);
    }
}
template <class Visit>
void ForEachMember(const std::filesystem::path& folder, const Visit& visit) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.path().extension() != ".json") continue;
        // The document lives only until this call returns, so a visitor has to copy what it wants
        // to keep.
        ForEachMember(entry.path().lexically_relative(folder).generic_string() + ": ",
                      ReadJson(entry.path()), visit);
    }
}

}  // namespace

std::set<std::string> ListParts(const std::filesystem::path& prototypes) {
    std::set<std::string> parts;
    ForEachMember(prototypes,
                  [&](const std::string&, const std::string& name, const rapidjson::Value& value) {
                      // The names are the keys of each "children" object. Deeper ones need no
                      // extra step, as the walk comes to them too.
                      if (name != "children" || !value.IsObject()) return;
                      for (const auto& child : value.GetObject())
                          parts.insert(child.name.GetString());
                  });
    return parts;
}

std::set<std::string> ListModels(const std::filesystem::path& prototypes) {
    std::set<std::string> models;
    std::multimap<std::string, std::string> extensions;  // by what they extend
    ForEachMember(prototypes, [&](const std::string& place, const std::string& name,
                                  const rapidjson::Value& value) {
        // Cuts "heroes/knight.json: /mesh" to "heroes/knight", the form in which "extends" must
        // name a prototype to be matched.
        const std::string id = place.substr(0, place.find(".json"));
        if (name == "extends" && value.IsString()) extensions.emplace(value.GetString(), id);
        if (name != "mesh" && name != "ParticleSystem") return;
        // An empty mesh or particle system shows nothing and does not count.
        if (value.IsObject() && !value.ObjectEmpty()) models.insert(id);
    });
    // Passes models on to what extends them, once all files are read, so their order does not
    // matter. If b extends a and c extends b, a mesh in a makes models of all three.
    std::vector<std::string> found(models.begin(), models.end());
    while (!found.empty()) {
        const auto [first, last] = extensions.equal_range(found.back());
        found.pop_back();
        for (auto next = first; next != last; ++next) {
            // Only a prototype new to the set is queued, so each is handled once and a ring of
            // extensions ends.
            if (models.insert(next->second).second) found.push_back(next->second);
        }
    }
    return models;
}

std::vector<std::string> FindPrototypeFaults(const std::filesystem::path& folder,
                                             const PrototypeNames& names) {
    std::vector<std::string> faults;
    const auto check = [&](const std::string& place, std::string_view name,
                           const std::set<std::string>& known) {
        // Members that are no strings arrive as empty text and pass here.
        if (name.empty() || known.contains(std::string(name))) return;
        faults.push_back(place + " names \"" + std::string(name) + "\", which is not there");
    };
    ForEachMember(folder, [&](const std::string& place, const std::string& name,
                              const rapidjson::Value& value) {
        const std::string inner = place + "/" + name;
        const std::string_view text = value.IsString() ? value.GetString() : "";
        // Both tests are needed, as "textId" with its small t does not end with "TextId".
        if (name == "textId" || name.ends_with("TextId")) check(inner, text, names.texts);
        // Other components may use "icon" for something else, so only that of a UiImage is
        // compared.
        if (name == "icon" && place.ends_with("/UiImage")) check(inner, text, names.icons);
        if (name == "bone" || name.starts_with("attachToBone")) check(inner, text, names.parts);
        if (name != "bones" || !value.IsObject()) return;
        // Here the bones are the keys of an object, not its values.
        for (const auto& bone : value.GetObject()) {
            check(inner, bone.name.GetString(), names.parts);
        }
    });
    // Folders are read in no fixed order; sorting keeps the report the same from run to run.
    std::ranges::sort(faults);
    return faults;
}

}  // namespace grindle
