/*
 * Lets the player type a name and an introduction, sends them with the current price, and
 * celebrates once the alliance exists. Unfinished texts survive closing as drafts: init loads
 * them, keepDraft stores them, and keepDraft empties them as soon as the player is in an alliance.
 * Success can be noticed through the answer to the request or, if that was lost, through
 * askServer, and both lead to onCreated. Since the answer can come after the dialog is closed,
 * onCreated checks whether it is still running, and the final celebration does not use the dialog
 * at all.
 */
#include "Classes/view/popup/alliance/CreateAllianceView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/GUI/ModelWatch.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/chat/ChatInfo.h"
#include "Classes/model/drafts.h"
#include "Classes/model/rules/limits.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/AllianceNameCheck.h"
#include "Classes/view/popup/alliance/allianceScreens.h"

namespace game {

namespace {
constexpr Color3 typedColor{246, 220, 195};
constexpr const char *boxFrame = "tongyong_toumingdi_07.png", *nameDraft = "alliance.name", *introductionDraft = "alliance.introduction";

/// Returns the device's language as a language mark (see `CCCommonUtils::getLanguageMark`). If the game does not support the language,
/// returns the mark of English.
int defaultLanguage() {
    constexpr int firstRow = 9500;
    const std::string device = CCDevice::getLanguage();
    std::string found = "en";
    const CCRapidXMLParser* tables = LocalController::shared()->DBXMLManager();
    // The rows are expected to have consecutive ids from 9500: with 3 rows, the loop reads 9500 to
    // 9502.
    const int end = firstRow + static_cast<int>(tables->getGroupByKey("language")->count());
    for (int id = firstRow; id < end; ++id) {
        const std::string code = tables->getObjectByKey(id)->stringForKey("lang_ma");
        // An empty code has to be skipped, because find would report it as contained in any text.
        // The loop does not stop at a match, so the last matching row wins: if "zh" came first and
        // "zh_TW" later, a device reporting "zh_TW" would get the latter.
        if (!code.empty() && device.find(code) != std::string::npos) found = code;
    }
    return CCCommonUtils::getLanguageMark(found);
}

// Runs when the player confirms the success message. By then the dialog is closed, so this is a
// free function that takes the name from ownAlliance and not from the name box.
void celebrate(Object*) {
    alliances()->addAnnounceEvent();
    allianceScreens::openHome();
    AllianceManager::sendNotice(lang(texts::iCreatedJoinUs, ownAlliance().name), ChatInfo::Announcement, ChatInfo::Country);
}

// Registers the dialog by name during static initialisation. The 11 has no effect, since create
// ignores its argument.
const ViewEntry<CreateAllianceView> s_entry(
    "CreateAllianceView", [] { return CreateAllianceView::create(11); }, true);
}

CreateAllianceView* CreateAllianceView::create(float) { return initialised(new CreateAllianceView); }

std::string CreateAllianceView::priceLine() {
    return CC_CMDITOA(AllianceManager::getFoundingPrice()) + " / " +
           lang(texts::freeFromCastleLevel, std::to_string(AllianceManager::getFreeFoundingLevel()));
}

// The order matters: the boxes must exist before the drafts are put in, and the name check needs
// the box, its label and the button.
bool CreateAllianceView::init() {
    if (!initWithLayout("AllianceCreateAllianceViewEx")) return false;
    addNameBox();
    addIntroductionBox();
    setTexts();
    m_introduction->setText(drafts::get(introductionDraft));
    // Created before the name box gets its draft, because editBoxTextChanged uses m_nameCheck
    // without testing for null.
    m_nameCheck = AllianceNameCheck::create(AllianceNameCheck::Name, m_nameBox, m_step1ContentLabel, m_nameOkNode, m_btnCreate);
    m_nameBox->setText(drafts::get(nameDraft));
    // A draft is put in by code and not typed, so it is checked here explicitly.
    m_nameCheck->check();
    // The price is displayed only through this callback; no other method of the class calls
    // showPrice.
    ModelWatch::addTo(this, [this] { showPrice(); });
    return true;
}

void CreateAllianceView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &CreateAllianceView::keepDraft, "draft.keep");
    news()->addObserver(this, &CreateAllianceView::closeForMembers, "NeedSendGetAllianceInfo");
}

void CreateAllianceView::onExit() {
    // Drafts are taken before the base class leaves, while the boxes still hold their texts.
    keepDraft();
    PopupBaseView::onExit();
}

// Members get empty drafts, so that the texts of an alliance already founded do not return in a
// later dialog. Also called for the "draft.keep" notification, while the dialog stays open.
void CreateAllianceView::keepDraft(Object*) {
    const bool isFounded = data()->playerInfo.isInAlliance();
    drafts::keep(nameDraft, isFounded ? "" : m_nameBox->getText());
    drafts::keep(introductionDraft, isFounded ? "" : m_introduction->getText());
}

void CreateAllianceView::closeForMembers(Object*) {
    // The notification may also follow the player's own founding, before the answer arrives. If
    // the typed name is "Lions" and the own alliance is "Lions", the dialog stays open and leaves
    // the closing to onCreated; if the own alliance is "Wolves", it closes.
    const bool hasFounded = m_nameBox->getText() == ownAlliance().name;
    if (data()->playerInfo.isInAlliance() && !hasFounded) closeSelf();
}

void CreateAllianceView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameNode, m_nameOkNode, m_second, m_iconGold, m_titleLabel, m_step1TitleLabel, m_step1ContentLabel,
                 m_unionTitleTxt, m_allianceBtnTitle, m_createBtnCost, m_btnCreate, m_btnCancel);
    // The quoted names have to match those in the layout file, unusual spelling included, or the
    // buttons lose their handlers.
    layout.selector("ontClickCreate", this, &CreateAllianceView::ontClickCreate);
    layout.selector("onCancelClick", this, &CreateAllianceView::onCancelClick);
    layout.selector("onClickCloseBtn", this, &CreateAllianceView::onClickCloseBtn);
}

void CreateAllianceView::addNameBox() {
    m_nameBox = EditBox::create({386, 40}, CCLoadSprite::createScale9Sprite(boxFrame));
    m_nameBox->setMaxLength(rules::longestAllianceName);
    m_nameBox->setFontSize(20);
    m_nameBox->setFontColor(typedColor);
    m_nameBox->setReturnType(EditBox::ReturnType::Done);
    m_nameBox->setInputFlag(EditBox::InputFlag::InitialCapsSentence);
    m_nameBox->setPlaceHolder(lang(texts::enterAllianceName));
    m_nameBox->setPlaceholderFontSize(20);
    m_nameBox->setPlaceholderFontColor(typedColor);
    // Without the delegate, editBoxTextChanged would not be called and the name would not be
    // checked during typing.
    m_nameBox->setDelegate(this);
    m_nameNode->addChild(m_nameBox);
}

void CreateAllianceView::addIntroductionBox() {
    const Size size = m_second->getContentSize();
    m_introduction = InputFieldMultiLine::create(size, boxFrame, 23);
    m_introduction->setAddH(0);
    m_introduction->setMaxChars(199);
    m_introduction->setLineNumber(5);
    m_introduction->setFontColor(typedColor);
    m_introduction->setSwallowsTouches(true);
    m_introduction->setMoveFlag(true);
    m_introduction->setTouchPriority(0);
    m_introduction->setcalCharLen(true);
    m_introduction->setOnlySingleLine(true);
    m_introduction->setPlaceHolder(lang(texts::tellWhoYouAre));
    m_second->addChild(m_introduction);
}

void CreateAllianceView::setTexts() {
    m_titleLabel->setString(lang(texts::createAlliance));
    m_step1TitleLabel->setString(lang(texts::createAlliance));
    m_unionTitleTxt->setString(lang(texts::introduction));
    fitButtonTitle(m_btnCancel, lang(texts::cancel));
    fitButtonTitle(m_btnCreate, lang(texts::createAlliance));
}

// Shows either the gold icon with the price line or the word for free. The unused label is
// emptied, since the price may change while the dialog is open.
void CreateAllianceView::showPrice() {
    const bool isFree = AllianceManager::getFoundingPrice() == 0;
    m_iconGold->setVisible(!isFree);
    m_createBtnCost->setString(isFree ? "" : priceLine());
    m_allianceBtnTitle->setString(isFree ? lang(texts::free) : "");
}

void CreateAllianceView::editBoxTextChanged(EditBox*, const std::string&) { m_nameCheck->check(); }

// An empty name sends nothing. Otherwise, the button is disabled and a spinner shown for the time
// of the request, so that a second tap does not send it again.
void CreateAllianceView::ontClickCreate(Object*, ControlEvent) {
    if (m_nameBox->getText().empty()) return;
    request::createAlliance(m_nameBox->getText(), m_introduction->getText(), defaultLanguage(), AllianceManager::getFoundingPrice(),
                            Outcome(this).disabling(m_btnCreate).spinnerOver(this).granted(&CreateAllianceView::onCreated));
}

/// After a new log-in, the player may be in the new alliance although the answer to the founding request was lost. If so, continues as if
/// the answer had arrived.
void CreateAllianceView::askServer() {
    if (!data()->playerInfo.isInAlliance()) return m_nameCheck->check();
    // onCreated tells success from failure by the type of its argument, so an empty Dictionary
    // stands in for the lost answer. If the player is in an alliance of another name, the null
    // pointer makes it close all popups instead.
    onCreated(m_nameBox->getText() == ownAlliance().name ? Dictionary::create() : nullptr);
}

void CreateAllianceView::onCreated(Object* alliance) {
    // If the dialog was closed before the answer came, it has kept its texts as drafts.
    keepDraft();
    if (!dynamic_cast<Dictionary*>(alliance)) return popups()->removeAllPopupView();
    // The dialog may already be closed when the answer arrives; the success message is shown in
    // both cases.
    if (isRunning()) closeSelf();
    YesNoDialog::showVariableTitle(lang(texts::allianceCreated, ownAlliance().name), Callback::create(&celebrate), lang(texts::ok), true);
}

void CreateAllianceView::onCancelClick(Object*, ControlEvent) { closeSelf(); }

void CreateAllianceView::onClickCloseBtn(Object*, ControlEvent) { closeSelf(); }

}
