/*
 * Draws one row of the march list on the world map and handles taps on it. A row stores only the
 * id of its queue, and `march()` looks the march up again at each use, so no pointer to a finished
 * march is kept. `init` loads the layout and sets the icon, status and colours once; between
 * `onEnter` and `onExit`, `onEnterFrame` keeps the countdown and the bars current. A tap on the
 * row moves the map to the march, while its button speeds the march up, opens the alliance war
 * page or recalls the troops, depending on the queue's type.
 */
#include "Classes/view/hud/BuildQueueView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/war/AllianceWarPopupView.h"
#include "Classes/view/popup/store/use/UseCDToolView.h"

namespace game {

namespace {
constexpr int touchPriority = 3;
constexpr int speedUpStepsEnd = 3070504, stepAfterSpeedUp = 3070510;

std::string iconOf(const MarchInfo* march) {
    // A missing march is treated like a battle, so the row gets an icon in any case.
    switch (march ? march->mType : MethodBattle) {
        case MethodScout: return "world_duilie_icon_zhencha.png";
        case MethodTrade:
        case MethodGather: return "world_duilie_icon_colect.png";
        case MethodRally:
        case MethodJoinRally: return "world_duilie_icon_jijie.png";
        case MethodReinforce: return "world_duilie_icon_zhiyuan.png";
        case MethodOccupy: return "world_duilie_icon_zhanling.png";
        default: return "world_duilie_icon_battle.png";
    }
}

std::string statusOf(const MarchInfo& march, const QueueInfo& queue) {
    // Until the march has arrived, its type does not matter: every state other than `Out` and
    // `AtTarget` reads as returning home.
    if (march.sType != MarchInfo::AtTarget) return lang(march.sType == MarchInfo::Out ? texts::marchingOut : texts::returningHome);
    if (march.isRally()) return queue.key;
    switch (march.mType) {
        case MethodReinforce: return lang(texts::reinforcing);
        case MethodGather: return lang(texts::gathering);
        case MethodOccupy: return lang(texts::stationedTroops);
        // An attack that has arrived shows the queue's key only on the throne's tile. Everything
        // else left over gets an empty status.
        default: return march.mType == MethodBattle && march.tType == ThroneSeatTile ? queue.key : "";
    }
}

// Queues of these two types have no countdown: `onEnterFrame` leaves their time labels alone and
// scales their bars to 0, and `setInfo` shows the camp node for them.
bool hasNoEnd(const QueueInfo& queue) { return queue.type == QUEUE_MARCH_ASSIST || queue.type == QUEUE_MARCH_STATION; }
}

BuildQueueView* BuildQueueView::create(const std::string&, int qid, int, bool) { return initialised(new BuildQueueView, qid); }

bool BuildQueueView::init(int qid) {
    if (!TableViewCell::init() || !CCBLoadFile("BuildQueueView", this, this)) return false;
    // Must be set before the first call of `march()` or `onEnterFrame`, since both find their data
    // through this id.
    m_qid = qid;
    setContentSize(110, 59);
    // `setInfo` shows the resource or the camp node again if the march is at its target. The other
    // two stay hidden.
    for (Node* node : {m_occupyNode.get(), m_marchNode.get(), m_campNode.get(), m_resourceNode.get()}) node->setVisible(false);
    const QueueInfo* queue = QueueController::find(qid);
    for (CCLabelZD* label : {m_nameLabel.get(), m_nameLabel2.get()}) label->setString(queue ? queue->key : "");
    m_icon->setSpriteFrame(CCLoadSprite::loadResource(iconOf(march())));
    // A march can only be found through its queue, so `queue` is not null if `march()` returns
    // one.
    if (march()) setInfo(*march(), *queue);
    // Fills in the countdown and the bars now instead of leaving the layout's values until the
    // first scheduled call.
    onEnterFrame(0);
    return true;
}

void BuildQueueView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_bg, m_resourceNode, m_infoNode, m_marchNode, m_occupyNode, m_campNode, m_icon, m_cdBtn, m_bar, m_bar_red,
                 m_bar_green, m_timeLabel, m_nameLabel, m_timeLabel2, m_nameLabel2);
    layout.selector("onCDClick", this, &BuildQueueView::onCDClick);
}

void BuildQueueView::onEnter() {
    TableViewCell::onEnter();
    // Lower numbers receive touches first, so the main HUD, which registers with 1, comes before
    // the rows.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, true);
    schedule(&BuildQueueView::onEnterFrame, countdownInterval);
}

void BuildQueueView::onExit() {
    unschedule(&BuildQueueView::onEnterFrame);
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    // Some steps, which the present tutorial lacks, ask the player to speed up this march. Skip them if the march is no longer on its way
    // to its target. If it still is, the row is only being replaced by a new one, as at every change of the list.
    const bool canSpeedUp = march() && march()->sType == MarchInfo::Out;
    if (!canSpeedUp && guide()->isInTutorial()) guide()->doNextGuide(speedUpStepsEnd, stepAfterSpeedUp);
    TableViewCell::onExit();
}

// Display of the march

MarchInfo* BuildQueueView::march() const {
    const QueueInfo* queue = QueueController::find(m_qid);
    return queue ? world()->findMarch(queue->uuid) : nullptr;
}

void BuildQueueView::setInfo(const MarchInfo& march, const QueueInfo& queue) {
    m_nameLabel->setString(statusOf(march, queue));
    // Decides between the red and the green bar. Rallies count as hostile whatever their exact
    // type.
    const bool isHostile = march.mType == MethodBattle || march.mType == MethodScout || march.mType == MethodMonster || march.isRally();
    m_bar_red->setVisible(isHostile);
    m_bar_green->setVisible(!isHostile);
    m_bar->setSpriteFrame(
        CCLoadSprite::loadResource(march.sType == MarchInfo::Out ? "world_duilie_liangtiao1.png" : "world_duilie_liangtiao.png"));

    const bool stays = march.sType == MarchInfo::AtTarget;
    CCCommonUtils::setButtonSprite(m_cdBtn, stays ? "world_button_xingjun_back.png" : "world_button_xingjun_go.png");
    // At most one of these two nodes is visible, and neither while the march is moving.
    m_resourceNode->setVisible(stays && !hasNoEnd(queue));
    m_campNode->setVisible(stays && hasNoEnd(queue));
}

void BuildQueueView::onEnterFrame(float) {
    const QueueInfo* queue = QueueController::find(m_qid);
    // The queue may end while the row is still on display. The row then keeps what it showed last.
    if (!queue) return;
    float done = 0;
    if (!hasNoEnd(*queue)) {
        // The total is at least 1, which prevents a division by zero below. For a start at 1000,
        // an end at 1060 and the present time 1045, the total is 60, `left` is 15 and `done` is
        // 0.75. The clamp keeps `done` between 0 and 1 even if the clock is before the start or
        // past the end. Without a march, the bars are full and the time left is 0.
        const double total = march() ? std::max(1.0, static_cast<double>(queue->updateTime) - queue->startTime) : 1;
        const double left = march() ? std::clamp(queue->updateTime - world()->getTime(), 0.0, total) : 0;
        done = static_cast<float>(1 - left / total);
        for (CCLabelZD* label : {m_timeLabel.get(), m_timeLabel2.get()})
            label->setString(CCCommonUtils::timeLeftToCountDown(static_cast<int>(left)));
    }
    for (NineSlice* bar : {m_bar.get(), m_bar_red.get(), m_bar_green.get()}) bar->setScaleX(done);
}

Node* BuildQueueView::getGuideNode(const std::string& name) const { return name == "WB_speedup" ? m_cdBtn.get() : nullptr; }

// Taps on the row and its buttons

bool BuildQueueView::ccTouchBegan(Touch* touch) { return isShown() && isTouchInside(m_infoNode, touch); }

void BuildQueueView::ccTouchEnded(Touch* touch) {
    WorldMapView* view = WorldMapView::instance();
    const MarchInfo* shown = march();
    // The finger must also be lifted inside the row; dragging it out cancels the tap.
    if (!isTouchInside(m_infoNode, touch) || !view || !shown) return;
    const int type = QueueController::find(m_qid)->type;
    // The target tile is the default destination. Only a march that is followed on the player's
    // own server replaces it, with the present position of the troops.
    Point target = WorldController::getPointByIndex(static_cast<unsigned>(shown->dp));
    const bool isAtHome = data()->playerInfo.isInSelfServer();
    if (type == QUEUE_MARCH && !isAtHome) {
        // Away from the home server the march's position is not looked up here. Its uuid is left
        // in the world controller before the map moves to the target tile.
        world()->pendingMarchUuid = shown->uuid;
    } else if (type == QUEUE_MARCH) {
        // For a rally, follow the march that `team` refers to, if there is one. From here on,
        // position and troop info are those of that march.
        if (const MarchInfo* rally = world()->findMarch(shown->team); rally && shown->mType == MethodRally) shown = rally;
        const Point position = view->getMarchPoint(*shown);
        // This value means that the map has no position for the march, so the tap does nothing.
        if (position == Point(-1, -1)) return;
        target = DynamicTiledMap::getNewViewPointByViewPoint(position);
        view->onTroopInfoShow(shown->uuid);
    } else if (type == QUEUE_MARCH_COLLECT) {
        world()->pendingTargetTile = shown->dp;
    }
    view->gotoTilePoint(target, data()->playerInfo.serverId, false);
}

void BuildQueueView::onCDClick(Object*, ControlEvent) {
    const QueueInfo* queue = QueueController::find(m_qid);
    if (!queue) return;
    if (queue->type == QUEUE_MARCH) {
        // Copied before the notification is posted, so that the page does not depend on the queue
        // still existing after the observers have run.
        const std::string uuid = queue->uuid;
        post("guide_index_change", String::create("WB_speedup"));
        popups()->openPage(UseCDToolView::create(uuid));
    } else if (queue->type == QUEUE_MARCH_RALLY) {
        allianceScreens::open(AllianceWarPopupView::create());
    } else {
        YesNoDialog::show(lang(texts::askToRecallTroops), Callback::create(this, &BuildQueueView::confirmReturn));
    }
}

void BuildQueueView::confirmReturn() {
    WorldMapView* view = WorldMapView::instance();
    // The march may have ended while the dialog was open, so it is looked up again.
    if (!march() || !view) return;
    // The tile is captured by value, because the march may be gone by the time the request is
    // granted. Only then are the watchtower's entries for this tile removed.
    view->doAfterMarchCancel(rowOf({{"marchId", march()->uuid}}),
                             Outcome().granted([tile = march()->dp] { watchtower()->removeHeadingFor(tile); }));
}

}
