#pragma once

#include "Classes/model/mail/MailInfo.h"
#include "Classes/net/Outcome.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

/// Base class of the cells that show an alliance below a mail's text. A tap on the flag opens the alliance's page or, if the client does
/// not know the alliance yet, the list of alliances. On an invitation, the flag reacts only while the player has no alliance.
class MailAllianceCard : public ReportCell {
protected:
    bool initCard(MailInfo* mail, const std::string& layoutName);
    void bindLayout(LayoutBinder& layout) override;
    void showAlliance();
    virtual bool opensAlliance() const { return true; }

    Ref<MailInfo> m_mail;
    CCSafeObject<Node> m_inviteNode;

private:
    void openAlliance() const;

    CCSafeObject<Label> m_alliancenameText, m_allianceLeaderText, m_allianceDesText;
    CCSafeObject<CCLabelZD> m_powerText, m_allianceNumText, m_langText;
    CCSafeObject<Node> m_flagNode;
};

/// Cell for an invitation to an alliance, or for an application to the player's own, with the buttons to accept and refuse.
class MailAllianceInviteCell : public MailAllianceCard {
public:
    static MailAllianceInviteCell* create(MailInfo* mail) { return initialised(new MailAllianceInviteCell, mail); }
    bool init(MailInfo* mail);

    void onJoinAllianceBtnClick(Object* sender, ControlEvent event);
    void onRefuseAllianceBtnClick(Object* sender, ControlEvent event);
    void joinSuccess();

private:
    void bindLayout(LayoutBinder& layout) override;
    bool opensAlliance() const override;
    Outcome answering();
    bool isInvitation() const { return m_mail->type == MailInfo::AllianceInvitation; }
    void setData();
    void showApplicant();

    CCSafeObject<Button> m_joinAllianceBtn, m_refuseAllianceBtn;
    CCSafeObject<Node> m_applyNode, m_headIcon, m_bg;
    CCSafeObject<CCLabelZD> m_powerTxt, m_powerValue;
    CCSafeObject<Label> m_playerNameTxt;
};

/// Cell for the alliance that has expelled the player.
class MailAllianceKickCell : public MailAllianceCard {
public:
    static MailAllianceKickCell* create(MailInfo* mail) { return initialised(new MailAllianceKickCell, mail); }
    bool init(MailInfo* mail);
};

/// Cell for an ally's invitation to move the player's city to a certain place.
class MailInviteTeleCell : public ReportCell {
public:
    static MailInviteTeleCell* create(MailInfo* mail) { return initialised(new MailInviteTeleCell, mail); }
    bool init(MailInfo* mail);
    void onEnter() override;
    void onExit() override;

    void onAcceptBtnClick(Object* sender, ControlEvent event);
    void onRefuseBtnClick(Object* sender, ControlEvent event);
    void afterGetNearestPoint(Object* answer);

private:
    void bindLayout(LayoutBinder& layout) override;
    void setData();

    Ref<MailInfo> m_mail;
    CCSafeObject<Button> m_refuseBtn, m_acceptBtn;
    CCSafeObject<Label> m_desText;
};

}
