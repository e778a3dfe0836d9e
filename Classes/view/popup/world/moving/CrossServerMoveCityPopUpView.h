#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/world/moving/MoveCityPopUpView.h"

namespace game {

class CCLabelZD;

/// Moves a new player's city to the kingdom that the map shows.
class CrossServerMoveCityPopUpView : public MoveCityPopUpView {
public:
    static CrossServerMoveCityPopUpView* create(int index) { return initialised(new CrossServerMoveCityPopUpView, index); }
    void onEnter() override;

private:
    void onMoveCityClick(Object* sender, ControlEvent event) override;
    void doWhenHasItem(Dictionary* order) override;
    void doWhenUseMoney(Dictionary* order) override;
};

/// Warning about the consequences of moving to another kingdom.
class CrossServerAlertPopUpView : public LayoutPopup {
public:
    static CrossServerAlertPopUpView* create() { return initialised(new CrossServerAlertPopUpView); }
    bool init() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onClickOKBtn(Object* sender, ControlEvent event);
    void onClickCancelBtn(Object*, ControlEvent) { closeSelf(); }

    CCSafeObject<CCLabelZD> m_title, m_hintText, m_cancelBtnLabel, m_confirmBtnLabel;
};

}
