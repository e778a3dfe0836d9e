#pragma once

#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog with the rewards for inviting players, in four tiers.
class InviteRewardInfoView : public LayoutPopup {
public:
    static InviteRewardInfoView* create();
    bool init() override;

private:
    void bindLayout(LayoutBinder& layout) override;

    std::vector<CCSafeObject<CCLabelZD>> m_tierTitles, m_tierLefts, m_tierRights;
    CCSafeObject<Node> m_touchNode;
    CCSafeObject<CCLabelZD> m_titleLabel;
};

/// Dialog that warns players before they send an inviter's code: their castle's level is so high that the inviter gets no reward. A tap
/// beside the dialog counts as "no".
class InviteWarningView : public LayoutPopup {
public:
    static InviteWarningView* create(Callback* yes, Callback* no);
    bool init(Callback* yes, Callback* no);

private:
    using PopupBaseView::init;
    void closeWith(CCSafeObject<Callback> callback);
    void onOKClick(Object*, ControlEvent);
    void onCancelClick(Object*, ControlEvent);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_touchNode;
    CCSafeObject<CCLabelZD> m_titleLabel, m_infoLabel;
    CCSafeObject<Button> m_cancelBtn, m_okBtn;
    CCSafeObject<Callback> m_yesCallback, m_noCallback;
};

}
