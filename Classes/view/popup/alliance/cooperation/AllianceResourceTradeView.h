#pragma once

#include <functional>

#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CCSliderBar;
class PlayerInfo;

/// The member who receives the resources.
struct TradePartner {
    std::string uid, name;
    int tile = 0, cityLevel = 0;
};

/// Row to choose the amount of one resource.
class AllianceResourceCell : public Node, public LayoutOwner, public EditBoxDelegate {
public:
    static AllianceResourceCell* create(const TradePartner& partner, int type);
    bool init(const TradePartner& partner, int type);
    int getType() const { return m_type; }
    int getAmount() const { return m_amount; }
    int getLoad() const { return m_amount * weight(); }
    void resetData() { setAmount(0); }
    void showStock();
    void editBoxTextChanged(EditBox* box, const std::string& text) override;
    void editBoxReturn(EditBox* box) override;
    void editBoxEditingDidEnd(EditBox* box) override;

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void addControls();
    void showLock(const TradePartner& partner);
    void onSubClick(Object* sender, ControlEvent event);
    void onAddClick(Object* sender, ControlEvent event);
    void sliderCallBack(Object* sender, ControlEvent event);
    /// Sets the amount, limited by the player's stock and by the capacity that the other rows leave.
    void setAmount(std::int64_t wanted);
    int weight() const;
    int most() const;

    int m_type = 0, m_amount = 0;
    bool m_isSettingSlider = false;
    CCSafeObject<CCSliderBar> m_slider;
    CCSafeObject<EditBox> m_editBox;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_nameTxt, m_coverTxt, m_currentTxt;
    CCSafeObject<Node> m_resNode, m_sliderNode, m_sliderContainer, m_useEditNode, m_lockPic, m_bgLight;
    CCSafeObject<Sprite> m_iconBg;
};

/// Page to send resources to a member's city.
class AllianceResourceTradeView : public LayoutPopup, public TouchDelegate {
public:
    static AllianceResourceTradeView* create(const PlayerInfo* member);
    static AllianceResourceTradeView* create(const TradePartner& partner);
    /// Opens the page.
    static void createResurceTradeByUid(const std::string& uid, int tile, int cityLevel, const std::string& name);
    bool init(const TradePartner& partner);
    void onEnter() override;
    void onExit() override;
    void askServer() override;
    bool ccTouchBegan(Touch*) override { return true; }
    void ccTouchEnded(Touch*) override { updateTradeData(true); }

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void readTerms(Object* = nullptr);
    void addRows();
    void showStocks(Object* object);
    void updateTradeValue(Object* type);
    void updateTradeData(bool afterTouch);
    void updateChangeStatus(float);
    void onBtnTradeClick(Object* sender, ControlEvent event);
    void onDetailClick(Object* sender, ControlEvent event);
    void tradeSuccess();
    void tradeFailed();
    void resetAmounts();
    /// Returns the seconds that the carts need for one way.
    double travelTime() const;
    /// Returns whether the carts of an unanswered order are on their way or may already be back.
    bool mayHaveSetOut() const;
    int arriving(const AllianceResourceCell& row) const;

    TradePartner m_partner;
    int m_taxPercent = 0;
    bool m_isSending = false;
    /// Returns whether the carts of the unanswered order are on their way; empty if there is none.
    std::function<bool()> m_areUnderWay;
    /// The world time at which the ordered carts can be home again.
    double m_earliestReturn = 0;
    std::vector<CCSafeObject<AllianceResourceCell>> m_rows;
    CCSafeObject<RowList> m_list;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_rateTitle, m_rateTxt, m_loadTitle, m_loadCurrentTxt, m_loadTxt, m_infoTxt, m_timeTxt;
    CCSafeObject<CCLabelZD> m_tradeWood, m_tradeFood, m_tradeIron, m_tradePlayerTxt, m_tradeTitle;
    CCSafeObject<Node> m_container, m_scrollNode, m_buttomNode, m_ironTradeNode, m_coverNode1;
    CCSafeObject<Button> m_btnTrade;
};

}
