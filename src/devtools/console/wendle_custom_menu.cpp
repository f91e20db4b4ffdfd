/*
 * Keeps a menu as a tree of items and remembers which folder is open. Add, Remove and Find split a
 * path with GetPath and walk down from root_ by name, while the two link methods work on the open
 * folder alone. currentMenu_ points into the tree, so Add and Remove move it out of what they are
 * about to delete.
 */
#include "devtools/console/wendle_custom_menu.h"

#include <algorithm>

namespace grindle {
namespace {

std::string_view WithoutBlanks(std::string_view text) {
    constexpr std::string_view kBlanks = " \t\r\n\f\v";
    const size_t begin = text.find_first_not_of(kBlanks);
    if (begin == std::string_view::npos) return {};
    return text.substr(begin, text.find_last_not_of(kBlanks) + 1 - begin);
}

}  // namespace

// Gives at least one part, even for an empty text, so callers may read path[0]. "a / b" gives "a"
// and "b"; "a/" gives "a" and an empty part, because the loop still runs when begin equals the
// size.
std::vector<std::string> WendleCustomMenu::GetPath(std::string_view name) {
    std::vector<std::string> path;
    for (size_t begin = 0; begin <= name.size();) {
        const size_t end = std::min(name.find('/', begin), name.size());
        path.emplace_back(WithoutBlanks(name.substr(begin, end - begin)));
        begin = end + 1;
    }
    return path;
}

WendleCustomMenu::MenuItem* WendleCustomMenu::MenuItem::FindChild(std::string_view name) const {
    const auto found = std::ranges::find(Children, name, [](const auto& c) { return c->Name; });
    return found == Children.end() ? nullptr : found->get();
}

void WendleCustomMenu::Add(std::string_view name, Callback callback) {
    if (name.empty()) return;
    MenuItem* item = &root_;
    for (const std::string& element : GetPath(name)) {
        MenuItem* child = item->FindChild(element);
        if (!child) {
            // An entry that gets a child turns into a folder and loses what it did.
            item->callback = nullptr;
            child = item->Children.emplace_back(std::make_unique<MenuItem>()).get();
            child->Name = element;
            child->parent = item;
        }
        item = child;
    }
    // Comes before the children are cleared, as the open folder may be this item or lie below it.
    // The parent is not null: GetPath gives at least one part, so the item is not the root.
    if (IsIn(*item)) currentMenu_ = item->parent;
    item->callback = std::move(callback);
    item->Children.clear();
}

void WendleCustomMenu::Remove(std::string_view name) {
    if (name.empty()) return;
    // The menu goes back to the top when the folder that is open is among what is removed.
    const std::vector<std::string> path = GetPath(name);
    // Looks at the top folder of the path, because RemovePath may delete emptied folders all the
    // way up to it.
    if (const MenuItem* first = root_.FindChild(path[0]); first && IsIn(*first)) PopToRoot();
    root_.RemovePath(path, 0);
}

// Works from the bottom up: once "test/Replay" has gone, "test" goes too if nothing else is in it.
void WendleCustomMenu::MenuItem::RemovePath(const std::vector<std::string>& path, size_t index) {
    MenuItem* child = FindChild(path[index]);
    if (!child) return;
    if (index + 1 < path.size()) {
        child->RemovePath(path, index + 1);
        if (!child->Children.empty()) return;
    }
    std::erase_if(Children, [&](const auto& each) { return each.get() == child; });
}

bool WendleCustomMenu::IsIn(const MenuItem& folder) const {
    const MenuItem* item = currentMenu_;
    while (item && item != &folder) item = item->parent;
    return item;
}

std::vector<std::string> WendleCustomMenu::GetCurrentMenuLink() const {
    std::vector<std::string> links;
    if (currentMenu_->parent) links.emplace_back("<");
    for (const auto& child : currentMenu_->Children) {
        links.push_back(child->Name + (child->Children.empty() ? "" : " /"));
    }
    return links;
}

WendleCustomMenu::Callback WendleCustomMenu::OnCurrentLinkClicked(int index) {
    MenuItem* const parent = currentMenu_->parent;
    // Below the root, link 0 is "<" and becomes -1, which leads back, and link 1 becomes child 0.
    if (parent) --index;
    if (index < 0 || index >= static_cast<int>(currentMenu_->Children.size())) {
        currentMenu_ = parent ? parent : &root_;
        return nullptr;
    }
    MenuItem& child = *currentMenu_->Children[static_cast<size_t>(index)];
    // Returned as a copy, so it stays whole even if running it removes its own entry.
    if (child.callback) return child.callback;
    currentMenu_ = &child;
    return nullptr;
}

void WendleCustomMenu::MenuItem::AddPaths(const std::string& folder,
                                          std::vector<std::string>& paths) const {
    for (const auto& child : Children) {
        if (child->callback) paths.push_back(folder + child->Name);
        child->AddPaths(folder + child->Name + "/", paths);
    }
}

std::vector<std::string> WendleCustomMenu::Paths() const {
    std::vector<std::string> paths;
    root_.AddPaths("", paths);
    return paths;
}

WendleCustomMenu::Callback WendleCustomMenu::Find(std::string_view name) const {
    const MenuItem* item = &root_;
    for (const std::string& element : GetPath(name)) {
        item = item->FindChild(element);
        if (!item) return nullptr;
    }
    return item->callback;
}

}  // namespace grindle
