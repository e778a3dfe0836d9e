#pragma once

#include <memory>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

namespace engine {

/// One element of a layout file, as it was written.
struct LayoutElement {
    struct Attribute {
        std::string name, value;
        /// Holds "{parameter}".
        bool open = false;
    };
    std::string name;
    int line = 0;
    std::vector<Attribute> attributes;
    std::vector<LayoutElement> children;

    const Attribute* find(const std::string& attribute) const;
};

/// A parsed layout file. Shared by all who load it, and kept until the cache is purged.
class LayoutFile {
public:
    /// Null, with one error line, for a missing or damaged file.
    static std::shared_ptr<const LayoutFile> open(const std::string& name);
    static void purgeCache();
    /// "ccbi/NAME.ccbi", for a name with or without the ending.
    static std::string pathOf(const std::string& name);

    const LayoutElement& getRoot() const { return m_root; }
    const std::vector<LayoutElement>& getTimelines() const { return m_timelines; }
    const LayoutElement* findStyle(const std::string& name) const;
    /// Whether the file has this parameter: it gives a default, or asks for it somewhere.
    bool hasParameter(const std::string& name) const { return m_parameters.count(name) != 0; }
    /// Null when the file gives none.
    const std::string* findDefault(const std::string& parameter) const;
    /// One error line with file and line, however often the file is loaded.
    void complain(int line, const std::string& text) const;
    /// The same for what keeps the file from loading; told each time.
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

/// Finds the next "{name}" from `start` on; false when there is none. Braces around anything but a name are plain text.
bool findParameter(const std::string& text, std::size_t start, std::size_t& open, std::size_t& close);

}
