/*
 * Reads text recipes into sections of parsed lines. Each file is split into headings and blocks,
 * and lists in braces are spelled out in the raw text before it is parsed into words and values,
 * so one line can become many entries. Sections for the same sheet are then joined, and last the
 * palette is filled from the `colours` sections. Parsing doesn't look up colours; that happens
 * when `Line::colour` is called, so recipes can use names that are defined later.
 */
#include "tools/art/Recipe.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <sstream>
#include <stdexcept>

namespace art {

Colour Colour::lit(double amount) const { return amount >= 0 ? mixed({1, 1, 1, alpha}, amount) : mixed({0, 0, 0, alpha}, -amount); }

Colour Colour::mixed(const Colour& other, double share) const {
    const auto mix = [share](double a, double b) { return a + (b - a) * share; };
    return {mix(red, other.red), mix(green, other.green), mix(blue, other.blue), mix(alpha, other.alpha)};
}

Colour Palette::find(const std::string& text) const {
    // Names come before hexadecimal digits, so a colour called `facade` is found by its name. The
    // value of a name may be another name, which is looked up in the same way.
    const auto named = m_values.find(text);
    if (named != m_values.end()) return find(named->second);
    const bool hex = std::all_of(text.begin(), text.end(), [](unsigned char c) { return std::isxdigit(c); });
    if (!hex || (text.size() != 6 && text.size() != 8)) throw std::runtime_error("no colour: " + text);
    const auto part = [&text](std::size_t at) { return std::stoi(text.substr(at, 2), nullptr, 16) / 255.0; };
    return {part(0), part(2), part(4), text.size() == 8 ? part(6) : 1};
}

Line Line::parse(const std::string& text, const Palette* palette) {
    Line line;
    line.m_palette = palette;
    std::size_t at = 0;
    while (at < text.size()) {
        if (std::isspace(static_cast<unsigned char>(text[at]))) {
            ++at;
            continue;
        }
        std::string token;
        bool quoted = false;
        for (; at < text.size() && (quoted || !std::isspace(static_cast<unsigned char>(text[at]))); ++at) {
            // Quotes can start anywhere in a token and are dropped; spaces between them stay.
            // `title="a b"` becomes the key `title` with the value `a b`.
            if (text[at] == '"')
                quoted = !quoted;
            else
                token += text[at];
        }
        // Only the first `=` splits, so a value may contain more of them. A token that starts with
        // `=` is a word. If a key is repeated, the last value stays.
        const auto equals = token.find('=');
        if (equals == std::string::npos || equals == 0)
            line.m_words.push_back(token);
        else
            line.m_values[token.substr(0, equals)] = token.substr(equals + 1);
    }
    return line;
}

std::string Line::text(const std::string& key, const std::string& fallback) const {
    const auto found = m_values.find(key);
    return found == m_values.end() ? fallback : found->second;
}

double Line::number(const std::string& key, double fallback) const {
    const auto parts = numbers(key);
    if (parts.empty()) return fallback;
    // `3/4` gives 0.75. Without a slash, the first number counts, so `3,4` gives 3.
    return parts.size() > 1 && text(key).find('/') != std::string::npos ? parts[0] / parts[1] : parts[0];
}

std::vector<double> Line::numbers(const std::string& key) const { return splitNumbers(text(key)); }

Colour Line::colour(const std::string& key, const std::string& fallback) const { return m_palette->find(text(key, fallback)); }

Line Line::filledIn(const Line& user) const {
    Line line = *this;
    // Loops over this line's values while it changes the copy, so erasing doesn't disturb the
    // loop. Words aren't filled in.
    for (const auto& [key, value] : m_values) {
        if (value[0] != '$') continue;
        const auto colon = value.find(':');
        // For `$size:12` the colon is at 5, so 4 characters after the `$` make the name `size`.
        // Without a colon, the rest of the value is the name.
        const std::string name = value.substr(1, colon == std::string::npos ? colon : colon - 1);
        line.m_values.erase(key);
        if (user.has(name))
            line.m_values[key] = user.text(name);
        else if (colon != std::string::npos)
            line.m_values[key] = value.substr(colon + 1);
    }
    return line;
}

std::vector<double> splitNumbers(const std::string& text) {
    std::vector<double> numbers;
    const char* at = text.c_str();
    while (*at) {
        char* end = nullptr;
        const double number = std::strtod(at, &end);
        // No number starts here, so one character is skipped. This makes any other text a
        // separator, and a text without numbers gives an empty result.
        if (end == at) {
            ++at;
            continue;
        }
        numbers.push_back(number);
        at = end;
    }
    return numbers;
}

std::vector<std::string> spellOut(const std::string& line, int number) {
    const auto open = line.find('{');
    const auto close = line.find('}', open);
    // A line without a complete list ends the recursion.
    if (open == std::string::npos || close == std::string::npos) return {line};
    const std::string inside = line.substr(open + 1, close - open - 1);
    std::vector<std::string> members;
    const auto dots = inside.find("..");
    if (dots != std::string::npos) {
        // Both ends belong to the range. A range that runs downwards has no members, so the line
        // disappears from the result.
        for (int n = std::stoi(inside); n <= std::stoi(inside.substr(dots + 2)); ++n) members.push_back(std::to_string(n));
    } else {
        std::istringstream list(inside);
        for (std::string member; std::getline(list, member, ',');) members.push_back(member);
    }
    std::vector<std::string> lines;
    for (const auto& member : members) {
        std::string rest = line.substr(close + 1);
        for (auto at = rest.find('$'); at != std::string::npos; at = rest.find('$', at + 1)) {
            const bool numbered = at + 1 < rest.size() && std::isdigit(static_cast<unsigned char>(rest[at + 1]));
            // `number` tells which list of the line this is. A plain `$` belongs to the first
            // list; `$2` waits for the second call. `a_{1..2}_{x,y} n=$ c=$2` first becomes
            // `a_1_{x,y} n=1 c=$2`, and then `a_1_x n=1 c=x` and `a_1_y n=1 c=y`; the member 2
            // follows in the same way.
            if (numbered ? rest.compare(at, 2, "$" + std::to_string(number)) == 0 : number == 1) rest.replace(at, numbered ? 2 : 1, member);
        }
        for (auto& further : spellOut(line.substr(0, open) + member + rest, number + 1)) lines.push_back(std::move(further));
    }
    return lines;
}

namespace {

/// Adds a block to a section. A block is a line with its indented lines. If it contains a list such as `a_{1..3}`, one entry is added for
/// each member of the list.
void addEntries(const std::string& block, Section& section, const Palette& palette) {
    // Spells out the whole block at once, so that `$` in the indented lines stands for the member
    // too.
    for (const auto& text : spellOut(block)) {
        std::istringstream lines(text);
        std::string line;
        std::getline(lines, line);
        Section::Entry entry{Line::parse(line, &palette), {}};
        while (std::getline(lines, line)) entry.details.push_back(Line::parse(line, &palette));
        section.entries.push_back(std::move(entry));
    }
}

std::string withoutComment(const std::string& text) {
    // Needs a space after the `#`, and a space or nothing before it, so `C# minor` stays whole.
    const auto comment = text.find("# ");
    return comment != std::string::npos && (comment == 0 || text[comment - 1] == ' ') ? text.substr(0, comment) : text;
}

void readFile(const std::filesystem::path& path, Recipes& recipes) {
    static const std::vector<std::string> headings = {"sheet",   "font",  "sound",  "music", "particles",
                                                      "colours", "model", "places", "map",   "tmx"};
    std::ifstream file(path);
    std::string block;
    std::size_t family = 0;  // index of the first section that the current heading has created; a heading with a list creates several
    const auto finishBlock = [&] {
        for (std::size_t i = family; i < recipes.sections.size() && !block.empty(); ++i) {
            // Keeps the block as it was before its lists were spelled out, but without comments.
            recipes.sections[i].source += block + "\n";
            addEntries(block, recipes.sections[i], recipes.palette);
        }
        block.clear();
    };
    int number = 0;
    for (std::string text; std::getline(file, text);) {
        ++number;
        text = withoutComment(text);
        if (text.find_first_not_of(" \t#") == std::string::npos) continue;
        if (std::find(headings.begin(), headings.end(), text.substr(0, text.find(' '))) != headings.end()) {
            // The last block still belongs to the sections of the previous heading, so it must be
            // finished before `family` changes.
            finishBlock();
            family = recipes.sections.size();
            for (const auto& heading : spellOut(text))
                recipes.sections.push_back({Line::parse(heading, &recipes.palette), {}, heading + "\n"});
            continue;
        }
        const bool detail = text[0] == ' ';
        if (recipes.sections.empty() || (detail && block.empty()))
            throw std::runtime_error(path.string() + ":" + std::to_string(number) + ": this line belongs to no section");
        // A line that isn't indented starts a new block; indented ones are appended to the current
        // block after a line break.
        if (!detail) finishBlock();
        block += (detail ? "\n" : "") + text;
    }
    // No further line follows to finish the last block of the file.
    finishBlock();
}

/// Merges sections that describe the same sheet, for example in different files.
void joinSameSheets(std::vector<Section>& sections) {
    std::vector<Section> joined;
    std::map<std::string, std::size_t> sheets;
    for (auto& section : sections) {
        // `emplace` stores the index that the section is about to get in `joined`, and fails if
        // the sheet is already there. Sections of other kinds are never merged, even if their
        // headings are equal.
        const bool known = section.heading.word(0) == "sheet" && !sheets.emplace(section.heading.word(1), joined.size()).second;
        if (!known) {
            joined.push_back(std::move(section));
            continue;
        }
        Section& first = joined[sheets.at(section.heading.word(1))];
        // The first heading stays in force. The later one only adds its source text and entries.
        first.source += section.source;
        std::move(section.entries.begin(), section.entries.end(), std::back_inserter(first.entries));
    }
    sections = std::move(joined);
}

}

Recipes Recipes::read(const std::string& folder) {
    Recipes recipes;
    std::vector<std::filesystem::path> paths;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".txt") paths.push_back(entry.path());
    // Directories are listed in no particular order. Sorting keeps the order of sections, and so
    // the joined source texts, the same in each run.
    std::sort(paths.begin(), paths.end());
    for (const auto& path : paths) readFile(path, recipes);
    joinSameSheets(recipes.sections);
    // If a name is defined twice, the later definition replaces the earlier one.
    for (const auto& section : recipes.sections)
        if (section.heading.word(0) == "colours")
            for (const auto& entry : section.entries) recipes.palette.add(entry.line.word(0), entry.line.word(1));
    return recipes;
}

}
