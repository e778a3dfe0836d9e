#pragma once

#include <memory>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

namespace engine {

/// Element of a layout file, before its style and parameters are applied.
struct LayoutElement {
    struct Attribute {
        std::string name, value;
        /// Whether the value contains a "{parameter}".
        bool open = false;
    };
    std::string name;
    int line = 0;
    std::vector<Attribute> attributes;
    std::vector<LayoutElement> children;

    const Attribute* find(const std::string& attribute) const;
};

/// Parsed layout file, shared by all its users and cached until `purgeCache`.
class LayoutFile {
public:
    /// Returns the parsed file, which may come from the cache. Returns null and logs one error if the file is missing or damaged.
    static std::shared_ptr<const LayoutFile> open(const std::string& name);
    static void purgeCache();
    /// Returns the path of a layout file, "ccbi/NAME.ccbi", for a name with or without the ending.
    static std::string pathOf(const std::string& name);

    const LayoutElement& getRoot() const { return m_root; }
    const std::vector<LayoutElement>& getTimelines() const { return m_timelines; }
    const LayoutElement* findStyle(const std::string& name) const;
    /// Returns whether the file has this parameter, with or without a default value.
    bool hasParameter(const std::string& name) const { return m_parameters.count(name) != 0; }
    /// Returns the default value of a parameter, or null if it has none.
    const std::string* findDefault(const std::string& parameter) const;
    /// Logs an error with file and line. Each error is logged only once, however often the file is used.
    void complain(int line, const std::string& text) const;
    /// Logs an error with file and line, even if the same error was logged before.
    void reject(int line, const std::string& text) const;

private:
    bool parse(const std::string& text);
    void sortOut();
    void collectParameters(const LayoutElement& element);

    std::string m_path;
    LayoutElement m_root;
    std::vector<LayoutElement> m_timelines;
    std::unordered_map<std::string, LayoutElement> m_styles;
    std::unordered_map<std::string, std::string> m_defaults;
    std::set<std::string> m_parameters;
    mutable std::set<std::string> m_complaints;
};

/// Finds the next "{name}" from `start` on, and sets `open` and `close` to the positions of its braces. Returns false if there is none.
/// Braces around anything but a name are plain text.
bool findParameter(const std::string& text, std::size_t start, std::size_t& open, std::size_t& close);

}
