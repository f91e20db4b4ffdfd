// samepicture KNOWN NEW: says whether a screenshot still shows what it did. The known picture is a
// small copy, four times smaller each way, so that another driver's edges make no difference.
// samepicture --accept KNOWN NEW: makes the new one the known one.
#include <algorithm>
#include <cstdlib>
#include <exception>
#include <iostream>
#include <string>

#include "engine/render/picture/image.h"
#include "foundation/core/errors.h"
#include "foundation/files/write_file_safely.h"

namespace grindle {
namespace {

constexpr int kScale = 4;
constexpr int kTolerance = 24;        // of 255, in any colour
constexpr double kMayDiffer = 0.003;  // of all pixels

// A file that gives no bytes goes on as an empty vector, so that one check after decoding covers
// both steps.
Image ReadPicture(const std::string& path) {
    std::optional<Image> image = DecodeImage(ReadWholeFile(path).value_or(std::vector<uint8_t>()));
    if (!image) throw Error("Cannot read the picture " + path + ".");
    return std::move(*image);
}

// Makes each small pixel the average of a block of 4 by 4. Columns and rows beyond the last whole
// block are dropped: a width of 1282 gives 320.
Image Shrink(const Image& large) {
    Image small(large.width / kScale, large.height / kScale);
    for (int y = 0; y < small.height; ++y) {
        for (int x = 0; x < small.width; ++x) {
            int r = 0, g = 0, b = 0;
            for (int i = 0; i < kScale * kScale; ++i) {
                // i walks the block row by row; 6 is column 2 of row 1.
                const Colour32 c = large.At(x * kScale + i % kScale, y * kScale + i / kScale);
                r += c.r;
                g += c.g;
                b += c.b;
            }
            const auto average = [](int sum) {
                return static_cast<uint8_t>(sum / (kScale * kScale));
            };
            small.At(x, y) = {average(r), average(g), average(b)};
        }
    }
    return small;
}

// Pictures of different sizes count as wholly different, which also keeps the index below within
// both.
double ShareOfDifferences(const Image& a, const Image& b) {
    if (a.width != b.width || a.height != b.height) return 1;
    int different = 0;
    for (size_t i = 0; i < a.pixels.size(); ++i) {
        const Colour32 p = a.pixels[i];
        const Colour32 q = b.pixels[i];
        // The colour that is furthest off decides. A distance of 24 still passes, 25 counts as
        // different.
        different +=
            std::max({std::abs(p.r - q.r), std::abs(p.g - q.g), std::abs(p.b - q.b)}) > kTolerance;
    }
    return static_cast<double>(different) / static_cast<double>(a.pixels.size());
}

// Only the fresh picture is shrunk, as the known one was stored small. For 1280 by 720 that leaves
// 57600 pixels, of which 172 may differ and 173 may not.
int Compare(const std::string& known, const std::string& fresh) {
    const double share = ShareOfDifferences(ReadPicture(known), Shrink(ReadPicture(fresh)));
    std::cout << fresh << ": " << share * 100 << "% differs from " << known << "\n";
    if (share <= kMayDiffer) return 0;
    std::cout << "Look at it. If it is meant to look like this: samepicture --accept " << known
              << " " << fresh << "\n";
    return 1;
}

}  // namespace
}  // namespace grindle

int main(int count, char** words) {
    using namespace grindle;
    try {
        if (count == 3) return Compare(words[1], words[2]);
        if (count == 4 && std::string(words[1]) == "--accept") {
            // The new picture is read and shrunk before anything is written, so one that cannot be
            // read leaves the known one as it was.
            WritePng(Shrink(ReadPicture(words[3])), words[2]);
            return 0;
        }
        std::cerr << "samepicture [--accept] KNOWN NEW\n";
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
    }
    // Wrong arguments and errors both end here, apart from the 1 that Compare returns for a
    // picture that differs.
    return 2;
}
