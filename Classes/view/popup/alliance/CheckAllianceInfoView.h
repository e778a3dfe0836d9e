#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class AllianceInfo;
class CCLabelZD;

/// An alliance as everybody may see it, with the buttons to join it, apply, or withdraw.
class CheckAllianceInfoView : public PopupBaseView, public LayoutOwner {
public:
    static CheckAllianceInfoView* create(AllianceInfo* alliance);
    bool init(AllianceInfo* alliance);
    void onEnter() override;
    void onExit() override;
    void askServer() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void setTexts();
    void addIntroduction();
    void showIntroduction();
    void showFlag();
    void initFun(Object* = nullptr);
    bool isOfOwnKingdom() const;
    void chooseButton();

    void joinAlliacne(Object* sender, ControlEvent event);
    void applyAlliacne(Object* sender, ControlEvent event);
    void revokeAlliacne(Object* sender, ControlEvent event);
    void onMailClick(Object* sender, ControlEvent event);
    void onMemberClick(Object* sender, ControlEvent event);
    void onCommentClick(Object* sender, ControlEvent event);

    void onAnswered();
    void onApplicationChanged();

    CCSafeObject<AllianceInfo> m_alliance;
    CCSafeObject<ScrollView> m_introduction;
    std::string m_shownFlag;

    // From the layout
    CCSafeObject<Node> m_allianceIcon, m_funList, m_bottomNode, m_sideBar9Spr;
    CCSafeObject<Sprite> m_smallFlagSpr;
    CCSafeObject<CCLabelZD> m_nameTxt, m_leaderTxt, m_presidentTitleLabel, m_powerTxt, m_membersTxt, m_language, m_bottomTitle,
        m_bottomLabel;
    CCSafeObject<Button> m_joinAlliance, m_applyBtn, m_rovkeBtn, m_btnMail, m_btnMember, m_btnComment;
};

}
