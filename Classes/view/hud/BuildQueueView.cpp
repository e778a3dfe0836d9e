#include "Classes/view/hud/BuildQueueView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/app/notBuilt.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/world/WorldController.h"

namespace game {

BuildQueueView* BuildQueueView::create(const std::string&, int qid, int, bool) { return initialised(new BuildQueueView, qid); }

bool BuildQueueView::init(int qid) {
    if (!TableViewCell::init() || !CCBLoadFile("BuildQueueView", this, this)) return false;
    m_qid = qid;
    setContentSize(110, 59);
    for (Node* node : std::initializer_list<Node*>{m_occupyNode, m_marchNode, m_campNode, m_resourceNode, m_bar_red})
        node->setVisible(false);
    const QueueInfo* queue = QueueController::find(qid);
    for (CCLabelZD* label : {m_nameLabel.get(), m_nameLabel2.get()}) label->setString(queue ? queue->key : "");
    onEnterFrame(0);
    return true;
}

void BuildQueueView::bindLayout(LayoutBinder& layout) {
    layout.member("m_bg", m_bg)
        .member("m_resourceNode", m_resourceNode)
        .member("m_infoNode", m_infoNode)
        .member("m_marchNode", m_marchNode);
    layout.member("m_occupyNode", m_occupyNode).member("m_campNode", m_campNode).member("m_icon", m_icon).member("m_cdBtn", m_cdBtn);
    layout.member("m_bar", m_bar).member("m_bar_red", m_bar_red).member("m_bar_green", m_bar_green);
    layout.member("m_timeLabel", m_timeLabel).member("m_nameLabel", m_nameLabel);
    layout.member("m_timeLabel2", m_timeLabel2).member("m_nameLabel2", m_nameLabel2);
    layout.selector("onCDClick", this, &BuildQueueView::onCDClick);
}

void BuildQueueView::onEnter() {
    TableViewCell::onEnter();
    schedule(&BuildQueueView::onEnterFrame, 1);
}

void BuildQueueView::onExit() {
    unschedule(&BuildQueueView::onEnterFrame);
    TableViewCell::onExit();
}

void BuildQueueView::onEnterFrame(float) {
    const QueueInfo* queue = QueueController::find(m_qid);
    if (!queue) return;
    const int total = std::max(1, queue->updateTime - queue->startTime);
    const int left = std::clamp(queue->updateTime - static_cast<int>(WorldController::getInstance()->getTime()), 0, total);
    const float done = 1 - static_cast<float>(left) / static_cast<float>(total);
    for (NineSlice* bar : {m_bar.get(), m_bar_red.get(), m_bar_green.get()}) bar->setScaleX(done);
    for (CCLabelZD* label : {m_timeLabel.get(), m_timeLabel2.get()}) label->setString(CCCommonUtils::timeLeftToCountDown(left));
}

void BuildQueueView::onCDClick(Object*, ControlEvent) { notBuilt("UseCDToolView of a march"); }

Node* BuildQueueView::getGuideNode(const std::string& name) const { return name == "WB_speedup" ? m_cdBtn.get() : nullptr; }

}
