#pragma once

#include <string>
#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Page with the player's VIP level, the remaining time of its bonuses, and a card for every level.
class VipDetailView : public LayoutPopup, public TableViewDataSource {
public:
    static VipDetailView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void askServer() override;
    /// Formats a duration as "01:02:05", or as "1 d 01:01:01" if it is at least one day.
    static std::string getTimeStr(int seconds);

    long numberOfCellsInTableView(TableView*) override { return m_levels; }
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void refresh(Object* = nullptr);
    void onTimer(float seconds);
    void showNextLevel();
    void addParticles();
    void removeParticles();
    void onTipBtnClick(Object* sender, ControlEvent event);

    int m_levels = 0, m_shownLevel = 0;
    std::vector<CCSafeObject<Node>> m_particles;
    CCSafeObject<TableView> m_table;
    CCSafeObject<Button> m_tipBtn;
    CCSafeObject<BitmapLabel> m_vipLvText;
    CCSafeObject<CCLabelZD> m_vipLeftTimeText, m_loginDayText, m_desText, m_desText2, m_desText3;
    CCSafeObject<Node> m_listContainer, m_barTouchNode, m_introNode, m_addnode;
    CCSafeObject<NineSlice> m_vipTimeBg;
    CCSafeObject<Sprite> m_vipCupBg;
};

}
