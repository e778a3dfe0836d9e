#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class CCClipNode;
class CCLabelZD;

/// One text of a rolling line.
class RollRender : public Node {
public:
    static RollRender* create(const std::string& text, Color3 color);
    /// As wide as it shows, in whole points.
    int getW() const;

private:
    CCSafeObject<CCLabelZD> m_label;
};

/// Texts side by side in one line. When they do not fit they roll to the left for ever.
class RollingText : public Node {
public:
    /// An array of texts.
    static RollingText* create(Array* texts, int width, Color3 color);
    bool init(Array* texts, int width, Color3 color);
    void onEnter() override;
    void onExit() override;
    /// Of texts that come from now on.
    void setFontColor(Color3 color) { m_color = color; }

private:
    using Node::init;
    void enterFrame(float seconds);
    void layOut();
    void roll();
    /// The next text of the list, which starts again after its last.
    RollRender* addNext(int x);

    CCSafeObject<CCClipNode> m_window;
    CCSafeObject<Array> m_texts;
    int m_width = 0;
    unsigned m_next = 0;
    bool m_rolls = false;
    Color3 m_color;
};

}
