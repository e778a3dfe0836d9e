#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class ArmyInfo;
class CCLabelZD;
class FunBuildInfo;

enum class ProductTrapShoWType { Refresh = 0, Closed = 1, Open = 2, BeingBuilt = 3, Waiting = 4 };

/// Row for one type in the wall's list of traps. While the panel for building this type is open below the row, the background of the row
/// also covers the panel's area.
class TrapCell : public TableViewCell, public LayoutOwner {
public:
    static TrapCell* create(FunBuildInfo* wall, ArmyInfo* kind, ScrollView* list, ProductTrapShoWType type);
    bool init(FunBuildInfo* wall, ArmyInfo* kind, ScrollView* list, ProductTrapShoWType type);
    void setData(FunBuildInfo* wall, ArmyInfo* kind, ScrollView* list);
    /// Updates the row and sets its display mode to `type`. The value `Refresh` keeps the present mode.
    void refreshView(ProductTrapShoWType type);
    void setBgHeight(float extra);
    float getCellHeight() const { return m_mainNode->getContentSize().height; }

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void greyOut();
    /// Loads the layout again when the type has been unlocked, to restore the colours of the greyed-out row.
    void showUnlocked();
    void onInfoBtnClick(Object* sender, ControlEvent event);
    void onTrapBuildBtnClick(Object* sender, ControlEvent event);

    ArmyInfo* m_kind = nullptr;
    ProductTrapShoWType m_type = ProductTrapShoWType::Closed;
    float m_cellHeight = 0;
    bool m_isGrey = false;
    CCSafeObject<Node> m_mainNode, m_picNode;
    CCSafeObject<Sprite> m_picture;
    CCSafeObject<NineSlice> m_cellBg, m_titleBg, m_contentBg;
    CCSafeObject<Button> m_trapBuildBtn;
    CCSafeObject<CCLabelZD> m_nameText, m_contentText, m_trapCount, m_trapCountTitle, m_trapLimitText;
};

}
