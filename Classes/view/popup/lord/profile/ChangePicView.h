#pragma once

#include <string>

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog with a grid of the built-in portraits. A portrait that the player owns is free; others cost a portrait item or gold.
class ChangePicView : public LayoutPopup, public CCMultiColTableViewDataSource {
public:
    static ChangePicView* create();
    bool init() override;
    void onEnter() override;

    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    unsigned numberOfCellsInTableView(CCMultiColTableView* table) override;
    unsigned numberOfGridsInCell(CCMultiColTableView* table) override;
    Size gridSizeForTable(CCMultiColTableView*) override { return {150, 180}; }

private:
    void onPicClick(Object* name);
    void onChangeClick(Object* sender, ControlEvent event);
    void bindLayout(LayoutBinder& layout) override;

    /// The selected portrait; "" until the player has tapped one.
    std::string m_selected;
    CCSafeObject<Node> m_listContainer, m_viewBg;
    CCSafeObject<Button> m_changeBtn;
    CCSafeObject<CCLabelZD> m_titleText, m_priceText;
};

}
