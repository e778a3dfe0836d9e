/*
 * Checks a new kingdom name while it is typed, then sends it after two confirmations. checkName
 * polls the edit box and keeps the last text seen in m_name, which the server check, the dialogs
 * and the final order all use. Local length rules give the first verdict and the server's answer
 * the next. Once the order is granted, the shared OfficeInfo gets the new name, an event is posted
 * and the dialog closes.
 */
#include "Classes/view/popup/kingdom/KingdomNameChangeView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/Utf8Utils.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/kingdom/KingdomCommands.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/net/answerOf.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace {
const ViewEntry<KingdomNameChangeView> s_entry(
    "KingdomNameChangeView",
    [] {
        OfficeInfo* king = OfficeInfo::create();
        king->kingdomName = "Northmark";
        return KingdomNameChangeView::create(king);
    },
    true);

// The values are the tags of the two sign nodes under m_nameOkNode, so they must match the layout.
enum Sign { BadSign, GoodSign };
constexpr int longestName = 10;
}

KingdomNameChangeView* KingdomNameChangeView::create(OfficeInfo* king) { return initialised(new KingdomNameChangeView, king); }

bool KingdomNameChangeView::init(OfficeInfo* king) {
    if (!king || !initWithLayout("KingdomNameChangeView")) return false;
    m_king = king;
    onTapBeside(m_clickArea);
    m_titleLabel->setString(lang(texts::renameKingdom));
    m_kingTxt->setString(lang(texts::kingdomWithName, king->kingdomName));
    m_tip1->setString(lang(texts::askToNameKingdom));
    m_tip2->setString(lang(texts::kingdomNameRule) + " " + lang(texts::kingdomNameIsUnique));
    m_editBox->setFontColor(BLACK);
    m_editBox->setReturnType(EditBox::ReturnType::Done);
    m_editBox->setInputFlag(EditBox::InputFlag::InitialCapsSentence);
    // The present name is a placeholder and not text, so the box still counts as empty and the
    // button stays disabled.
    m_editBox->setPlaceHolder(king->kingdomName);
    fitButtonTitle(m_nameBtn, lang(texts::ok));
    showVerdict(false);
    schedule(&KingdomNameChangeView::checkName);
    return true;
}

void KingdomNameChangeView::checkName(float) {
    // Polling repeats even when nothing was typed; this test limits the server requests to real
    // changes of the text.
    if (m_editBox->getText() == m_name) return;
    m_name = m_editBox->getText();
    // Counts characters and not bytes: a name of ten two-byte letters takes 20 bytes and still
    // fits.
    const bool fits = !m_name.empty() && Utf8Utils::strlen(m_name) <= longestName;
    showVerdict(fits);
    if (!fits) return;
    (new KingdomCheckNameCommand(m_name))->sendAndRelease(Outcome(this).granted([this, asked = m_name](Object* result) {
        checkNameCallBack(asked, result);
    }));
}

void KingdomNameChangeView::checkNameCallBack(const std::string& asked, Object* result) {
    // Answers can arrive after further typing. If "North" was asked and the box now holds
    // "Northm", the late answer is dropped, so it can't decide about the newer name.
    if (asked == m_name) showVerdict(answerOf(result)->boolForKey("success"));
}

void KingdomNameChangeView::showVerdict(bool isGood) {
    m_nameBtn->setEnabled(isGood);
    m_nameOkNode->getChildByTag(BadSign)->setVisible(!isGood);
    m_nameOkNode->getChildByTag(GoodSign)->setVisible(isGood);
}

void KingdomNameChangeView::onChangeNameClick(Object*, ControlEvent) {
    YesNoDialog::show(lang(texts::askToConfirmKingdomName, m_name), Callback::create(this, &KingdomNameChangeView::confirmFun1));
}

// The second of two questions; the order is sent from confirmFun2, after both are confirmed.
void KingdomNameChangeView::confirmFun1() {
    YesNoDialog::show(lang(texts::askToKeepName), Callback::create(this, &KingdomNameChangeView::confirmFun2));
}

void KingdomNameChangeView::confirmFun2() {
    KingdomExecCommand::order(KingdomExecCommand::Rename, {{"name", m_name}},
                              Outcome(this).granted(&KingdomNameChangeView::modifyNameSuccess));
}

void KingdomNameChangeView::modifyNameSuccess(Object*) {
    const PlayerInfo& player = data()->playerInfo;
    // In the player's own kingdom the server number is appended: "Northmark" with serverId 7
    // becomes "Northmark#7". The object came from the caller, so the caller sees the new name as
    // well.
    m_king->kingdomName = m_name + (player.isInSelfServer() ? "#" + std::to_string(player.serverId) : "");
    m_kingTxt->setString(lang(texts::kingdomWithName, m_king->kingdomName));
    post("kingdom_name_change");
    closeSelf();
}

void KingdomNameChangeView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_clickArea, m_titleLabel, m_kingTxt, m_tip1, m_editBox, m_nameOkNode, m_tip2, m_nameBtn);
    layout.selector("onCloseClick", this, &KingdomNameChangeView::onCloseClick);
    layout.selector("onChangeNameClick", this, &KingdomNameChangeView::onChangeNameClick);
}

}
