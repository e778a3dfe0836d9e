/*
 * Carries out a tap on one of the ring's buttons. onBtnClick turns the tapped button into a number
 * and closes the ring, and act sends the number to a handler that chooses by building type. While
 * a job runs, button 1 goes through askToFinish to onCostGoldBack, which prices the job afresh and
 * pays. The handlers read m_id after the ring has closed, so closing must leave it set. Dialogs
 * and server answers come back later, so their callbacks look the building or the item up again.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/quests/notifyTutorial.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/rules/buildings.h"
#include "Classes/scene/cropscene/CityViews.h"
#include "Classes/scene/cropscene/buildings/FunBuildBtnsView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/cooperation/AllianceHelpView.h"
#include "Classes/view/popup/alliance/cooperation/YuanJunDetailView.h"
#include "Classes/view/popup/alliance/war/AllianceWarPopupView.h"
#include "Classes/view/popup/city/MainCityView.h"
#include "Classes/view/popup/city/SacrificePopUpView.h"
#include "Classes/view/popup/city/ShellInfoView.h"
#include "Classes/view/popup/store/PropSpeedupView.h"
#include "Classes/view/popup/store/effects/ItemStatusView.h"
#include "Classes/view/popup/troops/BuildingHospitalPopUpView.h"
#include "Classes/view/popup/troops/CityDefenseView.h"
#include "Classes/view/popup/troops/HealthingView.h"
#include "Classes/view/popup/troops/ProductTrapView.h"
#include "Classes/view/popup/troops/ProductionSoldiersView.h"
#include "Classes/view/popup/world/watchtower/WatchtowerView.h"

// Actions of the buttons in a building's ring.

namespace game {

namespace {
void openPage(PopupBaseView* page) { popups()->openPage(page); }

/// Items that boost the quarry's output. The first one that the player has is used.
constexpr int stoneBoosts[] = {200042, 200030, 200043, 200044};

}

void FunBuildBtnsView::onBtnClick(Object* sender, ControlEvent) {
    int number = 0;
    // The index in m_btns is the button's number, so the search starts at 1. A sender that matches
    // none leaves 0, which ends the call below unless the tutorial has set a number.
    for (int i = 1; i <= lastButton; ++i)
        if (m_btns[i].get() == sender) number = i;
    // The exchange clears the highlight while reading it, so a single tap is redirected. With
    // m_guidedButton at 1, a tap on button 3 acts as 1, and the next tap on button 3 acts as 3.
    if (const int guided = std::exchange(m_guidedButton, 0)) number = guided;
    if (!info() || !number) return;
    post("msg_remove_cancel_btn");
    // Close the ring before acting, so that its buttons are gone when a page or dialog opens.
    doHideShadow();
    act(number);
}

void FunBuildBtnsView::act(int number) {
    switch (number) {
        case 1: return upgradeOrFinish();
        case 2:
            post("msg_main_scence_savePos");
            views::openDetails(m_id);
            return notifyTutorial("BU_%d_detail", type());
        case 3: return openOwn();
        case 4: return openSecond();
        case 5: return useItem();
        default: return;
    }
}

void FunBuildBtnsView::upgradeOrFinish() {
    // Any job comes before the upgrade. Barracks that are training soldiers offer to finish the
    // training here, and the upgrade page opens only when neither the building nor the work in it
    // has a job.
    if (isBusy() || queue()) return askToFinish();
    post("msg_main_scence_savePos");
    if (type() == FUN_BUILD_TURRET)
        popups()->addPopupView(ShellInfoView::create());
    else
        views::openUpgrade(m_id);
    notifyTutorial("BU_%d_up", type());
}

// Finishing a job for gold

void FunBuildBtnsView::askToFinish() {
    // Skip the dialog if the building's own job costs nothing, or during the tutorial. Work in the
    // building, such as research, still asks at a price of 0.
    if ((isBusy() && m_price <= 0) || guide()->isInTutorial()) return onCostGoldBack();
    const QueueInfo* queue = this->queue();
    // The queue may be null while the building is busy, so the end then comes from the building
    // itself. In the other case upgradeOrFinish has already made sure that there is a queue.
    const double end = isBusy() ? info()->updateTime : queue->updateTime;
    // The job may end before the player confirms, and the building may then have another job. Pay only for the job that the dialog shows.
    const auto keyOf = [](const QueueInfo* job) { return job ? job->key : ""; };
    // The lambda keeps a copy of the key and not the queue's pointer, which may be stale by the
    // time the player confirms. A job without a queue has the key "" both times and so still
    // matches.
    const auto finish = [this, keyOf, key = keyOf(queue)](Object*) {
        if (info() && keyOf(this->queue()) == key) onCostGoldBack();
    };
    YesNoDialog::showTime(lang(texts::askToFinishJobNow), Callback::create(finish, this), static_cast<int>(end - data()->getWorldTime()),
                          lang(texts::speedUp), isBusy() && info()->hasFreeEnd(), 0, 0, queue ? queue->qid : 0);
}

// Reached from the dialog or directly from askToFinish. The building's own job is ended through
// costCD, work in the building through its queue, and if both have ended meanwhile, nothing is
// paid.
void FunBuildBtnsView::onCostGoldBack() {
    if (!info()) return;
    const QueueInfo* queue = this->queue();
    // Calculate the price again, because it has fallen while the dialog was open.
    if (isBusy() || queue) updatePrice();
    if (isBusy()) {
        buildings()->costCD(m_id, "", m_price);
    } else if (queue && affords(m_price)) {
        queues()->speedUpForGold(queue->qid, m_price, 1);
    }
}

// Buttons 3 and 4, which depend on the building type

void FunBuildBtnsView::openOwn() {
    if (type() == FUN_BUILD_COLLEGE) notifyTutorial("BU_%d_science", type());
    // This comparison relies on the type numbers of the four soldier buildings in the switch below
    // lying between these two, with no other type among them.
    if (type() >= FUN_BUILD_BARRACKS && type() <= FUN_BUILD_SIEGE_YARD) notifyTutorial("BU_%d_soldier", type());
    if (type() == FUN_BUILD_HOSPITAL) {
        const bool isHealing = queues()->getQueueNumByType(QUEUE_HEALING) > 0;
        if (isHealing) return openPage(HealthingView::create(m_id));
        return openPage(BuildingHospitalPopUpView::create(buildings()->getFunbuildById(m_id)));
    }
    // Resource buildings leave here and do not reach the switch. askBoost dereferences productOf
    // without a test, so it depends on this check.
    if (productOf(type())) return askBoost();
    switch (type()) {
        case FUN_BUILD_CASTLE: return openPage(MainCityView::create(m_id));
        case FUN_BUILD_EMBASSY: return allianceScreens::open(AllianceHelpView::create(true));
        case FUN_BUILD_COLLEGE: return views::openResearch(m_id);
        case FUN_BUILD_HALL_OF_WAR: return allianceScreens::open(AllianceWarPopupView::create());
        case FUN_BUILD_WATCHTOWER: return openPage(WatchtowerView::create(m_id));
        case FUN_BUILD_WALL: return openPage(CityDefenseView::create(m_id));
        case FUN_BUILD_BARRACKS:
        case FUN_BUILD_STABLE:
        case FUN_BUILD_ARCHERY_RANGE:
        case FUN_BUILD_SIEGE_YARD: return openPage(ProductionSoldiersView::create(m_id));
        case FUN_BUILD_WELL: return openPage(SacrificePopUpView::create(m_id));
        default: return;
    }
}

void FunBuildBtnsView::openSecond() {
    if (productOf(type())) {
        buildings()->startGetFunBuildProduct(m_id);
    } else if (type() == FUN_BUILD_CASTLE) {
        popups()->openPage(ItemStatusView::create());
    } else if (type() == FUN_BUILD_EMBASSY) {
        allianceScreens::open(YuanJunDetailView::create());
    } else if (type() == FUN_BUILD_WALL) {
        notifyTutorial("BU_%d_soldier", type());
        openPage(ProductTrapView::create(m_id));
    }
}

// Boosts of the building's output, and other uses of items. The model changes only when the server has agreed.

void FunBuildBtnsView::askBoost() {
    // While a boost is running, button 3 does nothing, so a second one cannot be bought on top of
    // it.
    if (info()->effectTime > data()->getWorldTime()) return;
    const std::string resource = CCCommonUtils::getResourceNameByType(static_cast<int>(*productOf(type())));
    YesNoDialog::showButtonAndGold(lang(texts::askToBoostBuilding, resource, std::to_string(buildings()->constants.boostPercent)),
                                   Callback::create(this, &FunBuildBtnsView::yesUseIncreated), lang(texts::ok), info()->para3);
}

void FunBuildBtnsView::yesUseIncreated() {
    // The building may have gone while the dialog was open. The price is read again from para3,
    // the field that the dialog showed, and the item number 0 means that gold pays for the boost.
    if (!info()) return;
    if (affords(info()->para3)) buildings()->boostOutput(m_id, 0);
}

void FunBuildBtnsView::useItem() {
    // m_item is 0 if there is no item to use. Button 5 then does something only at the embassy.
    if (!m_item) {
        if (type() == FUN_BUILD_EMBASSY) alliances()->openMarketView();
        return;
    }
    if (items()->getToolInfoById(m_item).type == ITEM_SPEED_UP) {
        // The job may have ended since the ring was opened; the tap then has no effect. Speed-up
        // items return here in either case, so they are not sent as a boost.
        if (const QueueInfo* job = queue()) PropSpeedupView::show(rules::speedUpKind(job->type), m_id, job->qid);
        return;
    }

    // m_item remains the choice if the player has none of the quarry's boosts. With no 200042 but
    // some 200030 and 200043, the loop stops at 200030.
    int used = m_item;
    if (type() == FUN_BUILD_STONE)
        for (int item : stoneBoosts)
            if (items()->getToolInfoById(item).getCNT() > 0) {
                used = item;
                break;
            }
    // The callback captures the item's number by value, because m_item may belong to another
    // building when the answer arrives.
    buildings()->boostOutput(m_id, used, Outcome().granted([used] {
        ToolInfo& item = items()->getToolInfoById(used);
        item.setCNT(item.getCNT() - 1);
        CCCommonUtils::flyHint(item.picture(), "", lang(texts::youUsedItem, item.getName()));
    }));
}

}
