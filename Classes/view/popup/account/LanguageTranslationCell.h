#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

/// Row that switches the translation from one language on and off. Unused in the game.
class LanguageTranslationCell : public Node, public LayoutOwner {
public:
    static LanguageTranslationCell* create(const Dictionary* row);
    bool init(const Dictionary* row);

private:
    using Node::init;
    bool isOn() const;
    void toggle();
    void refreshView();
    void bindLayout(LayoutBinder& layout) override;

    std::string m_key;
    CCSafeObject<Label> m_nameText;
    CCSafeObject<Node> m_touchNode, m_touchBtnOpenBg, m_touchBtnCloseBg, m_touchBtn;
};

}
