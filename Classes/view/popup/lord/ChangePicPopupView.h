#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Cell that shows one portrait in `ChangePicPopupView`.
class GeneralPicCell : public TableViewCell, public LayoutOwner {
public:
    static GeneralPicCell* create(const std::string& picName);
    bool init(const std::string& picName);
    void setData(const std::string& picName);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override { BIND_MEMBERS(layout, m_picNode); }
    CCSafeObject<Node> m_picNode;
};

/// Dialog for choosing one of three portraits for the lord or, with a local server, a photo. A portrait that the player owns is free;
/// others cost an item or gold.
class ChangePicPopupView : public LayoutPopup, public TouchDelegate, public TableViewDataSource {
public:
    static ChangePicPopupView* create();
    bool init() override;
    std::function<void()> getReopening() const override;
    void onEnter() override;
    void onExit() override;
    void askServer() override { setButtonState(); }

    long numberOfCellsInTableView(TableView* table) override;
    Size cellSizeForTable(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch*) override { showPage(m_pageIndex, true); }

private:
    void bindLayout(LayoutBinder& layout) override;
    void showPage(int page, bool animated);
    void setButtonState(Object* object = nullptr);
    void showPrice();
    void showDots();
    int shownPortrait() const;
    void onResetPicClick(Object* sender, ControlEvent event);
    void onOKCostGold();
    void onSetUserPicClick(Object* sender, ControlEvent event);

    int m_pageIndex = 0;
    float m_dragStartX = 0;
    CCSafeObject<TableView> m_tableView;
    CCSafeObject<Node> m_scrollContainer, m_listPic, m_goldIcon, m_iconBaseNode;
    CCSafeObject<Button> m_resetPicBtn, m_setUserPicBtn;
    CCSafeObject<CCLabelZD> m_goldNum;
};

/// Dialog that asks whether the player's photo comes from the camera or the gallery.
class GeneralCustomPicView : public LayoutPopup {
public:
    static GeneralCustomPicView* create();
    bool init() override;
    void onEnter() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onGetCustomPicClick(Object* sender, ControlEvent event);
    void pick();
    void onPicked(Object* object);

    int m_sourceTag = 0;
    CCSafeObject<Node> m_touchNode;
    CCSafeObject<Button> m_pictureBtn, m_cemaraBtn;
    CCSafeObject<CCLabelZD> m_alertTTF;
};

}
