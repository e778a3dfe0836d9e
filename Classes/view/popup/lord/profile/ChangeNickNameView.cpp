/*
 * Guides a new lord name from the first keystroke to the rename request. A text event refreshes
 * the count of characters left and, unless the name is empty, tests its ends and asks the server
 * whether it is taken. The answer is kept in `m_isTaken`, and `faultOf` combines it with the local
 * rules. `showVerdict` turns the resulting text id into the message, the mark and the state of the
 * OK button. OK then uses a rename item if the player holds one, or asks for consent to pay gold.
 * After a rename, the notification of the changed name closes the dialog.
 */
#include "Classes/view/popup/lord/profile/ChangeNickNameView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/rules/limits.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/request/lord.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace {
const ViewEntry<ChangeNickNameView> s_entry(
    "ChangeNickNameView", [] { return ChangeNickNameView::create("200021"); }, true);

constexpr int fontSize = 30;
// Tags of the two marks under `m_nameOkNode`. `showVerdict` finds the marks by these numbers, so
// they have to agree with the layout.
constexpr int refusedMark = 0, acceptedMark = 1;
constexpr Color3 typingColor{96, 49, 0}, acceptedColor{153, 122, 83}, faultColor{255, 0, 0};

bool holdsItem() { return items()->getToolInfoById(itemIds::rename).getCNT() > 0; }
int price() { return CCCommonUtils::getGoldBuyItem(itemIds::rename); }
// Counts bytes, not letters: "é" in UTF-8 counts as 2. For names that pass `isAllowed` there is no
// difference. The signed result lets the subtraction in `showRoomLeft` go below 0, where it is
// clamped, instead of wrapping round.
int lengthOf(const std::string& name) { return static_cast<int>(name.size()); }

// The ranges are spelled out so that the result doesn't depend on the locale. Each byte of a
// non-ASCII letter falls outside them, so such a letter is refused.
bool isAllowed(char letter) {
    return letter == ' ' || (letter >= '0' && letter <= '9') || (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z');
}

/// Returns the text id of the error if the name has a space at either end or begins with a parenthesis, which would look like an
/// alliance's tag; otherwise "". `name` must not be empty.
std::string faultAtEnds(const std::string& name) {
    // The parenthesis is tested first, so "(abc " is reported for its bracket and not for its
    // space.
    if (name.front() == '(') return texts::lordNameHasBracket;
    return name.front() == ' ' || name.back() == ' ' ? texts::lordNameHasSpaceAtEdge : "";
}
}

ChangeNickNameView* ChangeNickNameView::create(const std::string&) { return initialised(new ChangeNickNameView); }

bool ChangeNickNameView::init() {
    if (!initWithLayout("ChangeNickName")) return false;
    m_nickNameTitle->setString(lang(texts::renameLord));
    m_nameLabel->setString(lang(texts::yourLordsNewName));
    // The button stays disabled until `showVerdict` has accepted a name.
    m_okBtn->setEnabled(false);
    // Has to come before `showRoomLeft`, which reads the text of `m_input`.
    addInput();
    showRoomLeft(typingColor);
    showPrice();
    onTapBeside(m_bg);
    return true;
}

void ChangeNickNameView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_okBtn, m_btnText, m_goldNum, m_goldIcon, m_nickNameTitle, m_nameLabel, m_msgLabel, m_nameNode, m_nameOkNode,
                 m_bg);
    layout.selector("onOkBtnClick", this, &ChangeNickNameView::onOkBtnClick);
    layout.selector("onClickCloseBtn", this, &ChangeNickNameView::onCloseClick);
}

// Typing leads to `chechNameFun`. Closing the input field judges the text again with the last
// known `m_isTaken`, without a new request.
void ChangeNickNameView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &ChangeNickNameView::chechNameFun, "msg_input_text_event");
    news()->addObserver(this, &ChangeNickNameView::checkResult, "InputFieldMultiLine.close");
    news()->addObserver(this, &ChangeNickNameView::changeViewCloseCallBack, "msg_change_pop_layer_close_other");
    news()->addObserver(this, &ChangeNickNameView::changeViewCloseCallBack, "msg_change_player_NAME");
}

// The name is captured by value, so the returned function doesn't depend on this dialog still
// existing. The new dialog starts with `m_isTaken` false and its button disabled, hence the final
// call that checks the restored name again.
std::function<void()> ChangeNickNameView::getReopening() const {
    return [name = m_input->getText()] {
        ChangeNickNameView* dialog = create("");
        if (!dialog) return;
        dialog->m_input->setText(name);
        popups()->addPopupView(dialog);
        dialog->chechNameFun(nullptr);
    };
}

void ChangeNickNameView::addInput() {
    m_input = InputFieldMultiLine::create(m_nameNode->getContentSize(), "duihua_shurukuang.png", fontSize);
    m_input->setAddH(0);
    // The same limit as in `faultOf` and `showRoomLeft`; change them together.
    m_input->setMaxChars(rules::longestLordName);
    m_input->setcalCharLen(true);
    m_input->setLineNumberVerticalCenter(1);
    m_input->setOnlySingleLine(true);
    m_input->setFontColor(BLACK);
    m_input->setSwallowsTouches(true);
    m_input->setTouchPriority(0);
    m_input->setMoveFlag(true);
    m_input->setPlaceHolder(lang(texts::lordNameRule));
    m_nameNode->addChild(m_input);
}

// With a rename item in stock, the button carries its own title. Otherwise that title is blank,
// and a separate label, the price and the gold icon take its place.
void ChangeNickNameView::showPrice() {
    const bool paysGold = !holdsItem();
    CCCommonUtils::setButtonTitle(m_okBtn, paysGold ? "" : lang(texts::renameLord));
    m_btnText->setString(lang(texts::renameLord));
    m_goldNum->setString(CC_CMDITOA(price()));
    for (Node* node : std::initializer_list<Node*>{m_btnText, m_goldNum, m_goldIcon}) node->setVisible(paysGold);
}

// Validating the name

std::string ChangeNickNameView::faultOf(const std::string& name, bool isTaken) {
    if (name.empty()) return texts::lordNameTooShort;
    // A leading parenthesis skips the test of letters, which would refuse it with the general
    // message; `faultAtEnds` then reports the more specific fault.
    if (name.front() != '(' && !std::all_of(name.begin(), name.end(), isAllowed)) return texts::lordNameLetters;
    if (const std::string fault = faultAtEnds(name); !fault.empty()) return fault;
    if (lengthOf(name) < rules::shortestLordName) return texts::lordNameTooShort;
    if (lengthOf(name) > rules::longestLordName) return texts::lordNameTooLong;
    return isTaken ? texts::nameIsTaken : "";
}

void ChangeNickNameView::chechNameFun(Object*) {
    const std::string& name = m_input->getText();
    showRoomLeft(typingColor);
    if (name.empty()) return;
    // A name with a fault at its ends is refused at once and not sent to the server.
    if (const std::string fault = faultAtEnds(name); !fault.empty()) return showVerdict(fault);
    request::checkName(name, Outcome(this).granted([this, name](Object* answer) { checkSuccess(name, answer); }));
}

void ChangeNickNameView::checkSuccess(const std::string& name, Object* answer) {
    const auto* result = dynamic_cast<Dictionary*>(answer);
    // Drops an answer that is out of date: if the player has typed "Annab" since "Anna" was sent,
    // the answer for "Anna" must not decide about "Annab".
    if (!result || m_input->getText() != name) return;
    m_isTaken = result->intForKey("exist") == -1;
    checkResult();
}

void ChangeNickNameView::checkResult(Object*) { showVerdict(faultOf(m_input->getText(), m_isTaken)); }

void ChangeNickNameView::showRoomLeft(Color3 color) {
    m_msgLabel->setString(lang(texts::charactersLeft, std::to_string(std::max(0, rules::longestLordName - lengthOf(m_input->getText())))));
    m_msgLabel->setColor(color);
}

void ChangeNickNameView::showVerdict(const std::string& fault) {
    const bool isGood = fault.empty();
    // A verdict can arrive during a rename. `m_isRenaming`, which `rename` hands to its Outcome,
    // then keeps the button disabled.
    m_okBtn->setEnabled(isGood && !m_isRenaming);
    m_nameOkNode->setVisible(true);
    m_nameOkNode->getChildByTag(refusedMark)->setVisible(!isGood);
    m_nameOkNode->getChildByTag(acceptedMark)->setVisible(isGood);
    if (isGood) return showRoomLeft(acceptedColor);
    m_msgLabel->setString(lang(fault));
    m_msgLabel->setColor(faultColor);
}

// Renaming the lord

void ChangeNickNameView::onOkBtnClick(Object*, ControlEvent) {
    // `chechNameFun` gives no verdict on an empty text, so the button may still be enabled from an
    // earlier name. The length is therefore tested again here.
    if (lengthOf(m_input->getText()) < rules::shortestLordName) return CCCommonUtils::flyText(lang(texts::lordNameTooShort));
    if (holdsItem()) return rename(0);
    YesNoDialog::show(lang(texts::askToChangeName, CC_CMDITOA(price())), Callback::create(this, &ChangeNickNameView::onOKCostGold));
}

void ChangeNickNameView::onOKCostGold() {
    // The gold is compared after the player has consented, with the price read afresh.
    if (data()->playerInfo.gold < price())
        YesNoDialog::gotoPayTips();
    else
        rename(price());
}

// `gold` is 0 when an item pays for the change. After a failure, `checkResult` judges the text
// again and sets the button to match.
void ChangeNickNameView::rename(int gold) {
    items()->useItemChnageName(itemIds::rename, m_input->getText(), gold,
                               Outcome(this).raising(m_isRenaming).disabling(m_okBtn).failed(&ChangeNickNameView::checkResult));
}

}
