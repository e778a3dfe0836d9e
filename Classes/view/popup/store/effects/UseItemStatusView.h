#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/store/use/ShopEntryCell.h"

namespace game {

/// Row for an item that starts a timed effect. Without an item, which does not occur in the game, the row shows when a queue's job can be
/// finished free of charge.
class UseItemStatusCell : public ShopEntryCell {
public:
    static UseItemStatusCell* create(int shopEntryId, const std::string& text, int queueKey);
    bool init(int shopEntryId, const std::string& text, int queueKey);
    void setData(int shopEntryId, const std::string& text, int queueKey);

private:
    using ShopEntryCell::init;
    void showCount() override;
    void showFreeEntry(float seconds = 0);
    void onClickUseBtn(Object* sender, ControlEvent event) override;
    void onClickBuyBtn(Object* sender, ControlEvent event) override;
    void onYes() override;
    void onUseTool() override;

    int m_queueKey = 0;
    /// Whether the player was asked before the purchase about replacing a running effect.
    bool m_isConfirmed = false;
};

/// Page for one kind of timed effect: its description, its remaining time, and the items that start it.
class UseItemStatusView : public LayoutPopup {
public:
    /// `title` and `description` are translated texts, not text ids.
    static UseItemStatusView* create(int kindKey, const std::string& title, const std::string& description);
    bool init(int kindKey, const std::string& title, const std::string& description);
    void onEnter() override;
    void askServer() override { followTime(); }
    void refeashData();

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void followTime();
    void updateTime(float seconds);
    void resetTime(Object* kindKey);
    void makeRoomForTime(bool isShown);

    int m_kindKey = 0, m_endTime = 0;
    float m_listHeight = 0;  // height of the list while the remaining time is shown
    std::string m_title;
    CCSafeObject<ScrollView> m_list;
    CCSafeObject<Node> m_infoList, m_bar, m_timeNode, m_viewBg2;
    CCSafeObject<CCLabelZD> m_timeLabel, m_descriptionText;
};

}
