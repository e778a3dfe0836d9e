#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class AllianceInfo;
class CCLabelZD;

/// A found alliance, with the buttons to join it, apply, or withdraw.
class SearchAllianceInfoView : public PopupBaseView, public LayoutOwner {
public:
    static SearchAllianceInfoView* create(AllianceInfo* alliance);
    bool init(AllianceInfo* alliance);
    void onEnter() override;
    void askServer() override;

    /// A glowing frame.
    static void addBtnPar(Button* button);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void showIntroduction();
    void showFigures();
    bool isOfOwnKingdom() const;
    void chooseButton();

    void applyAlliacne(Object* sender, ControlEvent event);
    void revokeAlliacne(Object* sender, ControlEvent event);
    void onMailClick(Object* sender, ControlEvent event);
    void onMemberClick(Object* sender, ControlEvent event);
    void onCommentClick(Object* sender, ControlEvent event);

    void onAnswered();
    void onRevoked();
    void onApplicationChanged();

    CCSafeObject<AllianceInfo> m_alliance;

    // From the layout
    CCSafeObject<Node> m_allianceIcon, m_viewBg, m_funList, m_bottomNode, m_fireNode1, m_fireNode2;
    CCSafeObject<Sprite> m_smallFlagSpr;
    CCSafeObject<CCLabelZD> m_nameTxt, m_leaderTxt, m_powerTxt, m_membersTxt, m_language;
    CCSafeObject<Label> m_announceTxt;
    CCSafeObject<Button> m_joinAlliance, m_applyBtn, m_rovkeBtn, m_btnMail, m_btnMember, m_btnComment;
};

}
