#pragma once

#include "Classes/model/mail/MailInfo.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

/// The title block of a report: picture, title, time and place, with the buttons to save, delete and share. Showing the block marks the
/// mail as read, unless it was shared in the chat.
class MailTitleCell : public ReportCell {
public:
    static MailTitleCell* create(MailInfo* mail) { return initialised(new MailTitleCell, mail); }
    bool init(MailInfo* mail);
    void onEnter() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void initContent();
    void showNotice();
    void showMonster();
    void showOccupation();
    void showBattle();
    void showScouting();
    /// Shows picture and title. If `picture` is empty, the current picture stays.
    void show(const std::string& picture, const std::string& title);
    void showTile(int tileIndex);
    void refresh(Object* = nullptr);
    void updateMailToRead();
    void getRewarwdSuccess(Object* mailUid);

    void onDeleteClick(Object* sender, ControlEvent event);
    void onAddSaveClick(Object* sender, ControlEvent event);
    void onShareClick(Object* sender, ControlEvent event);
    std::string shareText() const;

    Ref<MailInfo> m_mail;
    CCSafeObject<Label> m_titleText;
    CCSafeObject<CCLabelZD> m_timeText, m_contentText, m_nameText, m_monsterHpText;
    CCSafeObject<Node> m_headNode, m_pointNode, m_underlineSpr;
    CCSafeObject<Button> m_deleteBtn, m_unSaveBtn, m_addSaveBtn, m_shareBtn;
};

}
