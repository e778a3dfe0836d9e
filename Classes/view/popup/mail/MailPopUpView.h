#pragma once

#include "Classes/view/popup/mail/MailListView.h"

namespace game {

/// The inbox: conversations, reports, notices and saved mails, each in a tab.
class MailPopUpView : public MailListView {
public:
    /// `tab` has no effect: the inbox always opens on the reports.
    static MailPopUpView* create(int tab = 0);
    bool init() override;
    void onEnter() override;

    void onTabClickByType(int tab);
    void refreshView(Object* page = nullptr);

    /// The number of unread mails on one of the first three tabs.
    struct Badge {
        CCSafeObject<Node> node;
        CCSafeObject<CCLabelZD> count;
    };
    Badge m_badges[3];
    CCSafeObject<Button> m_tabs[4], m_readAllBtn, m_deleteAllBtn, m_editBtn;

private:
    explicit MailPopUpView(int tab);
    void bindLayout(LayoutBinder& layout) override;
    MailRow* createRow(MailInfo* mail) const override;
    std::string noMailText() const override;
    Array* generateDataArr() override;
    void requestNextPage(const Outcome& outcome) override;
    void showLoading() override;
    void setEditing(bool isOn) override;
    void deleteMailcellByIndex(Object* index) override;
    void showTabs();
    /// Updates `m_hasMore` after a page of mails has arrived. If that page was only partly full, may request the next one to find out
    /// whether there are more mails.
    void takePages();
    void setUnreadEffect();

    void OnTabClick(Object* sender, ControlEvent event);
    void onReadAllClick(Object* sender, ControlEvent event);
    void onDeleteAllClick(Object* sender, ControlEvent event);
    void onEditClick(Object* sender, ControlEvent event);
    void confirmDeleteAllMail();

    CCSafeObject<Node> m_bottomNode;
    int m_currentTab;
};

}
