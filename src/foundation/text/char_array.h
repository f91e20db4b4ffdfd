#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

namespace grindle {

// A text that is built anew in every frame (a score, a timer, a latency) without allocating. Write
// appends and returns the buffer, so that calls can be chained. It writes numbers as the current
// culture does; WriteRaw leaves out the separators between groups of digits.
//
// Decimal numbers have up to maxDecimalPlaces digits behind the point (at most 9) and no zeroes at
// their end, but at least minDecimalPlaces. Of two equally near numbers the even one is written.
class CharArray {
  public:
    explicit CharArray(size_t capacity = 32) { text_.reserve(capacity); }
    // The calling thread's own buffer, emptied: its last text is over.
    static CharArray& CleanShared();

    std::string_view View() const { return text_; }
    std::string ToString() const { return text_; }
    size_t Length() const { return text_.size(); }
    void Clear() { text_.clear(); }

    CharArray& Write(std::string_view text) {
        text_ += text;
        return *this;
    }
    CharArray& Write(const char* text) { return Write(std::string_view(text)); }
    CharArray& Write(char character) {
        text_ += character;
        return *this;
    }
    template <std::integral T>
    CharArray& Write(T number) {
        return WriteInteger(static_cast<int64_t>(number));
    }
    CharArray& Write(float number, int maxDecimalPlaces = 2, int minDecimalPlaces = 0);
    CharArray& WriteRaw(int number, int minDigits = 1);  // 7 with three digits is 007
    CharArray& WriteRaw(float number, int maxDecimalPlaces = 2, int minDecimalPlaces = 0);
    CharArray& WriteOrdinal(int number);  // 1st, 2nd
    // Percents are written of fractions: 0.256 is 25.6%.
    CharArray& WritePercent(float fraction, int maxDecimalPlaces, int minDecimalPlaces = 0);

  private:
    CharArray& WriteInteger(int64_t number);
    void WriteDigits(uint64_t number, std::string_view groupSeparator, int minDigits = 1);
    void WriteDecimal(float number, int maxPlaces, int minPlaces, std::string_view groupSeparator);

    std::string text_;
};

// The ending of an ordinal number: "st", "nd", "rd" or "th".
std::string_view GetOrdinalPostfix(int number);

}  // namespace grindle
