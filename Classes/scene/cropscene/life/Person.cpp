/*
 * Walks a figure along a repeating list of steps and, for some figures, lets it ask for a chance
 * to speak. `changePersonState` starts one step and is called again at its end, so the walk keeps
 * itself going. Talking is separate: `onSetType` gives the person a slot, messages start and stop
 * a timer, and `testSend` posts the request.
 */
#include "Classes/scene/cropscene/life/Person.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"

namespace game {

namespace {
constexpr int frameCount = 8;
constexpr int talkingLevel = 3;  // people talk from this level of the castle on
constexpr float frameSeconds = 0.1f;
/// For each kind of person, the pictures for walking to the upper left and to the lower left. They are mirrored for walking to the right.
constexpr const char* pictures[][2] = {{"a010_0_NW_move_", "a010_0_SW_move_"}, {"cs_npc_0_0", "cs_npc_1_0"}, {"cs_npc_2_0", "cs_npc_3_0"}};

Animation* walk(const std::string& picture) {
    Animation* animation = Animation::create();
    for (int i = 0; i < frameCount; ++i) animation->addSpriteFrame(CCLoadSprite::loadResource(picture + std::to_string(i) + ".png"));
    animation->setDelayPerUnit(frameSeconds);
    return animation;
}
}

Person* Person::create(std::vector<Point> path, float pace, Kind kind) { return initialised(new Person, std::move(path), pace, kind); }

bool Person::init(std::vector<Point> path, float pace, Kind kind) {
    // `changePersonState` takes a remainder by the size of the path and divides by the pace, so
    // neither may be zero.
    if (path.empty() || pace <= 0) return false;
    m_path = std::move(path);
    m_pace = pace;
    m_kind = kind;
    setAnchorPoint(0.5f, 0.2f);
    changePersonState();
    return true;
}

void Person::changePersonState() {
    // The entries are movements relative to the current place, not positions. A person returns to
    // the start of a round only if they add up to zero.
    const Point way = m_path[m_step++ % m_path.size()];
    // Ends the endless walking animation of the step before, which would otherwise compete with
    // the new one.
    stopAllActions();
    setFlipX(way.x > 0);
    // A step of {30, -40} is mirrored and uses the second picture. It is 50 long and takes 2 s at
    // a pace of 25.
    runAction(RepeatForever::create(Animate::create(walk(pictures[m_kind][way.y < 0]))));
    runAction(Sequence::create(MoveBy::create(way.length() / m_pace, way), Callback::createWeak(this, &Person::changePersonState)));
}

void Person::onExit() {
    news()->removeAllObservers(this);
    Sprite::onExit();
}

// The person's remarks about events

void Person::onSetType(int slot) {
    m_slot = slot;
    // A negative slot makes a silent person, who gets no observers and no timer.
    if (slot < 0) return;
    news()->addObserver(this, &Person::openTalk, "msg_person_talk");
    news()->addObserver(this, &Person::stopSendTalk, "msg_person_stop_talk");
    const bool isNew = data()->playerInfo.level == 1 && data()->playerInfo.exp == 0;
    // For a player at level 1 without experience, talking waits for the message even if the castle
    // is high enough.
    if (!isNew && buildings()->getMainCityLv() >= talkingLevel) openTalk();
}

// Each slot has its own interval, 3 s for slot 0 and 4 s for slot 2, so that people do not all ask
// at once.
void Person::openTalk(Object*) { schedule(&Person::testSend, static_cast<float>(m_slot) * 0.5f + 3); }

void Person::testSend(float) {
    if (m_mayTalk && !guide()->isInTutorial()) post("msg_talk_act", this);
}

void Person::stopSendTalk(Object*) {
    m_mayTalk = false;
    unschedule(&Person::testSend);
}

void Person::onPersonDelete() {
    // Sent before the removal, while the pointer in the message is still valid.
    post("msg_talk_remove", this);
    removeFromParent();
}

}
