#pragma once

#include <string>
#include <vector>

namespace engine {

class Dictionary;

/// Reads property lists (XML): sheets of pictures, particle systems, tables of the game.
class PropertyList {
public:
    /// Null, with one error line, for a missing or damaged file.
    static Dictionary* readFile(const std::string& name);
    /// Null, with one error line that names the source.
    static Dictionary* read(const std::string& text, const std::string& source);
    /// The numbers in a text such as "{{2,2},{40,30}}"; missing ones are 0.
    static std::vector<float> numbers(const std::string& text, std::size_t count);
};

}
