/*
 * Checks that pictures survive being stored as PNG and in the flat format, that damaged or empty
 * data is refused, and how a picture is halved. DecodeImage reports bad data by an empty result,
 * while WritePng and ReadFlatImage throw an Error.
 */
#include "engine/render/picture/image.h"

#include <gtest/gtest.h>

#include <cstdio>

#include "engine/render/picture/flat_image.h"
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
    // The file goes before the first ASSERT, which could leave the test early.
    std::remove(path.c_str());

    const auto read = DecodeImage(content);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->width, 3);
    EXPECT_EQ(read->pixels, image.pixels);

    EXPECT_FALSE(DecodeImage(std::span(content).first(content.size() / 2)));
    EXPECT_FALSE(DecodeImage({}));
    EXPECT_THROW(WritePng(image, "/no/such/folder/x.png"), Error);
}

TEST(Image, IsHalvedDownToOnePixel) {
    Image image(3, 2, {0, 0, 0, 0});
    image.At(0, 0) = image.At(1, 0) = {200, 100, 40, 255};
    image.At(2, 0) = {255, 255, 255, 255};  // the odd column goes
    const Image half = Halved(image);
    EXPECT_EQ(half.width, 1);
    // Each channel is the mean of four pixels, two of them empty: 200 becomes 100, and 255 becomes
    // 127.5, rounded to 128.
    EXPECT_EQ(half.pixels, (std::vector<Colour32>{{100, 50, 20, 128}}));
    // A side of one pixel cannot be halved and stays, so 1 by 4 becomes 1 by 2.
    EXPECT_EQ(Halved(Image(1, 4, {9, 9, 9, 9})).pixels, std::vector<Colour32>(2, {9, 9, 9, 9}));
}

TEST(FlatImage, IsReadAsItWasWrittenOrRefused) {
    Image image(40, 30, {1, 2, 3, 4});  // runs of more than a byte can count, and single pixels
    // It splits the 1200 pixels into runs of 447, 1 and 752.
    image.At(7, 11) = {255, 0, 0, 255};
    BufferIO output;
    WriteFlatImage(image, output);
    BufferIO input(output.GetBytes(0));
    EXPECT_EQ(ReadFlatImage(input).pixels, image.pixels);
    std::vector<uint8_t> cut = output.GetBytes(0);
    cut[3] -= 5;  // the length of the runs
    BufferIO short_(cut);
    EXPECT_THROW(ReadFlatImage(short_), Error);
}

}  // namespace
}  // namespace grindle
