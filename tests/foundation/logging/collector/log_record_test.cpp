/*
 * Pins the exact text of one record, a line of JSON that ends in a newline.
 */
#include "foundation/logging/collector/log_record.h"

#include <gtest/gtest.h>

#include <limits>

namespace grindle {
namespace {

TEST(LogRecord, IsOneLineOfJson) {
    const LogFields fields = {{"a", 17},
                              {"b", true},
                              {"c", nullptr},
                              {"d", "17"},
                              {"e", -0.5},
                              {"f", std::numeric_limits<double>::infinity()},
                              {"g", "12345678\U0001F600"}};
    // With a limit of 9 the emoji does not fit after eight digits and is dropped whole. The longer
    // message is not cut. Infinity has no JSON form and becomes null.
    EXPECT_EQ(ToRecord("two\nlines \xFF", fields, 9),
              "{\"@message\":\"two\\nlines \uFFFD\",\"@fields\":{\"a\":17,\"b\":true,\"c\":null,"
              "\"d\":\"17\",\"e\":-0.5,\"f\":null,\"g\":\"12345678\"}}\n");
}

}  // namespace
}  // namespace grindle
