#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/ConfirmDialogView.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
class RowList;
class ScienceItemInfo;

/// Base class of the dialogs about one research: shows the name, icon, description and value, and handles closing.
class SciencePopupView : public PopupBaseView, public LayoutOwner {
public:
    /// Opens the dialog that fits the state of the research.
    static void open(int typeId, int categoryId);
    void onEnter() override;
    virtual void updateInfo(Object* object = nullptr) = 0;
    std::function<void()> getReopening() const override;
    int getTypeId() const { return m_typeId; }

protected:
    using PopupBaseView::init;
    bool load(const std::string& layoutName, int typeId, int categoryId);
    void bindLayout(LayoutBinder& layout) override;
    const ScienceItemInfo& science() const;
    void showScience(bool isGray);
    void showNextValue(const std::string& captionId);
    void closeView(Object* object = nullptr);

    int m_typeId = 0, m_categoryId = 0;
    CCSafeObject<Button> m_instantBtn;
    CCSafeObject<CCLabelZD> m_upDesc, m_inBtnGoldNum;

private:
    std::string valueText(const std::string& values) const;
    void onClickCloseBtn(Object* sender, ControlEvent event);

    CCSafeObject<Node> m_body, m_picNode, m_levelBarBg;
    CCSafeObject<Sprite> m_picbg;
    CCSafeObject<CCLabelZD> m_nameLabel, m_desLabel, m_barLabel, m_curNumLabel, m_nextNumLabel, m_upDetail;
};

/// Dialog with the requirements of the next level, and buttons to start the research or complete it at once.
class SciencePopupNewView : public SciencePopupView {
public:
    static SciencePopupNewView* create(int typeId, int categoryId);
    bool init(int typeId, int categoryId);
    void onEnter() override;
    void updateInfo(Object* object = nullptr) override;
    /// Returns the button that starts the research, for the tutorial to highlight. Null if the dialog is about another research, or if the
    /// button is disabled.
    Node* getGuideNode(int typeId) const { return typeId == m_typeId && m_upBtn->isEnabled() ? m_upBtn.get() : nullptr; }

private:
    using SciencePopupView::init;
    void bindLayout(LayoutBinder& layout) override;
    int reducedTime() const;
    void reckonPrices(Object* object = nullptr);
    void onUpdateRes();
    void onResearchBtnClick(Object* sender, ControlEvent event);
    void lastResearch(int agreedGold);
    void onInstantClick(Object* sender, ControlEvent event);
    void onOKInstantResearch(int agreedGold);

    int m_instantPrice = 0, m_resourceGold = 0;
    ConfirmDialogView::Missing m_missing;
    CCSafeObject<Node> m_infoList;
    CCSafeObject<RowList> m_list;
    CCSafeObject<Button> m_upBtn;
    CCSafeObject<CCLabelZD> m_timeStartLabel, m_meanwhileLabel;
};

/// Dialog with the countdown of a running research, which can be finished for gold.
class SciencePopupTimeNewView : public SciencePopupView {
public:
    static SciencePopupTimeNewView* create(int typeId, int categoryId);
    bool init(int typeId, int categoryId);
    void onEnter() override;
    void updateInfo(Object* object = nullptr) override;

private:
    using SciencePopupView::init;
    void bindLayout(LayoutBinder& layout) override;
    int price() const;
    void showTime();
    void onEnterFrame(float seconds);
    void onFinished(Object* typeId);
    void onInstantClick(Object* sender, ControlEvent event);
    void onOKCostCD();

    CCSafeObject<Node> m_timeBar;
    CCSafeObject<CCLabelZD> m_timeLabel;
};

/// Dialog for a research at its highest level.
class SciencePopupMaxNewView : public SciencePopupView {
public:
    static SciencePopupMaxNewView* create(int typeId, int categoryId);
    bool init(int typeId, int categoryId);
    void updateInfo(Object* object = nullptr) override;

private:
    using SciencePopupView::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_maxMsgLabel;
};

}
