/*
 * Shows a speech bubble that follows a speaker for five seconds. It stays hidden until
 * `msg_talk_act` brings a node; `onShow` then takes the next sentence, and `onEnterFrame` keeps
 * the bubble at the node until the timer or `msg_talk_remove` ends it through `onHide`. The
 * position is copied from the speaker, so both nodes need the same coordinate space.
 */
#include "Classes/scene/cropscene/life/TalkNoticeCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/scene/cropscene/ImperialScene.h"

namespace game {

namespace {
constexpr const char* sentences[] = {texts::newsFromEventHall, texts::eventHasNotBegun, texts::ended, texts::events, texts::eventHasEnded};
constexpr float shownSeconds = 5, width = 220, lowest = 60, margin = 20;
constexpr Point aboveSpeaker{40, 50}, market{300, 1430};
}

TalkNoticeCell* TalkNoticeCell::create(int) { return initialised(new TalkNoticeCell); }

bool TalkNoticeCell::init() {
    if (!CCBLoadFile("TalkNoticeCell", this, this)) return false;
    TapArea::addTo(m_bg9Spr, [this] { onClickThis(); });
    setVisible(false);
    return true;
}

void TalkNoticeCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_bg9Spr, m_msgLabel); }

void TalkNoticeCell::onEnter() {
    CCAniNode::onEnter();
    news()->addObserver(this, &TalkNoticeCell::onShow, "msg_talk_act");
    news()->addObserver(this, &TalkNoticeCell::onRemove, "msg_talk_remove");
}

void TalkNoticeCell::onExit() {
    news()->removeAllObservers(this);
    CCAniNode::onExit();
}

void TalkNoticeCell::onShow(Object* object) {
    auto* speaker = dynamic_cast<Node*>(object);
    if (!speaker || isVisible()) return;
    // `m_next` is not reset, so a cell shows each sentence once; a sixth request only posts the
    // message to stop.
    if (m_next == std::size(sentences)) return post("msg_person_stop_talk");
    m_speaker = speaker;
    m_msgLabel->setString(lang(sentences[m_next++]));
    // A text 30 high gets the minimum of 60, one 70 high gets 90.
    const float height = std::max(lowest, m_msgLabel->getTextSize().height + margin);
    m_bg9Spr->setPreferredSize(Size(width, height));
    m_msgLabel->setPositionY(height / 2);
    setVisible(true);
    // Places the bubble at once, so that it does not wait at its old position for the first
    // scheduled frame.
    onEnterFrame(0);
    schedule(&TalkNoticeCell::onEnterFrame);
    scheduleOnce(&TalkNoticeCell::onHide, shownSeconds);
}

void TalkNoticeCell::onRemove(Object* speaker) {
    if (const Node* followed = m_speaker; followed == speaker) onHide();
}

void TalkNoticeCell::onHide(float) {
    // Stops the five-second timer too; otherwise a bubble removed early would leave a timer that
    // cuts the next one short.
    unscheduleAllSelectors();
    m_speaker = nullptr;
    setVisible(false);
}

void TalkNoticeCell::onEnterFrame(float) {
    if (const Node* speaker = m_speaker) setPosition(speaker->getPosition() + aboveSpeaker);
}

void TalkNoticeCell::onClickThis() {
    if (ImperialScene* city = ImperialScene::current())
        city->onMoveToPos(market.x, market.y, ImperialScene::FocusCentreKeepScale, 0.3f, 1, true);
}

}
