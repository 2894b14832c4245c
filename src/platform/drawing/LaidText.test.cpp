#include "platform/drawing/LaidText.h"

#include <gtest/gtest.h>

#include <cmath>

#include "foundation/LogTest.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"

namespace bingo {

constexpr float LineHeight = 1.2f;

TEST(LaidText, TakesTheSpaceOfItsLetters) {
    const TextStyle style{.Size = 100};
    const Vector2 one = LaidText("Bingo", style).Size();
    EXPECT_NEAR(one.X, 230, 15);
    EXPECT_FLOAT_EQ(one.Y, 100 * LineHeight);
    EXPECT_FLOAT_EQ(LaidText("Bingo\nBingo", style).Size().Y, 200 * LineHeight);
    EXPECT_FLOAT_EQ(LaidText("Bingo", {.Size = 50}).Size().X, one.X / 2);
    EXPECT_LT(LaidText("AV", style).Size().X, LaidText("A", style).Size().X + LaidText("V", style).Size().X);
}

TEST(LaidText, WrapsBetweenWords) {
    struct Case {
        const char* Text;
        float Width;
        int Lines;
    };
    const Case cases[] = {
        {"one two three", 0, 1},     {"one two three", 1000, 1},
        {"one two three", 130, 2},   {"one two three", 40, 3},
        {"one  two", 40, 3},  // an empty line between the two spaces
        {"incomprehensible", 40, 1}, {"", 100, 1},
        {"one two\nthree", 1000, 2}, {"one two\n\nthree", 40, 4},
    };
    for (const Case& each : cases)
        EXPECT_EQ(std::lround(LaidText(each.Text, {.Size = 30, .WrapWidth = each.Width}).Size().Y / 30 /
                              LineHeight),
                  each.Lines)
            << each.Text;
}

TEST(LaidText, BalancesCentredLines) {
    const auto sizeAt = [](TextAlignment alignment) {
        return LaidText("Please check your connection and try again",
                        {.Size = 30, .WrapWidth = 520, .Alignment = alignment})
            .Size();
    };
    const Vector2 left = sizeAt(TextAlignment::Left);
    const Vector2 centre = sizeAt(TextAlignment::Centre);
    EXPECT_EQ(centre.Y, left.Y);
    EXPECT_LT(centre.X, left.X * 0.75f);
}

TEST(LaidText, AlignsTheLinesOfAText) {
    const std::pair<TextAlignment, float> cases[] = {
        {TextAlignment::Left, 0}, {TextAlignment::Centre, 0.5f}, {TextAlignment::Right, 1}};
    const float room = LaidText("Bingo", {.Size = 100}).Size().X - LaidText("Bi", {.Size = 100}).Size().X;
    for (const auto& [alignment, share] : cases) {
        const LaidText text("Bingo Bi", {.Size = 100, .WrapWidth = 250, .Alignment = alignment});
        ASSERT_EQ(text.Letters().size(), 7u);
        const Vector2 step = text.Letters()[5].Pen - text.Letters()[0].Pen;  // from one B to the other
        EXPECT_NEAR(step.X, room * share, 0.01f);
        EXPECT_NEAR(step.Y, 100 * LineHeight, 0.01f);
    }
}

TEST(LaidText, TickingClocksKeepWidthAndColons) {
    const auto pens = [](const char* time) {
        const LaidText text(time, {.Size = 100});
        std::vector<float> places = {text.Size().X};
        for (const LaidText::Letter& letter : text.Letters())
            places.push_back(letter.Pen.X);
        return places;
    };
    const std::vector<float> before = pens("20:00:00");
    const std::vector<float> after = pens("19:59:51");
    for (const std::size_t place : {0u, 3u, 6u})  // the width of the text, and both colons
        EXPECT_FLOAT_EQ(before[place], after[place]);
    EXPECT_GT(after[8], before[8]) << "a 1 is centred in its space";
    EXPECT_LT(LaidText("111", {}).Size().X, LaidText("000", {}).Size().X) << "elsewhere nothing is spaced";
    EXPECT_FLOAT_EQ(LaidText("00:00", {}).Size().X,
                    LaidText("00", {}).Size().X * 2 + LaidText(":", {}).Size().X)
        << "a 0 gets no more space than it needs";
}

TEST(LaidText, ReadsColourCodes) {
    const Colour red = Colour::Rgb(0xD52B50);
    const Colour green = Colour::Rgb(0x27AE55);
    const Colour ink = Colour::Rgb(0x3B1E5E);
    struct Case {
        const char* Text;
        std::vector<Colour> Inks;  // of each letter
    };
    const Case cases[] = {
        {"a[D52B50]b[-]c", {ink, red, ink}},
        {"[D52B50]a[27AE55]b[-]c[-]d", {red, green, red, ink}},
        {"[D52B50]é", {red}},
        {"a\n[D52B50]b", {ink, red}},
        {"[-]a", {ink}},
        {"[D52B5", std::vector(6, ink)},
        {"[level]", std::vector(7, ink)},
    };
    for (const Case& each : cases) {
        const LaidText text(each.Text, {.Ink = ink});
        std::vector<Colour> inks;
        for (const LaidText::Letter& letter : text.Letters())
            inks.push_back(letter.Ink);
        EXPECT_EQ(inks, each.Inks) << each.Text;
    }
    EXPECT_EQ(LaidText("a[-]", {.HasColourCodes = false}).Letters().size(), 4u);
}

TEST(LaidText, CoversTheLanguagesOfTheGame) {
    const LaidText text("ÀÂÇÉÈÊËÎÏÔŒÙÛÜŸÁÍÑÓÚàâçéèêëîïôœùûüÿáíñóú¿¡«»€…’", {});
    for (const LaidText::Letter& letter : text.Letters())
        EXPECT_NE(letter.Glyph, 0u);
}

TEST(LaidText, FindsForeignLettersInOtherFonts) {
    for (const char* const written : {"Иван", "Nguyễn", "₪₩₽฿₺₴₫₼₾₹₮៛₭؋৳₡", "Kč zł лв. ден. сом դր. රු. रु ރ.",
                                      "ريال ر.س.\u200F د.ع. ج.م. د.ت. د.ك. د.إ. د.ب. ر.ق."}) {
        const LaidText text(written, {});
        for (const LaidText::Letter& letter : text.Letters())
            EXPECT_NE(letter.Glyph, 0u) << written;
        EXPECT_EQ(Typeface::Get("ExtraBold").KeepWritable(written), written);
    }
}

TEST(LaidText, MixesWritingDirections) {
    struct Case {
        const char* Text;
        std::vector<std::size_t> Bytes;  // where each letter is in the text, from the left
    };
    const Case cases[] = {
        {"٣٩٫٩", {0, 2, 4, 6}},
        {"אב גד", {7, 5, 4, 2, 0}},
        {"אב 12 גד", {10, 8, 7, 5, 6, 4, 2, 0}},
        {"Hi אב (גד)! Hi", {0, 1, 2, 13, 11, 9, 8, 7, 5, 3, 14, 15, 16, 17}},
        {"ر.س. 4.9", {7, 8, 9, 6, 5, 3, 2, 0}},
        {"4.9 ر.س.", {9, 7, 6, 4, 3, 0, 1, 2}},
        {"\u200F4 \u200F₪", {8, 5, 4, 3, 0}},  // a price in Hebrew
        {"\u202EHi", {0, 3, 4}},               // a name can't turn the text around it
        {"\u2067Hi!", {0, 3, 4, 5}},
    };
    for (const Case& each : cases) {
        auto letters = Typeface::Get("ExtraBold").Lay(each.Text);
        Typeface::Arrange(letters);
        std::vector<std::size_t> bytes;
        for (const Typeface::Letter& letter : letters)
            bytes.push_back(letter.Index);
        EXPECT_EQ(bytes, each.Bytes) << each.Text;
    }
}

TEST(LaidText, FirstLineHasTheFirstWord) {
    const LaidText wrapped("אב גד", {.WrapWidth = 1});
    const LaidText word("אב", {});
    ASSERT_EQ(wrapped.Letters().size(), 4u);
    for (std::size_t i : {0, 1})
        EXPECT_EQ(wrapped.Letters()[i].Glyph, word.Letters()[i].Glyph);
}

TEST(LaidText, ReplacesUnknownWeightsWithBook) {
    for (const char* const weight : {"Extraordinary", "", "=", "a=b", ":", "\\", ",-"}) {
        LogTest logged;
        EXPECT_GT(LaidText("Bingo", {.Font = weight}).Size().X, 0);
        ASSERT_EQ(logged.Texts.size(), 1u) << weight;
        EXPECT_TRUE(logged.Texts[0].ends_with("is not a weight of Dosis: using Book")) << logged.Texts[0];
    }
}

TEST(LaidText, KeepsDosisWhateverUsersPrefer) {
    const std::string preference = "<match><edit name='family'><string>Noto Serif</string></edit></match>";
    const std::string removal =
        "<selectfont><rejectfont><pattern><patelt name='family'><string>Dosis</string></patelt></pattern>"
        "</rejectfont></selectfont>";
    const std::tuple<const char*, std::string, std::vector<std::string>> cases[] = {
        {"Medium", preference, {}},
        {"ExtraLight",
         preference + removal,
         {"The typeface Dosis is not installed (Debian has it as fonts-dosis): using Noto Sans"}},
    };
    const ThrowAwayFolder folder;
    setenv("FONTCONFIG_FILE", (folder / "fonts.conf").c_str(), 1);
    for (const auto& [weight, settings, warnings] : cases) {
        WriteFile(folder / "fonts.conf",
                  "<fontconfig><include>/etc/fonts/fonts.conf</include>" + settings + "</fontconfig>");
        LogTest logged;
        LaidText("Bingo", {.Font = weight});
        EXPECT_EQ(logged.Texts, warnings);
    }
    unsetenv("FONTCONFIG_FILE");
}

TEST(LaidText, StaysEmptyWithoutAnyTypeface) {
    const ThrowAwayFolder folder;
    WriteFile(folder / "fonts.conf", "<fontconfig/>");
    setenv("FONTCONFIG_FILE", (folder / "fonts.conf").c_str(), 1);
    LogTest logged;
    EXPECT_EQ(LaidText("Bingo", {.Font = "Light"}).Size().X, 0);
    EXPECT_EQ(logged.Texts,
              std::vector<std::string>{"No typeface can be read, so no text is shown: install fonts-dosis"});
    unsetenv("FONTCONFIG_FILE");
}

}  // namespace bingo
