/*
 * Carries the changes between two JSON texts, before and after, over into a third, the source, and
 * leaves the layout and remarks of untouched parts alone. PartReader turns each text into a tree
 * of offsets, Value joins a node of it with its text, and Patcher walks the three trees side by
 * side. It only collects edits, as offsets into the unchanged source, and Apply carries them out
 * at the end. Text that cannot be read, and list elements added on both sides under one key, end
 * in an Error.
 */
#include "devtools/leveleditor/json_patch.h"

#include <algorithm>
#include <vector>

#include "foundation/core/errors.h"
#include "foundation/utils/lists.h"

namespace grindle {
namespace {

constexpr size_t kWidth = 100;  // columns of a line in our sources
constexpr size_t kIndent = 2;
constexpr std::string_view kBlanks = " \t\r\n";

// A value, and where it stands in its text.
struct Part {
    std::string name;  // in an object
    size_t begin = 0;
    size_t end = 0;
    // A comma may stand apart from the value, so this can be more than one behind the end.
    size_t next = 0;  // behind the comma that follows it; its end where none does
    std::vector<Part> members;

    // Gives the first of several equal names, or null. The pointer leads into members and lasts no
    // longer than the tree.
    const Part* Find(std::string_view wanted) const {
        const auto found = std::ranges::find(members, wanted, &Part::name);
        return found == members.end() ? nullptr : &*found;
    }
};

// Reads by recursive descent. Each step expects the position at the first character of what it
// reads and leaves it just behind.
class PartReader {
  public:
    explicit PartReader(std::string_view text) : text_(text) {}

    Part ReadWhole() {
        Skip();
        return Read(0);
    }

  private:
    Part Read(int depth) {
        constexpr int kDeepest = 50;
        // Bounds the recursion, so that deeply nested text ends in an Error and not in an
        // exhausted stack.
        if (depth > kDeepest) Fail();
        Part part{.name = {}, .begin = at_};
        const char first = Here();
        if (first == '{' || first == '[') {
            ReadMembers(part, first == '{', depth);
        } else if (first == '"') {
            ReadText();
        } else {
            // Numbers and words run up to the next separator and are not checked further. If
            // nothing was taken, a separator stands where a value should be.
            at_ = std::min(text_.find_first_of(",]} \t\r\n/", at_), text_.size());
            if (at_ == part.begin) Fail();
        }
        // ReadMembers moves next on if it finds a comma; until then it equals the end, which
        // Arrange reads as "no comma".
        part.end = part.next = at_;
        return part;
    }

    void ReadMembers(Part& part, bool isObject, int depth) {
        const char last = isObject ? '}' : ']';
        ++at_;
        Skip();
        while (Here() != last) {
            std::string name;
            if (isObject) {
                name = ReadText();
                Skip();
                Take(':');
                Skip();
            }
            part.members.push_back(Read(depth + 1));
            part.members.back().name = std::move(name);
            Skip();
            // A comma before the closing bracket is accepted too, since the loop looks for the
            // bracket again after it.
            if (Here() != last) {
                Take(',');
                part.members.back().next = at_;
            }
            Skip();
        }
        ++at_;
    }

    // Returns what stands between the quotes as written, with escapes left in. Names are thus
    // compared in their written form, and Print can put them back between quotes unchanged.
    std::string ReadText() {
        const size_t begin = at_;
        Take('"');
        while (Here() != '"') at_ += Here() == '\\' ? 2 : 1;
        ++at_;
        return std::string(text_.substr(begin + 1, at_ - begin - 2));
    }

    // Skips blanks and comments.
    void Skip() {
        while (at_ < text_.size()) {
            if (text_.substr(at_, 2) == "//") {
                at_ = std::min(text_.find('\n', at_), text_.size());
            } else if (text_.substr(at_, 2) == "/*") {
                // An unclosed remark reaches to the end of the text: the search fails, and size -
                // 2 + 2 is the size.
                at_ = std::min(text_.find("*/", at_), text_.size() - 2) + 2;
            } else if (kBlanks.find(text_[at_]) != std::string_view::npos) {
                ++at_;
            } else {
                return;
            }
        }
    }
    char Here() const {
        // Running out of text inside a value is an error here, which also ends the loops that wait
        // for a closing character.
        if (at_ >= text_.size()) Fail();
        return text_[at_];
    }
    void Take(char character) {
        if (Here() != character) Fail();
        ++at_;
    }
    [[noreturn]] void Fail() const {
        throw Error("This is no JSON, at character " + std::to_string(at_) + ".");
    }

    const std::string_view text_;
    size_t at_ = 0;
};

// A value with its text.
struct Value {
    std::string_view text;
    const Part* part;

    std::string_view Text() const { return text.substr(part->begin, part->end - part->begin); }
    char Kind() const { return text[part->begin]; }
    size_t Size() const { return part->members.size(); }
    Value At(size_t i) const { return {text, &part->members[i]}; }
    const std::string& NameAt(size_t i) const { return part->members[i].name; }
    bool Has(std::string_view name) const { return part->Find(name); }
    Value Find(std::string_view name) const { return {text, part->Find(name)}; }

    // The key by which it is known among its neighbours; none for a plain value.
    std::string_view Key() const {
        // The key is the written text of "uid", or else of "layer", with its quotes if it has
        // them.
        if (Kind() != '{') return {};
        for (const char* name : {"uid", "layer"}) {
            if (Has(name)) return Find(name).Text();
        }
        return {};
    }
    // Whether the value goes without saying; all else that does is left out already.
    bool IsNothing() const { return Text() == "[]" || Text() == "null"; }
};

// A value as we write it: on one line if it fits, and without what goes without saying.
std::string Print(const Value& value, size_t indent) {
    const char kind = value.Kind();
    if (kind != '{' && kind != '[') return std::string(value.Text());
    const bool isObject = kind == '{';
    std::vector<std::string> members;
    // Adds up the width that one line would take, with two characters for each separator.
    size_t length = indent;
    for (size_t i = 0; i < value.Size(); ++i) {
        const Value member = value.At(i);
        const std::string& name = value.NameAt(i);
        // Only objects drop such members; in a list that would shift the elements behind them.
        if (isObject && member.IsNothing()) continue;
        members.push_back((isObject ? "\"" + name + "\": " : "") + Print(member, indent + kIndent));
        length += members.back().size() + 2;
    }
    const auto isBroken = [](const std::string& m) { return m.find('\n') != std::string::npos; };
    const bool isLong = length > kWidth || std::ranges::any_of(members, isBroken);
    const std::string line = "\n" + std::string(indent + kIndent, ' ');
    std::string text(1, kind);
    // Starting at the full width makes the first member open a new line. With three members of 40
    // at indent 0, the first ends at column 42, the second fits and ends at 84, and the third
    // would reach 126, so it begins the next line.
    size_t column = kWidth;  // as many on a line as fit
    for (const std::string& member : members) {
        const bool isFirst = &member == &members[0];
        const bool begins = isLong && (column + member.size() + 2 > kWidth || isBroken(member));
        if (!isFirst) text += begins ? "," : ", ";
        if (begins) text += line;
        // A broken member sets the column to the full width, so nothing follows on its last line.
        column =
            isBroken(member) ? kWidth : (begins ? indent + kIndent : column + 2) + member.size();
        text += member;
    }
    if (isLong) text += "\n" + std::string(indent, ' ');
    return text + (isObject ? "}" : "]");
}

class Patcher {
  public:
    explicit Patcher(std::string_view source) : source_(source) {}

    // Brings the change from before to after into here, the matching value of the source. Where
    // those two agree nothing is recorded, so whatever the source has there stays.
    void Compare(const Value& here, const Value& before, const Value& after) {
        if (before.Text() == after.Text()) return;
        const bool isSameKind = here.Kind() == after.Kind() && before.Kind() == after.Kind();
        // When a helper returns false, the whole value is replaced below. It must do so before
        // recording any edit, since that edit would overlap the replacement.
        if (isSameKind && after.Kind() == '{' && CompareObjects(here, before, after)) return;
        if (isSameKind && after.Kind() == '[' && CompareLists(here, before, after)) return;
        edits_.push_back(
            {here.part->begin, here.part->end, Print(after, IndentAt(here.part->begin))});
    }

    // The source with all edits, from the back, so that no place moves before its turn; of those at
    // one place the first stands first.
    std::string Apply() {
        std::ranges::reverse(edits_);
        // A comma and a new member may both go in at one offset. The comma is recorded first, so
        // it is applied last and ends up in front.
        std::ranges::stable_sort(edits_, std::greater(), &Edit::begin);
        std::string text(source_);
        for (const Edit& edit : edits_) text.replace(edit.begin, edit.end - edit.begin, edit.text);
        return text;
    }

  private:
    // Offsets count in the unchanged source; an equal begin and end insert without removing.
    struct Edit {
        size_t begin;
        size_t end;
        std::string text;
    };

    // Compares objects by the names of their members. False when nothing of the object stays.
    bool CompareObjects(const Value& here, const Value& before, const Value& after) {
        std::vector<size_t> gone;
        for (size_t i = 0; i < here.Size(); ++i) {
            const std::string& name = here.NameAt(i);
            // Only what before had and after lacks is gone. A member that stands in the source
            // alone is kept.
            if (before.Has(name) && !after.Has(name)) gone.push_back(i);
        }
        // Also true for an empty object. Past this line at least one member stays, which IndentIn
        // and Arrange rely on.
        if (gone.size() == here.Size()) return false;
        std::vector<std::string> added;
        for (size_t i = 0; i < after.Size(); ++i) {
            const std::string& name = after.NameAt(i);
            const Value now = after.At(i);
            if (before.Has(name) && before.Find(name).Text() == now.Text()) continue;
            if (here.Has(name) && before.Has(name)) {
                Compare(here.Find(name), before.Find(name), now);
            } else if (here.Has(name)) {
                const Part& place = *here.Find(name).part;
                // The name is new on both sides, with no common earlier value to compare, so the
                // value from after wins.
                edits_.push_back({place.begin, place.end, Print(now, IndentAt(place.begin))});
            } else {
                // Reached for new names, and for changed ones that the source no longer has.
                added.push_back("\"" + name + "\": " + Print(now, IndentIn(here)));
            }
        }
        Arrange(here, gone, added);
        return true;
    }

    // Compares lists by the keys of their elements. False when these cannot be told apart, or none
    // stays.
    bool CompareLists(const Value& here, const Value& before, const Value& after) {
        const auto hasKeys = [](const Value& list) {
            for (size_t i = 0; i < list.Size(); ++i) {
                if (list.At(i).Key().empty()) return false;
            }
            return true;
        };
        if (!hasKeys(here) || !hasKeys(before) || !hasKeys(after)) {
            // Without keys elements are matched by position, which needs equal counts in all
            // three: [1, 2, 3] turned into [1, 5, 3] edits just the 5, while an added element
            // replaces the whole list.
            if (here.Size() != after.Size() || before.Size() != after.Size()) return false;
            for (size_t i = 0; i < here.Size(); ++i) Compare(here.At(i), before.At(i), after.At(i));
            return true;
        }
        // Gives the size of the list when no element has the key.
        const auto find = [](const Value& list, std::string_view key) {
            size_t i = 0;
            while (i < list.Size() && list.At(i).Key() != key) ++i;
            return i;
        };
        const auto has = [&](const Value& list, std::string_view key) {
            return find(list, key) < list.Size();
        };
        std::vector<size_t> gone;
        for (size_t i = 0; i < here.Size(); ++i) {
            const std::string_view key = here.At(i).Key();
            if (has(before, key) && !has(after, key)) gone.push_back(i);
        }
        if (gone.size() == here.Size()) return false;
        std::vector<std::string> added;
        for (size_t i = 0; i < after.Size(); ++i) {
            const std::string_view key = after.At(i).Key();
            const size_t was = find(before, key);
            const size_t at = find(here, key);
            if (was < before.Size() && at < here.Size()) {
                Compare(here.At(at), before.At(was), after.At(i));
            } else if (was == before.Size() && at < here.Size()) {
                throw Error("Somebody else has added " + std::string(key) + " meanwhile.");
            } else if (was == before.Size()) {
                // An element that before had but the source has lost is not added again, even if
                // it was changed; here lists differ from objects.
                added.push_back(Print(after.At(i), IndentIn(here)));
            }
        }
        Arrange(here, gone, added);
        return true;
    }

    // Members that are gone leave with their remarks, and new ones follow the last that stays.
    void Arrange(const Value& here, const std::vector<size_t>& gone,
                 const std::vector<std::string>& added) {
        // Finds the last member that stays. The callers have made sure that there is one, or this
        // would run below zero.
        size_t last = here.Size() - 1;
        while (Contains(gone, last)) --last;
        const Part& before = *here.At(last).part;
        const bool hasComma = before.next > before.end;
        // The comma goes directly behind the value, ahead of any remark on that line, where it
        // would be lost.
        if (!added.empty() && !hasComma) edits_.push_back({before.end, before.end, ","});
        if (added.empty() && last + 1 < here.Size()) {
            // All members behind the last one are gone, so its comma goes as well. It is the
            // character just before next.
            edits_.push_back({before.next - 1, before.next, ""});
        }
        const bool hasLines = source_.find('\n', here.part->begin) < here.part->end;
        const std::string gap = hasLines ? "\n" + std::string(IndentIn(here), ' ') : " ";
        std::string text;
        for (const std::string& member : added) text += (text.empty() ? "" : ",") + gap + member;
        const size_t end = BeginOf(here, last + 1);
        // Recorded before the erasures, because one of them may begin at the same offset. It is
        // then applied after that one and is not erased with it.
        if (!text.empty()) edits_.push_back({end, end, text});
        for (size_t i = 0; i < here.Size(); ++i) {
            if (!Contains(gone, i)) continue;
            // Neighbours that are gone leave in one edit, so that Erase finds a member that stays,
            // or a bracket, on either side.
            const size_t first = i;
            while (Contains(gone, i)) ++i;
            Erase(here, first, i);
        }
    }

    // Erases members from the first up to the other, which moves up where it stands on the same
    // line.
    void Erase(const Value& here, size_t first, size_t other) {
        size_t begin = BeginOf(here, first);
        size_t end = BeginOf(here, other);
        const bool isAhead = first == 0 || source_[begin] == '\n';
        // In {"a": 1, "b": 2} without "a", both ends move past the blanks, from 1 to 1 and from 8
        // to 9, which leaves {"b": 2}.
        if (isAhead && other < here.Size() && source_[end] != '\n') {
            begin = source_.find_first_not_of(kBlanks, begin);
            end = source_.find_first_not_of(kBlanks, end);
        }
        std::string rest;
        // Without a line break the closing bracket would move up behind the remark and become part
        // of it. As some member stays, first is above 0 here.
        if (other == here.Size() && source_[end] != '\n' && IsBehindRemark(here, first)) {
            rest = "\n" + std::string(IndentAt(here.part->begin), ' ');
        }
        edits_.push_back({begin, end, rest});
    }

    // Whether a remark ends with the line above a member.
    bool IsBehindRemark(const Value& here, size_t member) const {
        const size_t from = here.At(member - 1).part->next;
        const size_t length = BeginOf(here, member) - from;
        return source_.substr(from, length).find("//") != std::string_view::npos;
    }

    // Where a member begins with the remarks in the lines above it. What else stands on the line of
    // the one before is about that.
    size_t BeginOf(const Value& here, size_t member) const {
        // For an index equal to the size, the range ends at the closing bracket.
        const size_t from = member == 0 ? here.part->begin + 1 : here.At(member - 1).part->next;
        const size_t to = member < here.Size() ? here.At(member).part->begin : here.part->end - 1;
        size_t at = from;
        // Remarks are stepped over whole, so a line break within a block remark does not count. In
        // "[1, // one" with 2 on the next line, the second element begins at that line break; in
        // [1, 2] it begins right behind the comma.
        while (at < to && source_[at] != '\n') {
            const std::string_view mark = source_.substr(at, 2);
            at = mark == "//"   ? source_.find('\n', at)
                 : mark == "/*" ? source_.find("*/", at) + 2
                                : at + 1;
        }
        return at < to ? at : from;
    }

    // Takes the line of the first member as the model for new ones, so there must be a member.
    size_t IndentIn(const Value& here) const { return IndentAt(here.At(0).part->begin); }
    // The indent of the line that the place is on.
    size_t IndentAt(size_t place) const {
        // At place 0 the subtraction would wrap around, so the first line is handled apart.
        const size_t newLine = place == 0 ? std::string_view::npos : source_.rfind('\n', place - 1);
        const size_t begin = newLine == std::string_view::npos ? 0 : newLine + 1;
        return std::min(source_.find_first_not_of(' ', begin), source_.size()) - begin;
    }

    const std::string_view source_;
    std::vector<Edit> edits_;
};

}  // namespace

// With the source {"a": 1, "c": 3}, before {"a": 1} and after {"a": 2}, the result is {"a": 2,
// "c": 3}. The three trees stay in local variables because the values compared point into them.
std::string PatchJson(std::string_view source, std::string_view before, std::string_view after) {
    const Part sourcePart = PartReader(source).ReadWhole();
    const Part beforePart = PartReader(before).ReadWhole();
    const Part afterPart = PartReader(after).ReadWhole();
    Patcher patcher(source);
    patcher.Compare({source, &sourcePart}, {before, &beforePart}, {after, &afterPart});
    return patcher.Apply();
}

}  // namespace grindle
