/*
 * Turns text with markup into lines of styled runs and draws them. Set runs Parse first, which
 * fills plain_ and the stretches of one style, then BreakLines, which measures plain_ and has
 * AddLine cut the stretches into runs for each line. All places are byte offsets into plain_. Draw
 * only reads these results, so it shows what the last Set left behind.
 */
#include "engine/ui/text/text_layout.h"

#include <algorithm>
#include <charconv>
#include <optional>

#include "foundation/text/unicode.h"

namespace grindle {

namespace {

std::optional<Colour> ColourNamed(std::string_view name) {
    constexpr std::pair<std::string_view, uint32_t> kNames[] = {
        {"white", 0xFFFFFF}, {"black", 0x000000},  {"grey", 0x808080},   {"red", 0xFF4040},
        {"green", 0x40D060}, {"blue", 0x4090FF},   {"yellow", 0xFFE040}, {"orange", 0xFF9030},
        {"cyan", 0x40E0E0},  {"magenta", 0xF050F0}};
    for (const auto& [known, rgb] : kNames) {
        if (known == name) return Colour::Hex(rgb);
    }
    // Lengths include the '#': six digits for a colour, eight with alpha. Checking them first also
    // makes name[0] valid for an empty name.
    if (name.size() != 7 && name.size() != 9) return std::nullopt;
    uint32_t number = 0;
    const char* end = name.data() + name.size();
    if (name[0] != '#' || std::from_chars(name.data() + 1, end, number, 16).ptr != end) {
        return std::nullopt;
    }
    if (name.size() == 7) return Colour::Hex(number);
    // The last two digits are alpha: #FF880080 gives FF8800 with 128 / 255, about 0.5.
    return Colour::Hex(number >> 8, (number & 255) / 255.0f);
}

std::optional<float> SizeFrom(std::string_view text, float around) {
    const bool percent = text.ends_with('%');
    if (percent) text.remove_suffix(1);
    float number = 0;
    const char* end = text.data() + text.size();
    // The whole text must be a number, and the negated comparison turns away NaN along with zero
    // and negative sizes. A size of 150% around 20 gives 30.
    if (std::from_chars(text.data(), end, number).ptr != end || !(number > 0)) return std::nullopt;
    return percent ? around * number / 100 : number;
}

}  // namespace

void TextLayout::Set(std::string_view text, const Font& font, const TextFormat& format,
                     float width) {
    format_ = format;
    plain_.clear();
    stretches_.clear();
    runs_.clear();
    lines_.clear();
    size_ = {0, 0};
    open_.assign(1, format.style);
    Parse(text);
    BreakLines(font, width);
}

void TextLayout::Parse(std::string_view text) {
    // A stretch that begins at 0 is there even for an empty text, which StyleAt relies on.
    stretches_.push_back({0, 0, format_.style});
    while (!text.empty()) {
        if (format_.markup && text.starts_with("<<")) {
            // Drops one bracket and lets the other be copied below without being tried as a tag,
            // so "<<b>" shows as "<b>".
            text.remove_prefix(1);
        } else if (format_.markup && text[0] == '<') {
            const size_t end = text.find('>');
            if (end != std::string_view::npos && OpenOrClose(text.substr(1, end - 1))) {
                text.remove_prefix(end + 1);
                // Tags that follow each other directly leave empty stretches with the same begin.
                // These give no runs.
                stretches_.push_back({plain_.size(), plain_.size(), open_.back()});
                continue;
            }
        }
        if (text[0] != '\r') {  // of some texts' line ends
            plain_ += text[0] == '\t' ? ' ' : text[0];
            ++stretches_.back().end;
        }
        text.remove_prefix(1);
    }
}

// Opens or closes a tag; false when this is none.
bool TextLayout::OpenOrClose(std::string_view tag) {
    if (tag.starts_with('/')) {
        tag.remove_prefix(1);
        if (tag != "b" && tag != "i" && tag != "size" && tag != "color") return false;
        // A closing tag ends the innermost open one, whatever its name. The base style at the
        // bottom stays, so a surplus closing tag changes nothing.
        if (open_.size() > 1) open_.pop_back();
        return true;
    }
    // Starts from a copy of the current style, so nested tags add up.
    TextStyle style = open_.back();
    if (tag == "b") {
        style.bold = true;
    } else if (tag == "i") {
        style.italic = true;
    } else if (tag.starts_with("color=")) {
        const std::optional<Colour> colour = ColourNamed(tag.substr(6));
        if (!colour) return false;
        style.ink.colour = *colour;
    } else if (tag.starts_with("size=")) {
        const std::optional<float> size = SizeFrom(tag.substr(5), style.size);
        if (!size) return false;
        style.size = *size;
    } else {
        return false;
    }
    open_.push_back(style);
    return true;
}

const TextStyle& TextLayout::StyleAt(size_t character) const {
    // Finds the first stretch that begins behind the character and steps back one. Of several with
    // the same begin this takes the last, which is the one that holds text.
    const auto after = std::upper_bound(stretches_.begin(), stretches_.end(), character,
                                        [](size_t c, const Stretch& s) { return c < s.begin; });
    return std::prev(after)->style;
}

void TextLayout::BreakLines(const Font& font, float width) {
    size_t begin = 0;
    size_t blank = std::string::npos;  // the last on this line
    float used = 0;
    char32_t before = 0;
    // Ends a line and starts the next at resume. Resetting before keeps its first character from
    // being kerned against the line above.
    const auto next = [&](size_t end, size_t resume) {
        AddLine(font, begin, end);
        begin = resume;
        blank = std::string::npos;
        used = 0;
        before = 0;
    };
    for (size_t at = 0; at < plain_.size();) {
        std::string_view rest = std::string_view(plain_).substr(at);
        const char32_t character = NextCharacter(rest);
        const size_t after = plain_.size() - rest.size();
        if (character == '\n') {
            next(at, after);
            at = after;
            continue;
        }
        if (character == ' ') blank = at;
        used += (font.Kerning(before, character) + font.Advance(character)) * StyleAt(at).size;
        before = character;
        // The width that was measured for a text must hold it, hence a hair of tolerance.
        if (width > 0 && used > width + 0.01f && character != ' ' && at > begin) {
            // A word that is longer than a line breaks anywhere.
            const bool inWord = blank == std::string::npos;
            // Goes back to the word's start and measures it again on the new line, leaving out the
            // blank. With equally wide characters and room for five, "aa bbb" overflows at place
            // 5, ends the line at 2 and resumes at 3. A line that is broken inside a word holds at
            // least one character, so even a tiny width makes progress.
            at = inWord ? at : blank + 1;
            next(inWord ? at : at - 1, at);
            continue;
        }
        at = after;
    }
    // Also adds a line for an empty text or after a final line break.
    AddLine(font, begin, plain_.size());
}

void TextLayout::AddLine(const Font& font, size_t begin, size_t end) {
    float left = 0;
    float tallest = 0;
    for (size_t i = 0; i < stretches_.size(); ++i) {
        const Stretch& stretch = stretches_[i];
        const size_t from = std::max(stretch.begin, begin);
        const size_t to = std::min(stretch.end, end);
        if (from >= to) continue;
        runs_.push_back({from, to, i, left});
        left += font.Width(std::string_view(plain_).substr(from, to - from)) * stretch.style.size;
        tallest = std::max(tallest, stretch.style.size);
    }
    // A line without characters takes its height from the style at its place.
    if (tallest == 0) tallest = StyleAt(begin).size;
    // The letters stand in the middle of their line.
    const float height = font.LineHeight() * format_.lineSpacing;
    // With a line height of 1.4, an ascent of 0.9 and a descent of 0.3, 0.1 is left above, so at
    // size 20 the baseline lies 20 below the top of the line.
    const float above = (height - font.Ascent() - font.Descent()) / 2;
    // Stores the number of runs so far, one past the line's last. The height is added only
    // afterwards, because size_.y is still the top of this line here.
    lines_.push_back({runs_.size(), left, size_.y + (above + font.Ascent()) * tallest});
    size_.x = std::max(size_.x, left);
    size_.y += height * tallest;
}

void TextLayout::Draw(SpriteBatch& batch, glm::vec2 upperLeft, float boxWidth, Colour tint) const {
    // Goes on across lines, since the runs lie in the order of their lines.
    size_t run = 0;
    for (const Line& line : lines_) {
        const float left = upperLeft.x + (boxWidth - line.width) * format_.align;
        for (; run < line.lastRun; ++run) {
            const Run& part = runs_[run];
            TextStyle style = stretches_[part.stretch].style;
            style.ink.colour = style.ink.colour * tint;
            // The border fades with the tint but keeps its own hue.
            style.ink.border.a *= tint.a;
            batch.Text(std::string_view(plain_).substr(part.begin, part.end - part.begin),
                       {left + part.left, upperLeft.y - line.baseline}, style);
        }
    }
}

}  // namespace grindle
