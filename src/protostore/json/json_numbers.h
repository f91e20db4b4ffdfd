#pragma once

#include <rapidjson/document.h>

#include <charconv>
#include <cmath>
#include <cstdlib>

namespace grindle {

// Builds a document and reads its numbers itself: those of the parser, when they have to be exact,
// look far behind its tables for the powers of ten that a number of many hundred digits asks for.
class JsonNumbers {
  public:
    explicit JsonNumbers(rapidjson::Document& document) : to_(document) {}

    using Size = rapidjson::SizeType;
    bool RawNumber(const char* text, Size length, bool) {
        const char* end = text + length;
        int64_t whole = 0;
        if (Reads(text, end, whole)) return to_.Int64(whole);
        uint64_t big = 0;
        if (Reads(text, end, big)) return to_.Uint64(big);
        const double number = std::strtod(text, nullptr);  // closed by a zero, as the parser says
        return std::isfinite(number) && to_.Double(number);
    }

    bool Null() { return to_.Null(); }
    bool Bool(bool value) { return to_.Bool(value); }
    bool String(const char* text, Size length, bool copy) { return to_.String(text, length, copy); }
    bool StartObject() { return to_.StartObject(); }
    bool Key(const char* text, Size length, bool copy) { return to_.Key(text, length, copy); }
    bool EndObject(Size members) { return to_.EndObject(members); }
    bool StartArray() { return to_.StartArray(); }
    bool EndArray(Size elements) { return to_.EndArray(elements); }

    // The parser never calls these, as it hands over each number as it is written.
    bool Int(int) { return false; }
    bool Uint(unsigned) { return false; }
    bool Int64(int64_t) { return false; }
    bool Uint64(uint64_t) { return false; }
    bool Double(double) { return false; }

  private:
    template <class Number>
    static bool Reads(const char* text, const char* end, Number& number) {
        const auto read = std::from_chars(text, end, number);
        return read.ec == std::errc() && read.ptr == end;
    }

    rapidjson::Document& to_;
};

}  // namespace grindle
