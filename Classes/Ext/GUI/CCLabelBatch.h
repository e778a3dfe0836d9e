#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A place for many short texts in one bitmap font, such as the levels on a city's buildings. They are drawn in one go.
class CCLabelBatchNode : public Node {
public:
    /// Null when the font cannot be read.
    static CCLabelBatchNode* create(const std::string& fontFile);
    const std::string& getFntFile() const { return m_file; }
    static void purgeCachedData() { BitmapFont::forgetAll(); }

private:
    std::string m_file;
};

/// One of these texts. It stands in its batch from the start.
class CCLabelBatch : public BitmapLabel {
public:
    static CCLabelBatch* create(const std::string& text, CCLabelBatchNode* batch);
};

}
