#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class CCClipNode;
class CCLabelZD;

/// Label for one of the texts in a `RollingText`.
class RollRender : public Node {
public:
    static RollRender* create(const std::string& text, Color3 color);
    /// Returns the text's width on the screen, in whole points.
    int getW() const;

private:
    CCSafeObject<CCLabelZD> m_label;
};

/// Several texts side by side in one line. If they do not fit into the width, they scroll to the left endlessly.
class RollingText : public Node {
public:
    static RollingText* create(Array* texts, int width, Color3 color);
    bool init(Array* texts, int width, Color3 color);
    void onEnter() override;
    void onExit() override;
    /// Sets the colour of texts that appear after this call.
    void setFontColor(Color3 color) { m_color = color; }

private:
    using Node::init;
    void enterFrame(float seconds);
    void layOut();
    void roll();
    /// Adds a label with the next text at this x position. After the last text, the first one follows again.
    RollRender* addNext(int x);

    CCSafeObject<CCClipNode> m_window;
    CCSafeObject<Array> m_texts;
    int m_width = 0;
    unsigned m_next = 0;
    bool m_rolls = false;
    Color3 m_color;
};

}
