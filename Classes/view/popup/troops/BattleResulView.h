#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Shows the result of a replayed battle, with buttons to replay it or to leave.
class BattleResulView : public PopupBaseView, public LayoutOwner {
public:
    static BattleResulView* create();
    bool init() override;
    void onReplayClick(Object* = nullptr, ControlEvent = {});
    void onBackClick(Object* = nullptr, ControlEvent = {});
    std::string getOutcome() const;

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_viewBg;
    CCSafeObject<Button> m_replayBtn, m_backBtn;
    CCSafeObject<CCLabelZD> m_resultTxt, m_attTxt, m_defTxt;
};

}
