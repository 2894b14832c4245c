#include "platform/drawing/LaidText.h"

#include <algorithm>
#include <utility>

#include "foundation/fields/Convert.h"

namespace bingo {
namespace {

constexpr float LineHeight = 1.2f;  // in ems
constexpr float Baseline = 0.366f;  // below the middle of the line

// A text without its colour codes, and where each colour begins.
struct Inked {
    struct Change {
        std::size_t Index;
        Colour Ink;
    };
    TextVector<char> Plain;
    TextVector<Change> Changes;

    Colour At(std::size_t index) const {
        return std::ranges::upper_bound(Changes, index, {}, &Change::Index)[-1].Ink;
    }
};

Inked ReadCodes(std::string_view text, const TextStyle& style) {
    constexpr std::string_view End = "[-]";
    constexpr std::size_t Length = 8;  // of "[D52B50]"
    Colour ink = style.Ink;
    Inked inked{{}, {{0, ink}}};
    TextVector<Colour> outer;
    while (!text.empty()) {
        const bool isCode = text.size() >= Length && text[0] == '[' && text[Length - 1] == ']';
        const auto colour =
            isCode ? FromText<Colour>("#" + std::string(text.substr(1, Length - 2))) : std::nullopt;
        const bool isEnd = text.starts_with(End);
        if (!style.HasColourCodes || (!colour && !isEnd)) {
            inked.Plain.push_back(text.front());
            text.remove_prefix(1);
            continue;
        }
        text.remove_prefix(isEnd ? End.size() : Length);
        if (colour) {
            outer.push_back(std::exchange(ink, *colour));
        } else if (!outer.empty()) {
            ink = outer.back();
            outer.pop_back();
        }
        inked.Changes.push_back({inked.Plain.size(), ink});
    }
    return inked;
}

using Row = std::span<Typeface::Letter>;

float WidthOf(Row line) {
    return line.empty() ? 0 : line.back().Place + line.back().Width - line.front().Place;
}

// Breaks lines between words. A word that is wider than maxWidth gets a line of its own.
TextVector<Row> Wrap(Row letters, std::string_view text, float maxWidth) {
    TextVector<Row> lines;
    const auto isBlank = [&](const Typeface::Letter& letter) { return text[letter.Index] == ' '; };
    while (maxWidth > 0 && WidthOf(letters) > maxWidth) {
        auto blank = letters.end();
        for (auto next = std::find_if(letters.begin(), letters.end(), isBlank); next != letters.end();
             next = std::find_if(next + 1, letters.end(), isBlank)) {
            if (blank != letters.end() && WidthOf({letters.begin(), next}) > maxWidth)
                break;
            blank = next;
        }
        if (blank == letters.end())
            break;
        lines.emplace_back(letters.begin(), blank);
        letters = {blank + 1, letters.end()};
    }
    lines.push_back(letters);
    return lines;
}

// Makes as many lines as Wrap, but of more similar length: centred text looks odd with a short last line.
TextVector<Row> WrapEvenly(Row letters, std::string_view text, float maxWidth) {
    TextVector<Row> lines = Wrap(letters, text, maxWidth);
    const std::size_t count = lines.size();
    float tooNarrow = WidthOf(letters) / float(count) / 2;
    for (int i = 0; count > 1 && i < 8; ++i) {
        const float width = (tooNarrow + maxWidth) / 2;
        TextVector<Row> narrower = Wrap(letters, text, width);
        if (narrower.size() > count) {
            tooNarrow = width;
        } else {
            maxWidth = width;
            lines = std::move(narrower);
        }
    }
    return lines;
}

bool HasTime(std::string_view text) {
    const auto isTime = [](char c, char next) { return c == ':' && next >= '0' && next <= '9'; };
    return std::ranges::adjacent_find(text, isTime) != text.end();
}

}  // namespace

LaidText::LaidText(std::string_view text, const TextStyle& style) : _style(style), _isTime(HasTime(text)) {
    const Inked inked = ReadCodes(text, style);

    struct Line {
        Row Laid;
        std::size_t Start;  // of its paragraph in the text; Letter::Index counts from there
    };
    TextVector<Line> lines;
    TextVector<TextVector<Typeface::Letter>> paragraphs;
    const auto wrap = style.Alignment == TextAlignment::Centre ? WrapEvenly : Wrap;
    const std::string_view plain(inked.Plain.data(), inked.Plain.size());
    for (std::size_t start = 0; start <= plain.size();) {
        const std::string_view paragraph = plain.substr(start, plain.find('\n', start) - start);
        paragraphs.push_back(Typeface::Get(style.Font).Lay(paragraph, _isTime));
        for (const Row laid : wrap(paragraphs.back(), paragraph, style.WrapWidth / style.Size)) {
            Typeface::Arrange(laid);
            lines.push_back({laid, start});
        }
        start += paragraph.size() + 1;
    }

    float width = 0;
    for (const Line& line : lines)
        width = std::max(width, WidthOf(line.Laid));
    _size = Vector2{width, float(lines.size()) * LineHeight} * style.Size;

    float baseline = LineHeight / 2 + Baseline;
    for (const Line& line : lines) {
        const float start = (width - WidthOf(line.Laid)) * float(style.Alignment) / 2;
        for (const Typeface::Letter& letter : line.Laid)
            _letters.push_back(
                {letter.Font, letter.Glyph,
                 Vector2{start + letter.Place - line.Laid.front().Place + letter.Pen, baseline} * style.Size,
                 inked.At(line.Start + letter.Index)});
        baseline += LineHeight;
    }
}

}  // namespace bingo
