#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace grindle {

// The entries of the developer menu, as a tree. Anybody adds his by a path: "test/Replay".
class WendleCustomMenu {
  public:
    using Callback = std::function<void()>;

    // Adds an entry, or replaces it; one below another entry makes that a folder.
    void Add(std::string_view name, Callback callback);
    // Removes an entry, with the folders that are empty then.
    void Remove(std::string_view name);
    // The parts of a path. Blanks around a slash do not count.
    static std::vector<std::string> GetPath(std::string_view name);

    // The entries of the folder that is open, with the way back first.
    std::vector<std::string> GetCurrentMenuLink() const;
    // Opens a folder, or returns what an entry does.
    Callback OnCurrentLinkClicked(int index);
    void PopToRoot() { currentMenu_ = &root_; }

    // All entries by their paths, in the order of the tree.
    std::vector<std::string> Paths() const;
    // What an entry does; none for a folder or nothing.
    Callback Find(std::string_view name) const;

  private:
    struct MenuItem {
        std::string Name;
        Callback callback;
        std::vector<std::unique_ptr<MenuItem>> Children;
        MenuItem* parent = nullptr;

        MenuItem* FindChild(std::string_view name) const;
        void RemovePath(const std::vector<std::string>& path, size_t index);
        void AddPaths(const std::string& folder, std::vector<std::string>& paths) const;
    };

    bool IsIn(const MenuItem& folder) const;

    MenuItem root_{"root", {}, {}};
    MenuItem* currentMenu_ = &root_;
};

}  // namespace grindle
