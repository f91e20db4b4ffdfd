/*
 * Compares the Authorization value for one fixed request with a known AWS Signature Version 4
 * result, so a change in a header, the path, the body or the key breaks it.
 */
#include "foundation/http/request_signature.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

TEST(RequestSignature, IsTheOneThatTheCloudExpects) {
    const SignedHeaders headers{{"content-type", "application/x-amz-json-1.1"},
                                {"host", "firehose.us-east-1.amazonaws.com"},
                                {"x-amz-date", "20150830T123600Z"},
                                {"x-amz-security-token", "session"},
                                {"x-amz-target", "Firehose_20150804.PutRecord"}};
    // No date is passed on its own: the 20150830 in the credential scope comes from the x-amz-date
    // header.
    EXPECT_EQ(Authorize({"id", "example", "us-east-1", "firehose"}, "/", headers,
                        R"({"DeliveryStreamName":"stream","Record":{"Data":"e30K"}})"),
              "AWS4-HMAC-SHA256 Credential=id/20150830/us-east-1/firehose/aws4_request, "
              "SignedHeaders=content-type;host;x-amz-date;x-amz-security-token;x-amz-target, "
              "Signature=0ca141f04fa007bcce3589b037d172fe15a85623a908c491591553844ee08014");
}

}  // namespace
}  // namespace grindle
