#pragma once

#include <string>
#include <vector>

namespace engine {

class Dictionary;

/// Reads property lists (XML), the format of sprite sheets and particle systems.
class PropertyList {
public:
    /// Reads a property list file. Returns null and logs one error if the file is missing or damaged.
    static Dictionary* readFile(const std::string& name);
    /// Parses a property list. Returns null and logs one error that names `source` if the text is damaged.
    static Dictionary* read(const std::string& text, const std::string& source);
    /// Returns the first `count` numbers in a text such as "{{2,2},{40,30}}"; missing ones are 0.
    static std::vector<float> numbers(const std::string& text, std::size_t count);
};

}
