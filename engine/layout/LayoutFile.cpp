/*
 * Parses XML layouts into trees of plain elements and shares each parsed file through a cache
 * keyed by path. Opening a layout reads its text, checks that the root is <layout>, copies the XML
 * into elements and then separates styles, parameters and timelines from the nodes. The later
 * lookups of styles and defaults depend on that separation. A layout that fails to load does not
 * enter the cache, so the next request tries again.
 */
#include "engine/layout/LayoutFile.h"

#include <tinyxml2.h>

#include <cctype>

#include "engine/base/endsWith.h"
#include "engine/device/Files.h"
#include "engine/device/Log.h"

namespace engine {

namespace {
// The key is the result of `pathOf`, so "menu" and "menu.ccbi" share one entry.
std::unordered_map<std::string, std::shared_ptr<const LayoutFile>>& cache() {
    static std::unordered_map<std::string, std::shared_ptr<const LayoutFile>> files;
    return files;
}

/// Converts the name of an XML error to words: "XML_ERROR_MISMATCHED_ELEMENT" becomes "error mismatched element".
std::string inWords(std::string name) {
    name.erase(0, 4);
    for (char& letter : name) letter = letter == '_' ? ' ' : static_cast<char>(std::tolower(letter));
    return name;
}

/// Converts an XML element and its children. The recursion is limited, because the XML parser limits the nesting depth.
LayoutElement read(const tinyxml2::XMLElement& source) {
    LayoutElement element;
    element.name = source.Name();
    element.line = source.GetLineNum();
    std::size_t open, close;
    for (auto* attribute = source.FirstAttribute(); attribute; attribute = attribute->Next()) {
        std::string value = attribute->Value();
        bool hasParameter = findParameter(value, 0, open, close);
        // The search for a parameter comes before this line because the value is moved away here.
        // Its positions are dropped: only the yes or no is kept.
        element.attributes.push_back({attribute->Name(), std::move(value), hasParameter});
    }
    for (auto* child = source.FirstChildElement(); child; child = child->NextSiblingElement()) element.children.push_back(read(*child));
    return element;
}
}

bool findParameter(const std::string& text, std::size_t start, std::size_t& open, std::size_t& close) {
    // A failed candidate moves the search on by one character, not past the text it scanned. In
    // "{{x}" the brace at 0 fails because another brace follows it, then the one at 1 matches with
    // `close` at 3.
    for (open = text.find('{', start); open != std::string::npos; open = text.find('{', open + 1)) {
        close = open + 1;
        while (close < text.size() && (std::isalnum(static_cast<unsigned char>(text[close])) || text[close] == '_')) ++close;
        // The first character must be a letter, which rules out "{}", "{1}" and "{_a}".
        if (close < text.size() && text[close] == '}' && std::isalpha(static_cast<unsigned char>(text[open + 1]))) return true;
    }
    return false;
}

const LayoutElement::Attribute* LayoutElement::find(const std::string& attribute) const {
    for (const Attribute& candidate : attributes)
        if (candidate.name == attribute) return &candidate;
    return nullptr;
}

std::string LayoutFile::pathOf(const std::string& name) { return "ccbi/" + name + (endsWith(name, ".ccbi") ? "" : ".ccbi"); }

std::shared_ptr<const LayoutFile> LayoutFile::open(const std::string& name) {
    std::string path = pathOf(name);
    auto found = cache().find(path);
    if (found != cache().end()) return found->second;

    auto file = std::make_shared<LayoutFile>();
    // Set before parsing, because `reject` prints the path.
    file->m_path = path;
    std::string text;
    if (!Files::shared()->read(path, text)) {
        log::error("%s: no such layout", path.c_str());
        return nullptr;
    }
    if (!file->parse(text)) return nullptr;
    cache()[path] = file;
    return file;
}

// Drops only the cache's own references. Users that still hold a file keep it, while the next
// `open` parses a new one whose complaints can be logged again.
void LayoutFile::purgeCache() { cache().clear(); }

bool LayoutFile::parse(const std::string& text) {
    tinyxml2::XMLDocument document;
    if (document.Parse(text.data(), text.size()) != tinyxml2::XML_SUCCESS) {
        reject(document.ErrorLineNum(), "damaged layout, " + inWords(document.ErrorName()));
        return false;
    }
    const tinyxml2::XMLElement* root = document.RootElement();
    if (!root || std::string(root->Name()) != "layout") {
        reject(root ? root->GetLineNum() : 1, "a layout begins with <layout>");
        return false;
    }
    // Copies the whole tree, because the XML elements die with `document` at the end of this
    // method.
    m_root = read(*root);
    sortOut();
    return true;
}

/// Moves styles, parameters and timelines from the root's children to separate members.
void LayoutFile::sortOut() {
    std::vector<LayoutElement> nodes;
    // Must run before the loop, which moves the children away: parameters used inside styles and
    // timelines count too.
    collectParameters(m_root);
    for (LayoutElement& child : m_root.children) {
        const LayoutElement::Attribute* attribute = child.find("name");
        // A copy, since `attribute` points into the child, which may be moved below.
        std::string name = attribute ? attribute->value : "";
        if (child.name == "timeline") {
            m_timelines.push_back(std::move(child));
        } else if (child.name == "style" || child.name == "param") {
            if (name.empty()) {
                complain(child.line, child.name + " without a name");
            } else if (child.name == "style") {
                // The first of several styles with the same name wins, because `emplace` does not
                // replace an entry. For a repeated <param> the last value wins.
                m_styles.emplace(name, std::move(child));
            } else {
                const LayoutElement::Attribute* value = child.find("value");
                // Without a `value` attribute the default is an empty string, which `findDefault`
                // distinguishes from having no default.
                m_defaults[name] = value ? value->value : "";
                m_parameters.insert(name);
            }
        } else {
            nodes.push_back(std::move(child));
        }
    }
    m_root.children = std::move(nodes);
}

void LayoutFile::collectParameters(const LayoutElement& element) {
    for (const LayoutElement::Attribute& attribute : element.attributes) {
        std::size_t open, close = 0;
        // `close` is both the result and the next starting point. In "{a}-{b}" the first search
        // gives 0 and 2, and the second starts at 2 and gives 4 and 6.
        while (attribute.open && findParameter(attribute.value, close, open, close))
            m_parameters.insert(attribute.value.substr(open + 1, close - open - 1));
    }
    for (const LayoutElement& child : element.children) collectParameters(child);
}

const LayoutElement* LayoutFile::findStyle(const std::string& name) const {
    auto found = m_styles.find(name);
    return found == m_styles.end() ? nullptr : &found->second;
}

const std::string* LayoutFile::findDefault(const std::string& parameter) const {
    auto found = m_defaults.find(parameter);
    return found == m_defaults.end() ? nullptr : &found->second;
}

void LayoutFile::complain(int line, const std::string& text) const {
    // `m_complaints` is mutable because users share the file as const.
    if (m_complaints.insert(std::to_string(line) + text).second) reject(line, text);
}

void LayoutFile::reject(int line, const std::string& text) const { log::error("%s:%d: %s", m_path.c_str(), line, text.c_str()); }

}
