#include "engine/render/picture/image.h"

#include <gtest/gtest.h>

#include <cstdio>

#include "foundation/core/errors.h"
#include "foundation/files/write_file_safely.h"

namespace grindle {
namespace {

TEST(Image, SurvivesBeingWrittenAndRead) {
    Image image(3, 2, {10, 20, 30, 40});
    image.At(2, 0) = {255, 0, 0, 255};
    const std::string path = testing::TempDir() + "image_test.png";
    WritePng(image, path);
    const std::vector<uint8_t> content = ReadWholeFile(path).value();
    std::remove(path.c_str());

    const auto read = DecodeImage(content);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->width, 3);
    EXPECT_EQ(read->pixels, image.pixels);

    EXPECT_FALSE(DecodeImage(std::span(content).first(content.size() / 2)));
    EXPECT_FALSE(DecodeImage({}));
    EXPECT_THROW(WritePng(image, "/no/such/folder/x.png"), Error);
}

}  // namespace
}  // namespace grindle
