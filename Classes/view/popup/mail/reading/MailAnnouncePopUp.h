#pragma once

#include "Classes/Ext/texts.h"
#include "Classes/view/popup/mail/reading/RewardMailView.h"

namespace game {

/// Page for the release notes of a version, with a button that opens the update or, after its installation, collects the reward.
class MailAnnouncePopUp : public RewardMailView {
public:
    enum Action { None, Update, Collect };

    static MailAnnouncePopUp* create(MailInfo* mail) { return initialised(new MailAnnouncePopUp, mail); }
    bool init(MailInfo* mail);
    static Action actionFor(const MailInfo& mail, const std::string& installedVersion);

private:
    void bindLayout(LayoutBinder& layout) override;
    std::string title() const override { return lang(texts::version); }
    bool mayDelete() const override;
    void addSections() override;
    void onUpdateBtnClick(Object* sender, ControlEvent event);

    Action m_action = None;
    CCSafeObject<CCLabelZD> m_titleText, m_updateTitle;
    CCSafeObject<Label> m_updateContent;
    CCSafeObject<Node> m_moveNode, m_moveDownListNode;
    CCSafeObject<Button> m_updateBtn;
};

}
