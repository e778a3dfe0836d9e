/*
 * Turns marked text into plain text in one pass. Each mark that is recognised opens or closes an
 * entry in a list, and a new span then records the combined style of all open entries. Spans are
 * therefore sorted by start and the first starts at 0, as `spanAt` requires.
 */
#include "engine/text/RichText.h"

#include <algorithm>
#include <cstdlib>

namespace engine {

namespace {

struct Mark {
    std::string name;
    std::optional<Color4> color;
    int link = -1;
};

std::optional<Color4> colorFrom(const std::string& hex) {
    // The check comes first because `strtoul` would accept signs, blanks and trailing letters.
    // Alpha leads: `80ff0000` is red with alpha 128.
    if (hex.size() != 8 || hex.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos) return {};
    const unsigned long argb = std::strtoul(hex.c_str(), nullptr, 16);
    return Color4(argb >> 16 & 255, argb >> 8 & 255, argb & 255, static_cast<int>(argb >> 24));
}

/// Returns the colour after ` name=` in a mark such as `link bg=ff000000`; transparent if there is none.
Color4 attribute(const std::string& mark, const std::string& name) {
    // The blank and the equals sign keep `bg` from matching inside `bg_click` or a longer name.
    const std::size_t at = mark.find(" " + name + "=");
    return at == std::string::npos ? Color4(0, 0, 0, 0) : colorFrom(mark.substr(at + name.size() + 2, 8)).value_or(Color4(0, 0, 0, 0));
}

class Parser {
public:
    explicit Parser(const std::string& text) : m_text(text) { m_result.spans.emplace_back(); }

    RichText parse() {
        for (std::size_t at = 0; at < m_text.size();) {
            const std::size_t end = m_text[at] == '[' ? m_text.find(']', at) : std::string::npos;
            // A rejected bracket is copied alone and the search goes on right behind it, so
            // `[a[u]` still finds the `[u]`.
            if (end != std::string::npos && take(m_text.substr(at + 1, end - at - 1)))
                at = end + 1;
            else
                m_result.plain += m_text[at++];
        }
        return std::move(m_result);
    }

private:
    bool take(const std::string& mark) {
        if (mark == "[") {
            m_result.plain += mark;
            return true;
        }
        if (!mark.empty() && mark[0] == '/') return close(mark.substr(1));
        if (mark == "u") return open({"u", {}, -1});
        if (mark.rfind("color=", 0) == 0) {
            const auto color = colorFrom(mark.substr(6));
            return color && open({"color", color, -1});
        }
        if (mark != "link" && mark.rfind("link ", 0) != 0) return false;
        m_result.links.push_back({attribute(mark, "bg"), attribute(mark, "bg_click")});
        return open({"link", {}, static_cast<int>(m_result.links.size()) - 1});
    }

    bool open(const Mark& mark) {
        m_open.push_back(mark);
        addSpan();
        return true;
    }

    bool close(const std::string& name) {
        // Takes the latest open mark of this name, even if others were opened after it. Marks may
        // overlap: a colour opened inside `[u]` continues after `[/u]`.
        const auto last = std::find_if(m_open.rbegin(), m_open.rend(), [&](const Mark& mark) { return mark.name == name; });
        if (last == m_open.rend()) return false;
        m_open.erase(std::next(last).base());
        addSpan();
        return true;
    }

    void addSpan() {
        RichText::Span span;
        span.start = m_result.plain.size();
        // From the outermost to the innermost mark, so the latest colour and link win, while an
        // underline adds to them.
        for (const Mark& mark : m_open) {
            if (mark.color) span.color = mark.color;
            if (mark.link >= 0) span.link = mark.link;
            span.underlined |= mark.name == "u";
        }
        m_result.spans.push_back(span);
    }

    const std::string& m_text;
    RichText m_result;
    std::vector<Mark> m_open;
};

}

RichText RichText::parse(const std::string& text) { return Parser(text).parse(); }

std::string RichText::escaped(const std::string& text) {
    std::string result;
    for (const char letter : text) result += letter == '[' ? "[[]" : std::string(1, letter);
    return result;
}

const RichText::Span& RichText::spanAt(std::size_t byte) const {
    // Adjacent marks give spans with equal starts, of which the last is valid: with starts 0, 5, 5
    // and 9, byte 5 gets the third span and byte 4 the first.
    const auto next = std::upper_bound(spans.begin(), spans.end(), byte, [](std::size_t at, const Span& span) { return at < span.start; });
    return *std::prev(next);
}

}
