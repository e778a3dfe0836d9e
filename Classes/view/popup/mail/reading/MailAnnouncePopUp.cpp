/*
 * Shows the notes of an announced version and picks one action for its button. addSections
 * compares the announced version with the installed one and stores the result in m_action, which
 * then decides the button's title, what a tap does and whether the mail may be deleted. Until
 * addSections has run, m_action is None.
 */
#include "Classes/view/popup/mail/reading/MailAnnouncePopUp.h"

#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/controller/GameController.h"

namespace game {

namespace {
/// Returns a version's major, minor and patch number. The result is empty if `version` has fewer than three parts.
std::vector<int> partsOf(const std::string& version) {
    const std::vector<std::string> parts = CCCommonUtils::splitString(version, ".");
    if (parts.size() < 3) return {};
    return {text::toInt(parts[0]), text::toInt(parts[1]), text::toInt(parts[2])};
}

std::string withLineFeeds(std::string text) {
    // Turns "a\r\nb" and "a\rb" alike into "a\n b". The inserted text contains no '\r', so the
    // search can go on from the same place and comes to an end.
    for (std::size_t place = 0; (place = text.find('\r', place)) != std::string::npos;)
        text.replace(place, text.compare(place, 2, "\r\n") == 0 ? 2 : 1, "\n ");
    return text;
}
}

bool MailAnnouncePopUp::init(MailInfo* mail) {
    if (!initPage(mail, "MailAnnounce")) return false;
    m_titleText->setString(lang(texts::newVersion, mail->version));
    m_updateTitle->setString(lang(texts::whatIsNew));
    for (Node* block : std::initializer_list<Node*>{m_moveNode, m_updateContent, m_moveDownListNode}) block->removeFromParent();
    showOrFetch();
    return true;
}

void MailAnnouncePopUp::bindLayout(LayoutBinder& layout) {
    ReportView::bindLayout(layout);
    BIND_MEMBERS(layout, m_titleText, m_updateTitle, m_updateContent, m_moveNode, m_moveDownListNode, m_updateBtn);
    layout.selector("onUpdateBtnClick", this, &MailAnnouncePopUp::onUpdateBtnClick);
}

MailAnnouncePopUp::Action MailAnnouncePopUp::actionFor(const MailInfo& mail, const std::string& installedVersion) {
    const std::vector<int> announced = partsOf(mail.version), installed = partsOf(installedVersion);
    // Vectors compare number by number, so 2.10.0 is newer than 2.9.5, which a comparison of
    // strings would get wrong. An unreadable version on either side never leads to Update.
    if (!installed.empty() && announced > installed) return Update;
    return mail.hasReward() ? Collect : None;
}

void MailAnnouncePopUp::addSections() {
    constexpr float pitch = 98;
    m_action = actionFor(*m_mail, CCDevice::getVersionName());
    appendBlock(m_moveNode, 0);
    m_updateContent->setString(withLineFeeds(m_mail->showContent));
    appendText(m_updateContent);
    if (!m_mail->rewardId.empty()) appendBlock(MailRewardList::create(*m_mail, lang(texts::attachedRewards), pitch));
    if (m_action == None) return;
    CCCommonUtils::setButtonTitle(m_updateBtn, lang(m_action == Update ? texts::updateGame : texts::claimReward));
    m_updateBtn->setVisible(true);
    appendBlock(m_moveDownListNode);
}

// While an update is due, the reward cannot be collected here, so an unclaimed one does not
// prevent deletion.
bool MailAnnouncePopUp::mayDelete() const { return m_action == Collect ? RewardMailView::mayDelete() : ReportView::mayDelete(); }

void MailAnnouncePopUp::onUpdateBtnClick(Object*, ControlEvent) {
    if (m_action == Update) return GameController::getInstance()->updateVersion();
    askForReward(Outcome(this).disabling(m_updateBtn).granted([] { playSound("ui_reward"); }));
}

}
