#pragma once

#include <map>
#include <string>
#include <vector>

namespace art {

/// A colour with its opacity, each part from 0 to 1.
struct Colour {
    double red = 0, green = 0, blue = 0, alpha = 1;
    /// Returns this colour mixed with white (amount above 0) or black (below 0).
    Colour lit(double amount) const;
    Colour withAlpha(double a) const { return {red, green, blue, a}; }
    Colour mixed(const Colour& other, double share) const;
};

/// Named colours, read from the `colours` sections of all recipes.
class Palette {
public:
    void add(const std::string& name, const std::string& value) { m_values[name] = value; }
    /// Returns the colour for a name, `rrggbb` or `rrggbbaa`. Throws for anything else, so that a typing error is noticed.
    Colour find(const std::string& text) const;

private:
    std::map<std::string, std::string> m_values;
};

/// One line of a recipe: words in order, and `key=value` pairs.
class Line {
public:
    static Line parse(const std::string& text, const Palette* palette);

    std::string word(std::size_t index) const { return index < m_words.size() ? m_words[index] : std::string(); }
    std::size_t wordCount() const { return m_words.size(); }
    bool has(const std::string& key) const { return m_values.count(key) != 0; }
    std::string text(const std::string& key, const std::string& fallback = "") const;
    double number(const std::string& key, double fallback) const;
    /// Returns numbers that are separated by commas or "x".
    std::vector<double> numbers(const std::string& key) const;
    Colour colour(const std::string& key, const std::string& fallback) const;
    /// Returns a copy of this line of a model, in which each value `$name` is replaced by the value `name=` of `user`, the line that uses
    /// the model. If `user` has no such value, `$name:default` becomes the default, and a plain `$name` is removed.
    Line filledIn(const Line& user) const;

private:
    std::vector<std::string> m_words;
    std::map<std::string, std::string> m_values;
    const Palette* m_palette = nullptr;
};

/// A heading such as `sheet Loading/Loading_2` with the lines under it; indented lines belong to the line before them.
struct Section {
    struct Entry {
        Line line;
        std::vector<Line> details;
    };
    Line heading;
    std::vector<Entry> entries;
    /// Source text of the section. The tool compares it to find out whether the section must be painted again.
    std::string source;
};

/// All recipes of a folder.
struct Recipes {
    static Recipes read(const std::string& folder);
    std::vector<Section> sections;
    Palette palette;
};

/// Expands lists such as `a_{1..3}` and `a_{red,blue}`: returns a line for each member. In the rest of the line, `$` stands for the member,
/// and `$2` for the member of the second list.
std::vector<std::string> spellOut(const std::string& line, int number = 1);

std::vector<double> splitNumbers(const std::string& text);

}
