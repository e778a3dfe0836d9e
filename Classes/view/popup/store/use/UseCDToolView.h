#pragma once

#include "Classes/view/popup/store/use/ShopEntryCell.h"
#include "Classes/view/popup/store/use/ShopEntryListView.h"

namespace game {

/// Row for an item that speeds up a march.
class UseToolCell : public ShopEntryCell {
public:
    static UseToolCell* create(int shopId, const std::string& marchUuid, int kind);
    bool init(int shopId, const std::string& marchUuid, int kind);
    void setData(int shopId, const std::string& marchUuid, int kind);

private:
    using ShopEntryCell::init;
    void onClickUseBtn(Object* sender, ControlEvent event) override;
    void onClickBuyBtn(Object* sender, ControlEvent event) override;
    void onYes() override;
    void onUseTool() override;
    void speedUp(bool isJustBought);

    std::string m_marchUuid;
    int m_way = 0;
};

/// Page with the remaining time of a march and the items that speed it up. Closes when the march arrives or turns back.
class UseCDToolView : public ShopEntryListView {
public:
    static constexpr int marchKind = -1;
    static UseCDToolView* create(const std::string& marchUuid, int kind = marchKind);
    bool init(const std::string& marchUuid, int kind);
    void onEnter() override;
    void onExit() override;
    void onEnterFrame(float seconds);
    /// For the tutorial: "out" returns the back button, a number the use button of the shop entry with that id.
    Node* getGuideNode(const std::string& name);
    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void showTime();
    void refreashData(Object* = nullptr);

    std::string m_marchUuid;
    int m_kind = marchKind, m_way = 0, m_totalTime = 0, m_remainingTime = 0, m_guideId = 0;
    CCSafeObject<CCLabelZD> m_nameLabel, m_timeLabel;
    CCSafeObject<NineSlice> m_bar;
};

}
