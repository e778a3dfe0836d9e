/*
 * Declares a page that is tied to one kind of mail and supplies the base list with its rows, its
 * data and its requests for more.
 */
#pragma once

#include "Classes/view/popup/mail/MailListView.h"

namespace game {

/// Page that lists the mailbox's mails of one kind. Unused in the game.
class MailSystemListPopUp : public MailListView {
public:
    // The order matters: `tellsOfNoMail` compares with `Announcements`, so a new kind placed
    // before it joins that group.
    enum ListKind { PlayerMails, SystemMails, Announcements, StudioMails, Reports, ModeratorMails };

    static MailSystemListPopUp* create(int listKind);
    bool init() override;
    void onEnter() override;

private:
    explicit MailSystemListPopUp(int listKind);
    MailRow* createRow(MailInfo* mail) const override;
    Array* generateDataArr() override;
    void requestNextPage(const Outcome& outcome) override;
    bool tellsOfNoMail() const override;
    void deleteMailcellByIndex(Object* index) override;
    void onOKDeleteAllMail() override;
    void refreshView(Object* = nullptr) { refreshList(); }
    void loadMore(float) { sendReloadMoreMail(); }
    int countOfKind() const;

    const int m_listKind;
};

}
