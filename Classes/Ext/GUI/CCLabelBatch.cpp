/*
 * Creates texts under a parent node that remembers the font file, so that each text takes its font
 * from the node it joins.
 */
#include "Classes/Ext/GUI/CCLabelBatch.h"

namespace game {

CCLabelBatchNode* CCLabelBatchNode::create(const std::string& fontFile) {
    if (!BitmapFont::load(fontFile)) return nullptr;
    auto* batch = initialised(new CCLabelBatchNode);
    batch->m_file = fontFile;
    return batch;
}

CCLabelBatch* CCLabelBatch::create(const std::string& text, CCLabelBatchNode* batch) {
    auto* label = new CCLabelBatch;
    label->autorelease();
    label->init(text, batch->getFntFile());
    batch->addChild(label);
    return label;
}

}
