/*
 * Offers contact with a moderator in a chosen language, and a page that explains what moderators
 * do. Opening the contact page requests the list of languages, which is then handed to the
 * language page. A "changeFlagIcon" notification redraws the flag after another choice. Writing to
 * a moderator takes two steps: the server names a moderator for the current language, then the
 * mail dialog opens with the name, id and language from the reply. IntroPopUpView is built from
 * fixed paragraphs and asks the server for nothing.
 */
#include "Classes/view/popup/chat/moderators/MODContactView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/HelpshiftLumo.h"
#include "Classes/command/chat/SupportCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/view/popup/chat/moderators/MODLanguageView.h"

namespace game {

namespace {
// The hint shown below this level has the ten in its text id, so change both together.
constexpr int leastCastleLevel = 10;

const ViewEntry<MODContactView> s_entry("MODContactView", &MODContactView::create);
const ViewEntry<IntroPopUpView> s_intro("IntroPopUpView", &IntroPopUpView::create);
}

MODContactView* MODContactView::create() { return initialised(new MODContactView); }

bool MODContactView::init() {
    if (!initPage("MODContactView", texts::contactModerator)) return false;
    fitButtonTitle(m_contactBtn, lang(texts::writeToModerator));
    fitButtonTitle(m_howToBtn, lang(texts::becomeModerator));
    fitButtonTitle(m_mailBtn, lang(texts::helpDesk));
    m_introText->setString(lang(texts::whatModeratorsAreFor));
    askServer();
    return true;
}

void MODContactView::askServer() {
    // Until this answer arrives m_languages is null, and the language button does nothing.
    askFor(new MODLanGetCommand, Outcome(this), [this](Dictionary* answer) { m_languages = answer->arrayForKey("langlist"); });
}

void MODContactView::bindLayout(LayoutBinder& layout) {
    using Self = MODContactView;
    // The base class binds its own part of the layout, so this call must stay in the override.
    ModeratorPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_contactBtn, m_howToBtn, m_mailBtn, m_introText, m_lanNode);
    layout.selector("onClickSendMail", this, &Self::onClickSendMail).selector("onClickIntro", this, &Self::onClickIntro);
    layout.selector("onClickLanBtn", this, &Self::onClickLanBtn).selector("onClickMailBtn", this, &Self::onClickMailBtn);
}

void MODContactView::onEnter() {
    ModeratorPage::onEnter();
    news()->addObserver(this, &MODContactView::changeFlagIcon, "changeFlagIcon");
    // The notification reports later changes, so the first flag has to be drawn here.
    changeFlagIcon();
}

void MODContactView::changeFlagIcon(Object*) { showLanguageFlag(m_lanNode, chosenModeratorLanguage(), 0.88f); }

void MODContactView::onClickSendMail(Object*, ControlEvent) {
    // The language is read at the click, so a later change does not affect this request. The
    // button is disabled meanwhile, which prevents a second request.
    askFor(new MODCommand(chosenModeratorLanguage()), Outcome(this).disabling(m_contactBtn), [this](Dictionary* moderator) {
        // The reply may come after the player has opened another page on top or closed this one.
        // The mail dialog would then interrupt something else, so the reply is dropped.
        if (!popups()->isOnTop(this)) return;
        mailbox()->openMailDialogViewFirst(moderator->stringForKey("name"), moderator->stringForKey("uid"), moderator->stringForKey("lang"),
                                           MailInfo::Letter);
    });
}

void MODContactView::onClickIntro(Object*, ControlEvent) {
    if (buildings()->getMainCityLv() < leastCastleLevel) return flyHintById(texts::needsCastleLevelTen);
    popups()->openPage(IntroPopUpView::create());
}

void MODContactView::onClickLanBtn(Object*, ControlEvent) {
    // An empty list is treated like a missing one: no page is opened.
    if (m_languages && m_languages->count()) popups()->openPage(MODLanguageView2::create(m_languages));
}

void MODContactView::onClickMailBtn(Object*, ControlEvent) { HelpshiftLumo::showConversation(); }

IntroPopUpView* IntroPopUpView::create() { return initialised(new IntroPopUpView); }

bool IntroPopUpView::init() {
    constexpr float width = 600, fontSize = 28, gap = 10;
    constexpr Color3 heading{228, 138, 34}, warning{0, 109, 172}, plain{143, 119, 85};
    // The paragraphs appear in this order. The color marks the role of a text: headings, the
    // warning about passwords, and plain text.
    constexpr std::pair<const char*, Color3> paragraphs[] = {
        {texts::moderatorsKeepChatFriendly, plain},      {texts::whatModeratorsDo, heading},    {texts::moderatorsAnswerQuestions, plain},
        {texts::moderatorsNeverAskForPassword, warning}, {texts::moderatorsFollowRules, plain}, {texts::whatModeratorsReceive, heading},
        {texts::moderatorMarkAndSalary, plain},          {texts::howToApply, heading},          {texts::applyToModerator, plain}};
    if (!initPage("IntroPopUpView", texts::becomeModerator)) return false;
    // Must come before the list is created, because the list takes its size from the container.
    stretchToWindow({m_container});
    std::vector<Node*> rows;
    for (const auto& [id, color] : paragraphs) {
        // The height of 0 leaves the label free to grow with its wrapped text, so translations of
        // different length fit.
        rows.push_back(CCLabelZDTTF::create(lang(id), fontSize, Size(width, 0), TextAlign::Left, VerticalAlign::Top));
        rows.back()->setAnchorPoint(0, 0);
        rows.back()->setColor(color);
    }
    RowList* list = RowList::create(m_container->getContentSize());
    list->setRows(rows, gap);
    m_container->addChild(list);
    return true;
}

void IntroPopUpView::bindLayout(LayoutBinder& layout) {
    ModeratorPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_container);
}

}
