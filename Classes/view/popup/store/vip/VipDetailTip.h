#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Row with one bonus of a VIP level and its value.
class VipDetailTipCell : public Node, public LayoutOwner {
public:
    static VipDetailTipCell* create(const std::string& key, int value);
    bool init(const std::string& key, int value);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_typeTTF, m_valueTTF;
};

/// Popup with all bonuses of a VIP level.
class VipDetailTip : public LayoutPopup {
public:
    static VipDetailTip* create(int level);
    bool init(int level);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void refreshTitle();

    CCSafeObject<Node> m_touchNode, m_listNode;
    CCSafeObject<CCLabelZD> m_titleTTF;
};

}
