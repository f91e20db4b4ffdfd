#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace grindle {

class PrototypeReader;
class SceneObject;

// A value as somebody wrote it into a prototype. Asked for as something that it is not, it throws
// an Error that says where it stands.
class AuthoredValue {
  public:
    AuthoredValue(const void* json, PrototypeReader& reader) : json_(json), reader_(&reader) {}
    // A part that was found without anybody writing anything.
    AuthoredValue(SceneObject& part, PrototypeReader& reader) : part_(&part), reader_(&reader) {}

    bool AsBool() const;
    double AsNumber() const;
    std::string_view AsText() const;
    // The packaged text that the value names, below a folder.
    std::string AsResource(std::string_view folder) const;
    // The object that it names, of the same prototype, or the top of another one.
    SceneObject& AsObject() const;

    // Whether it is a list; a part is one, too: that of its children.
    bool IsList() const;
    size_t Count() const;
    AuthoredValue At(size_t index) const;
    // Members of an object: one, or all in the order in which they were written.
    std::optional<AuthoredValue> Find(std::string_view name) const;
    std::vector<AuthoredValue> Members() const;

    [[noreturn]] void Fail(const std::string& problem) const;

  private:
    const void* json_ = nullptr;
    SceneObject* part_ = nullptr;
    PrototypeReader* reader_;
};

}  // namespace grindle
