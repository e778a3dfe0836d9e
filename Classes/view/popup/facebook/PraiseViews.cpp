/*
 * Asks the player to rate the game or to like its page, in three dialogs. EvaluationView stands
 * alone: its handlers for never and rate both clear isScoreSwitch in the shared game data and
 * close the dialog. The other two share PraiseTaskView, whose init takes a platform that picks the
 * layout and the texts and later decides what the go button sends.
 */
#include "Classes/view/popup/facebook/PraiseViews.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/command/facebook/InviteCommands.h"
#include "Classes/command/quests/QuestCommands.h"
#include "Classes/controller/GameController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

namespace {
const ViewEntry<EvaluationView> s_evaluation(
    "EvaluationView", [] { return EvaluationView::create(); }, true);
const ViewEntry<FiveStarTaskView> s_rating(
    "FiveStarTaskView", [] { return FiveStarTaskView::create(); }, true);
const ViewEntry<FacebookLikeView> s_liking(
    "FacebookLikeView", [] { return FacebookLikeView::create(); }, true);
}

EvaluationView* EvaluationView::create() { return initialised(new EvaluationView); }

bool EvaluationView::init() {
    if (!initWithLayout("EvaluationView")) return false;
    onTapBeside(m_touchNode);
    m_titileTTF->setString(lang(texts::askToRateGame));
    m_infoTTF->setString(lang(texts::ratingsHelpUs));
    CCCommonUtils::setButtonTitle(m_neverBtn, lang(texts::neverAskToRate));
    CCCommonUtils::setButtonTitle(m_laterBtn, lang(texts::rateLater));
    CCCommonUtils::setButtonTitle(m_rateBtn, lang(texts::rateNow));
    return true;
}

// Unlike onRateClick, this answer is also sent as a command; the switch is cleared at once,
// without waiting for the reply.
void EvaluationView::onNeverClick(Object*, ControlEvent) {
    (new EvaluationCmd)->sendAndRelease();
    data()->isScoreSwitch = false;
    closeSelf();
}

void EvaluationView::onRateClick(Object*, ControlEvent) {
    CCDevice::updateVersion(data()->updateDownloadUrl);
    data()->isScoreSwitch = false;
    closeSelf();
}

void EvaluationView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_touchNode, m_titileTTF, m_infoTTF, m_rateBtn, m_laterBtn, m_neverBtn);
    layout.selector("onCloseClick", this, &EvaluationView::onCloseClick);
    layout.selector("onRateClick", this, &EvaluationView::onRateClick);
    layout.selector("onNeverClick", this, &EvaluationView::onNeverClick);
}

// Both layouts must provide the same four members, because bindLayout doesn't depend on the
// platform.
bool PraiseTaskView::init(Platform platform) {
    const bool isStore = platform == Store;
    if (!initWithLayout(isStore ? "FiveStarTask" : "FacebookLikeView")) return false;
    m_platform = platform;
    onTapBeside(m_touchNode);
    m_titleLabel->setString(lang(isStore ? texts::rateTheGame : texts::likeOurPage));
    m_infoLabel->setString(lang(isStore ? texts::tellOthersInStore : texts::hearOfEventsFirst));
    CCCommonUtils::setButtonTitle(m_goBtn, lang(texts::goNow));
    return true;
}

// The command goes out on the press itself, so it doesn't tell whether the player then rated or
// liked anything. For the social page it is all that happens besides closing; the store dialog
// goes on to updateVersion.
void PraiseTaskView::onGoClick(Object*, ControlEvent) {
    (new FSTaskCommand(m_platform == Store ? FSTaskCommand::Store : FSTaskCommand::SocialNetwork))->sendAndRelease();
    closeSelf();
    if (m_platform == Store) GameController::getInstance()->updateVersion();
}

void PraiseTaskView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_touchNode, m_titleLabel, m_infoLabel, m_goBtn);
    layout.selector("onCloseClick", this, &PraiseTaskView::onCloseClick);
    layout.selector("onGoClick", this, &PraiseTaskView::onGoClick);
}

// The platform given here is all that sets this dialog apart from FacebookLikeView; initialised
// hands it on to PraiseTaskView::init.
FiveStarTaskView* FiveStarTaskView::create() { return initialised(new FiveStarTaskView, Store); }

FacebookLikeView* FacebookLikeView::create() { return initialised(new FacebookLikeView, SocialPage); }

}
