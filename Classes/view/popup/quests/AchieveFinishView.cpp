/*
 * Announces a finished quest and lets the player claim its reward. Loading the layout binds the
 * labels and both buttons, after which `init` fills in the texts. The button for claiming requests
 * the reward and then continues like the cancel button, which closes the popup and starts the
 * guide named in the quest's data, if there is one.
 */
#include "Classes/view/popup/quests/AchieveFinishView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/view/hud/UIComponent.h"

namespace game {

namespace {
const ViewEntry<AchieveFinishView> s_entry(
    "AchieveFinishView", [] { return AchieveFinishView::create("2200201"); }, true);
}

AchieveFinishView* AchieveFinishView::create(const std::string& questId) { return initialised(new AchieveFinishView, questId); }

bool AchieveFinishView::init(const std::string& questId) {
    m_questId = questId;
    if (!initWithLayout("AchieveFinishView")) return false;
    CCCommonUtils::setButtonTitle(m_btnOk, lang(texts::claimQuestReward));
    m_titleText->setString(lang(texts::congratulations));
    m_descTxt->setString(lang(texts::rewardIsWaiting));
    // With an unknown id the popup still opens, and the name label keeps the text from the layout.
    if (const QuestInfo* quest = quests()->findQuest(questId)) m_nameTxt->setString(lang(texts::questDone, quest->name));
    return true;
}

void AchieveFinishView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_btnOk, m_titleText, m_nameTxt, m_descTxt);
    layout.selector("keypressedBtnOk", this, &AchieveFinishView::keypressedBtnOk);
    // The layout's name for this selector has a capital P, unlike the method.
    layout.selector("keyPressedBtnCancel", this, &AchieveFinishView::keypressedBtnCancel);
}

void AchieveFinishView::onEnter() {
    PopupBaseView::onEnter();
    setShowUItype(HudNone);
    hud()->onReturnBtnHide();
}

void AchieveFinishView::keypressedBtnOk(Object* sender, ControlEvent event) {
    quests()->getReward(m_questId);
    keypressedBtnCancel(sender, event);
}

void AchieveFinishView::keypressedBtnCancel(Object*, ControlEvent) {
    // Read the guide before closing, because closing can release the popup and `m_questId` with
    // it.
    const std::string guide = CCCommonUtils::getPropById(m_questId, "guide");
    closeSelf();
    if (!guide.empty()) GuideController::share()->setGuide(guide);
}

}
