#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class CCClipNode;
class CCLabelZD;

/// One text in a `RollingText`.
class RollRender : public Node {
public:
    static RollRender* create(const std::string& text, Color3 color);
    /// Returns the width on the screen, in whole points.
    int getW() const;

private:
    CCSafeObject<CCLabelZD> m_label;
};

/// Texts side by side in one line. If they do not fit into the width, they scroll to the left endlessly.
class RollingText : public Node {
public:
    static RollingText* create(Array* texts, int width, Color3 color);
    bool init(Array* texts, int width, Color3 color);
    void onEnter() override;
    void onExit() override;
    /// Sets the colour of texts that appear from now on.
    void setFontColor(Color3 color) { m_color = color; }

private:
    using Node::init;
    void enterFrame(float seconds);
    void layOut();
    void roll();
    /// Adds the next text at `x`. After the last text, the list starts again.
    RollRender* addNext(int x);

    CCSafeObject<CCClipNode> m_window;
    CCSafeObject<Array> m_texts;
    int m_width = 0;
    unsigned m_next = 0;
    bool m_rolls = false;
    Color3 m_color;
};

}
