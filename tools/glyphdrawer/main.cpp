// glyphdrawer FONT OUTPUT: draws the letters that nearly every text needs, which the game reads in
// no time.
#include <iostream>

#include "engine/render/text/font.h"
#include "foundation/files/write_file_safely.h"

int main(int count, char** words) {
    using namespace grindle;
    if (count != 3) return 2;
    try {
        const Font font(ReadWholeFile(words[1]).value());
        Font::Glyphs glyphs;
        for (char32_t letter = ' '; letter <= '~'; ++letter) glyphs[letter] = font.Draw(letter);
        WriteFileSafely(words[2], Font::Pack(glyphs));
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
