/*
 * Checks that a nested record written between StartLength and EndLength gives the same bytes as a
 * text of known length, with its start moved one byte at a time.
 */
#include "protostore/wire/proto_output.h"

#include <gtest/gtest.h>

#include <string>

namespace grindle {
namespace {

// The buffer grows while lengths are written, too.
TEST(ProtoOutput, KeepsNestedRecordsWhereverItsBufferEnds) {
    for (size_t before = 5080; before < 5125; ++before) {
        // A length of 127 takes one byte, 128 takes two and 20000 takes three.
        for (const size_t size : {0, 1, 9, 127, 128, 20000}) {
            ProtoOutput output;
            for (size_t i = 0; i < before; ++i) output.WriteBool(true);
            const size_t start = output.StartLength();
            for (size_t i = 0; i < size; ++i) output.WriteBool(false);
            output.EndLength(start);

            ProtoOutput expected;
            for (size_t i = 0; i < before; ++i) expected.WriteBool(true);
            expected.WriteText(std::string(size, '\0'));
            ASSERT_EQ(output.GetBytes(), expected.GetBytes()) << size << " after " << before;
        }
    }
}

}  // namespace
}  // namespace grindle
