/*
 * Feeds single fields as hex to the read methods and compares the value, or the message of the
 * fault, as text. Turning both outcomes into a string lets one table cover numbers, texts and
 * errors. The cases sit at the limits of each width and also give a number in a wire type other
 * than its usual one.
 */
#include "protostore/wire/proto_input.h"

#include <gtest/gtest.h>

#include "foundation/core/errors.h"
#include "support/hex.h"

namespace grindle {
namespace {

// Reads the one value of a field and shows it, or the fault.
template <auto Read>
std::string Value(std::string_view bytes) {
    const Bytes data = Hex(bytes);
    ProtoInput input(data);
    try {
        // The header has to be read first: its wire type tells the read method how the value is
        // laid out.
        input.ReadFieldHeader();
        const auto value = (input.*Read)();
        // value is declared const, so its type is const std::string; without the const here, texts
        // would go to std::to_string, which does not take them.
        if constexpr (std::is_same_v<decltype(value), const std::string>)
            return "'" + value + "'";
        else
            return std::to_string(value);
    } catch (const Error& error) {
        return error.what();
    }
}

TEST(ProtoInput, ReadsEachWidthOfANumber) {
    const std::string range = "Value out of range.", end = "Unexpected end of data.";
    // The keys 08, 09, 0D and 0A all mean field 1, as varint, 8 bytes, 4 bytes and length. FE FF
    // FF FF is -2 for ReadLong but 4294967294 for ReadUlong, as only the signed one extends the
    // sign. ReadIntZ turns the varint 3 into -2 but takes four fixed bytes as they are.
    const struct {
        std::string (*read)(std::string_view);
        const char* bytes;
        std::string expected;
    } cases[] = {
        {Value<&ProtoInput::ReadUint>, "08 96 01", "150"},
        {Value<&ProtoInput::ReadUint>, "08 FF FF FF FF 0F", "4294967295"},
        {Value<&ProtoInput::ReadUint>, "08 FF FF FF FF 10", range},
        {Value<&ProtoInput::ReadUint>, "08 FF FF FF FF FF FF FF FF FF 01", range},
        {Value<&ProtoInput::ReadUint>, "09 01 00 00 00 01 00 00 00", range},
        {Value<&ProtoInput::ReadInt>, "08 FF FF FF FF FF FF FF FF FF 01", "-1"},
        {Value<&ProtoInput::ReadInt>, "08 FF FF FF FF 0F", "-1"},
        {Value<&ProtoInput::ReadInt>, "0D FE FF FF FF", "-2"},
        {Value<&ProtoInput::ReadInt>, "09 FE FF FF FF FF FF FF FF", "-2"},
        {Value<&ProtoInput::ReadInt>, "0A 00", "bad wire"},
        {Value<&ProtoInput::ReadIntZ>, "08 03", "-2"},
        {Value<&ProtoInput::ReadIntZ>, "0D FE FF FF FF", "-2"},
        {Value<&ProtoInput::ReadLong>, "08 FF FF FF FF FF FF FF FF FF 01", "-1"},
        {Value<&ProtoInput::ReadLong>, "08 FF FF FF FF FF FF FF FF FF 02", range},
        {Value<&ProtoInput::ReadLong>, "0D FE FF FF FF", "-2"},
        {Value<&ProtoInput::ReadLongZ>, "08 FF FF FF FF FF FF FF FF FF 01", "-9223372036854775808"},
        {Value<&ProtoInput::ReadUlong>, "0D FE FF FF FF", "4294967294"},
        {Value<&ProtoInput::ReadFloat>, "0D 00 00 80 3F", "1.000000"},
        {Value<&ProtoInput::ReadFloat>, "09 00 00 00 00 00 00 F0 3F", "1.000000"},
        {Value<&ProtoInput::ReadDouble>, "0D 00 00 80 3F", "1.000000"},
        {Value<&ProtoInput::ReadDouble>, "09 00 00 00 00 00 00 F0", end},
        {Value<&ProtoInput::ReadDouble>, "08 01", "bad wire"},
        {Value<&ProtoInput::ReadString>, "0A 00", "''"},
        {Value<&ProtoInput::ReadString>, "0A 02 61 C3", "'a\uFFFD'"},
        {Value<&ProtoInput::ReadString>, "0A 02 61", end},
        {Value<&ProtoInput::ReadString>, "0A FF FF FF FF 0F", end},
    };
    for (const auto& test : cases) EXPECT_EQ(test.read(test.bytes), test.expected) << test.bytes;
}

}  // namespace
}  // namespace grindle
