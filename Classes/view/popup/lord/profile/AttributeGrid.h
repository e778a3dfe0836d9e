#pragma once

// Attributes as a grid of icons. The game does not use these classes: it lists attributes in rows, see `RoleCell`.

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class PlayerInfo;

/// Dialog that explains one attribute of a lord.
class AttInfoView : public LayoutPopup {
public:
    static AttInfoView* create(int attributeId);
    bool init(int attributeId);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_touchNode, m_picNode;
    CCSafeObject<CCLabelZD> m_nameLabel, m_infoLabel;
};

/// Icon with the value of one attribute. A tap explains the attribute.
class AttributeCell : public Node, public LayoutOwner {
public:
    static AttributeCell* create(int attributeId, PlayerInfo* player);
    bool init(int attributeId, PlayerInfo* player);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_iconNode;
    CCSafeObject<CCLabelZD> m_valueLabel;
};

/// Row with a group of attributes: the group's title, and a grid of icons.
class AttSiteCell : public TableViewCell, public LayoutOwner {
public:
    static AttSiteCell* create(int area, PlayerInfo* player);
    static Size sizeOf(int area);
    bool init(int area, PlayerInfo* player);
    void setData(int area, PlayerInfo* player);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_mainNode, m_itemBg, m_iconNode, m_touchNode;
    CCSafeObject<CCLabelZD> m_nameLabel;
};

}
