#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Parent node for many short texts in one bitmap font, such as the levels on the world map. All texts are drawn in one call.
class CCLabelBatchNode : public Node {
public:
    /// Creates the parent node for texts in this font. Returns null if the font cannot be read.
    static CCLabelBatchNode* create(const std::string& fontFile);
    const std::string& getFntFile() const { return m_file; }
    static void purgeCachedData() { BitmapFont::forgetAll(); }

private:
    std::string m_file;
};

/// A text in a `CCLabelBatchNode`. `create` adds the text to that node.
class CCLabelBatch : public BitmapLabel {
public:
    static CCLabelBatch* create(const std::string& text, CCLabelBatchNode* batch);
};

}
