#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;

/// The rules of the game, on a panel that unrolls from the top. A touch below the panel closes it.
class HowToPlayView : public LayoutPopup, public TableViewDataSource, public TouchDelegate {
public:
    static HowToPlayView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

    long numberOfCellsInTableView(TableView*) override { return m_rows->count(); }
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;
    bool ccTouchBegan(Touch*) override { return true; }
    void ccTouchEnded(Touch* touch) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void HTPAnim(float);

    CCSafeObject<Dictionary> m_rows;
    CCSafeObject<Node> m_list, m_bg, m_bottom;
    CCSafeObject<CCLabelZD> m_titleLabel;
};

/// List row with a heading or a paragraph of the rules. A paragraph may have a picture.
class HowToPlayCell : public TableViewCell, public LayoutOwner {
public:
    static HowToPlayCell* create(long index, Dictionary* rows);
    bool init(long index, Dictionary* rows);
    void setData(long index);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void showParagraph(const Dictionary* row, long index);

    CCSafeObject<Dictionary> m_rows;
    CCSafeObject<Node> m_titleNode, m_contextNode, m_bg;
    CCSafeObject<CCLabelZDTTF> m_titleText, m_contextText;
};

}
