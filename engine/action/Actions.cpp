/*
 * Implements the concrete actions. Interval actions such as `MoveTo` record the node's state in
 * `start` and derive each frame from it in `progress`. `Sequence`, `Spawn` and the two repeats
 * drive other actions through `start`, `step` and `stop`, and use the time that one leaves over
 * for what follows. Instant actions do their work in `step`. An action holds its own run state, so
 * one object cannot serve two nodes at once; `clone` makes a second one from the same parameters,
 * without the progress.
 */
#include "engine/action/Actions.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/Array.h"
#include "engine/scene/Sprite.h"

namespace engine {

// A setter of the node may stop the action, which clears `m_target`. So each `progress` reads what it needs before it calls the first
// setter.

namespace {
constexpr float endless = std::numeric_limits<float>::infinity();

template <class T>
T* pooled(T* action) {
    // Gives the new object to the pool, so a caller that wants to keep it must hold a reference.
    action->autorelease();
    return action;
}

/// Returns the value at this progress between `from` and `to`. Progress 1 gives exactly `to`, without a rounding error.
float between(float from, float to, float share) { return share == 1 ? to : from + (to - from) * share; }
Point between(Point from, Point to, float share) { return {between(from.x, to.x, share), between(from.y, to.y, share)}; }
// From 255 to 0 at progress 0.5 the change is -127.5, which `lround` takes to -128, so the result
// is 127.
int between(int from, int to, float share) { return from + static_cast<int>(std::lround(static_cast<float>(to - from) * share)); }

// Entries that are not actions become null pointers, which both `createWithList` methods skip. A
// null list gives no actions.
std::vector<Action*> actionsOf(const Array* list) {
    std::vector<Action*> actions;
    if (list)
        for (const auto& entry : *list) actions.push_back(dynamic_cast<Action*>(entry.get()));
    return actions;
}
}

// Movement

MoveTo* MoveTo::create(float duration, Point position) { return pooled(new MoveTo(duration, position)); }

void MoveTo::start(Node* target) {
    IntervalAction::start(target);
    m_from = target->getPosition();
}

// Sets an absolute position, so a move by other code during the action is lost, unlike in
// `MoveBy`.
void MoveTo::progress(float share) { m_target->setPosition(between(m_from, m_end, share)); }
Action* MoveTo::clone() const { return create(m_duration, m_end); }

MoveBy* MoveBy::create(float duration, Point way) { return pooled(new MoveBy(duration, way)); }

void MoveBy::start(Node* target) {
    IntervalAction::start(target);
    m_from = m_last = target->getPosition();
}

void MoveBy::progress(float share) {
    // If other code has moved the node since the last frame, move the start position by the same distance.
    m_from += m_target->getPosition() - m_last;
    // With start 10 and way 100, progress 0.5 gives 60. If other code then moves the node to 65,
    // the start becomes 15 and progress 0.6 gives 75. Two `MoveBy` actions on one node therefore
    // add up.
    m_last = m_from + m_way * share;
    m_target->setPosition(m_last);
}

Action* MoveBy::clone() const { return create(m_duration, m_way); }

JumpTo* JumpTo::create(float duration, Point position, float height, int jumps) {
    return pooled(new JumpTo(duration, position, height, jumps));
}

void JumpTo::start(Node* target) {
    IntervalAction::start(target);
    m_from = target->getPosition();
}

void JumpTo::progress(float share) {
    float jump = share * static_cast<float>(m_jumps);
    // `hop` is the place within the current jump, and 4 * hop * (1 - hop) is a parabola with 0 at
    // both ends and 1 in the middle. Two jumps of height 50 at progress 0.25 give `hop` 0.5 and
    // the full 50. At progress 1 `hop` is 0, so the node lands on the end position.
    float hop = jump - std::floor(jump);
    m_target->setPosition(between(m_from, m_end, share) + Point(0, m_height * 4 * hop * (1 - hop)));
}

Action* JumpTo::clone() const { return create(m_duration, m_end, m_height, m_jumps); }

BezierTo* BezierTo::create(float duration, const BezierConfig& config) { return pooled(new BezierTo(duration, config, false)); }
BezierBy* BezierBy::create(float duration, const BezierConfig& config) { return pooled(new BezierBy(duration, config, true)); }

void BezierTo::start(Node* target) {
    IntervalAction::start(target);
    m_from = target->getPosition();
    // For `BezierBy` the configured points are offsets from the start position. The sums go to
    // `m_points` and `m_config` stays as it was, so a restart or a clone does not add an origin
    // twice.
    Point origin = m_relative ? m_from : Point();
    m_points = {m_config.controlPoint_1 + origin, m_config.controlPoint_2 + origin, m_config.endPosition + origin};
}

void BezierTo::progress(float share) {
    // The four weights of a cubic Bézier curve add up to 1. At progress 0.5 they are 1/8, 3/8, 3/8
    // and 1/8.
    float rest = 1 - share;
    m_target->setPosition(m_from * (rest * rest * rest) + m_points.controlPoint_1 * (3 * share * rest * rest) +
                          m_points.controlPoint_2 * (3 * share * share * rest) + m_points.endPosition * (share * share * share));
}

Action* BezierTo::clone() const { return pooled(new BezierTo(m_duration, m_config, m_relative)); }

// Scale, rotation, colour

ScaleTo* ScaleTo::create(float duration, float x, float y) { return pooled(new ScaleTo(duration, x, y, false)); }
ScaleBy* ScaleBy::create(float duration, float x, float y) { return pooled(new ScaleBy(duration, x, y, true)); }

void ScaleTo::start(Node* target) {
    IntervalAction::start(target);
    m_fromX = target->getScaleX();
    m_fromY = target->getScaleY();
}

void ScaleTo::progress(float share) {
    Node* target = m_target;
    // A relative scale multiplies the start value: from 2 with factor 1.5 the node goes to 3 and
    // passes 2.5 halfway.
    float x = between(m_fromX, m_relative ? m_fromX * m_x : m_x, share);
    float y = between(m_fromY, m_relative ? m_fromY * m_y : m_y, share);
    target->setScaleX(x);
    target->setScaleY(y);
}

Action* ScaleTo::clone() const { return pooled(new ScaleTo(m_duration, m_x, m_y, m_relative)); }

RotateTo* RotateTo::create(float duration, float degrees) { return pooled(new RotateTo(duration, degrees)); }

void RotateTo::start(Node* target) {
    IntervalAction::start(target);
    m_from = std::fmod(target->getRotation(), 360.0f);
    // Turns the shorter way. From 350 to 10 the difference -340 becomes 20, so the node ends at
    // 370, which looks the same as 10. One correction is enough if `m_end` lies between -180 and
    // 180.
    m_difference = m_end - m_from;
    if (m_difference > 180) m_difference -= 360;
    if (m_difference < -180) m_difference += 360;
}

void RotateTo::progress(float share) { m_target->setRotation(between(m_from, m_from + m_difference, share)); }
Action* RotateTo::clone() const { return create(m_duration, m_end); }

RotateBy* RotateBy::create(float duration, float degrees) { return pooled(new RotateBy(duration, degrees)); }

void RotateBy::start(Node* target) {
    IntervalAction::start(target);
    // The angle is not reduced to one turn, so a way of 720 degrees makes two full turns.
    m_from = target->getRotation();
}

void RotateBy::progress(float share) { m_target->setRotation(m_from + m_way * share); }
Action* RotateBy::clone() const { return create(m_duration, m_way); }

FadeTo* FadeTo::create(float duration, int opacity) { return pooled(new FadeTo(duration, opacity)); }

void FadeTo::start(Node* target) {
    IntervalAction::start(target);
    m_from = target->getOpacity();
}

void FadeTo::progress(float share) { m_target->setOpacity(between(m_from, m_end, share)); }
Action* FadeTo::clone() const { return create(m_duration, m_end); }

FadeIn* FadeIn::create(float duration) { return pooled(new FadeIn(duration, 255)); }

void FadeIn::start(Node* target) {
    IntervalAction::start(target);
    m_from = 0;
    // Hides the node at once. Otherwise it would show its old opacity until the first step.
    target->setOpacity(0);
}

Action* FadeIn::clone() const { return create(m_duration); }

FadeOut* FadeOut::create(float duration) { return pooled(new FadeOut(duration, 0)); }

TintTo* TintTo::create(float duration, int r, int g, int b) { return pooled(new TintTo(duration, Color3(r, g, b))); }

void TintTo::start(Node* target) {
    IntervalAction::start(target);
    m_from = target->getColor();
}

void TintTo::progress(float share) {
    m_target->setColor({between(int(m_from.r), int(m_end.r), share), between(int(m_from.g), int(m_end.g), share),
                        between(int(m_from.b), int(m_end.b), share)});
}

Action* TintTo::clone() const { return create(m_duration, m_end.r, m_end.g, m_end.b); }

Blink* Blink::create(float duration, int blinks) { return pooled(new Blink(duration, blinks)); }

void Blink::start(Node* target) {
    IntervalAction::start(target);
    m_wasVisible = target->isVisible();
}

void Blink::stop() {
    // Read first, because the base class clears `m_target`. It is null if the action was already
    // stopped, and then the visibility that other code may have set since stays untouched.
    Node* target = m_target;
    IntervalAction::stop();
    if (target) target->setVisible(m_wasVisible);
}

void Blink::progress(float share) {
    // Each blink hides the node in its first half and shows it in its second. Two blinks at
    // progress 0.6 give 1.2, whose fraction 0.2 means hidden; progress 0.3 gives 0.6, which means
    // visible.
    float blink = share * static_cast<float>(m_blinks);
    m_target->setVisible(share >= 1 ? m_wasVisible : blink - std::floor(blink) >= 0.5f);
}

Action* Blink::clone() const { return create(m_duration, m_blinks); }

// Frame animation

Animation* Animation::create() { return pooled(new Animation); }

Animation* Animation::createWithSpriteFrames(const Array* frames, float delay, unsigned loops) {
    Animation* animation = create();
    if (frames)
        for (const auto& frame : *frames) animation->addSpriteFrame(dynamic_cast<SpriteFrame*>(frame.get()));
    animation->setDelayPerUnit(delay);
    animation->setLoops(loops);
    return animation;
}

void Animation::addSpriteFrame(SpriteFrame* frame) {
    if (frame) m_frames.emplace_back(frame);
}

namespace {
// Also the value of `frames - 1` for an animation without frames. `show` ignores it as out of
// range.
constexpr std::size_t noFrame = static_cast<std::size_t>(-1);
float roundLength(const Animation* animation) { return animation->getDelayPerUnit() * static_cast<float>(animation->getFrames().size()); }
// A count of -1 converted to `unsigned` is 4294967295 and so counts as endless too.
bool isEndless(const Animation* animation) { return animation->getLoops() >= 2147483647u; }
}

Animate::Animate(Animation* animation)
    : IntervalAction(isEndless(animation) ? endless : roundLength(animation) * static_cast<float>(animation->getLoops())),
      m_animation(animation),
      m_shown(noFrame) {}

Animate* Animate::create(Animation* animation) { return animation ? pooled(new Animate(animation)) : nullptr; }

void Animate::start(Node* target) {
    IntervalAction::start(target);
    auto* sprite = dynamic_cast<Sprite*>(target);
    m_original = sprite ? sprite->getSpriteFrame() : nullptr;
    m_rounds = 0;
    // Makes the first `show` set its frame even if the previous run ended on the same one.
    m_shown = noFrame;
}

void Animate::stop() {
    // Must be read before the base class clears `m_target`. After an earlier `stop` it is null and
    // no frame is restored.
    auto* sprite = dynamic_cast<Sprite*>(m_target);
    IntervalAction::stop();
    if (sprite && m_animation->getRestoreOriginalFrame()) sprite->setSpriteFrame(m_original);
}

/// Counts the completed rounds of the animation separately from the time within a round. So the time stays exact even after hours.
float Animate::step(float seconds) {
    float round = roundLength(m_animation);
    std::size_t frames = m_animation->getFrames().size();
    m_elapsed += seconds;
    if (round > 0) {
        // With 4 frames of 0.25 seconds a round lasts 1 second. An elapsed time of 2.6 adds 2
        // rounds and keeps 0.6, which shows frame 2.
        double passed = std::floor(m_elapsed / round);
        m_rounds += passed;
        m_elapsed -= static_cast<float>(passed) * round;
    }
    // Without frames or without a delay a round has no length. Such an animation ends at its first
    // step, unless it is endless.
    bool ended = !isEndless(m_animation) && (round <= 0 || m_rounds >= m_animation->getLoops());
    // The time left includes whole rounds beyond the last one: 4 rounds and 0.2 seconds with 3
    // loops of 1 second leave 1.2.
    float left = ended ? static_cast<float>(m_rounds - m_animation->getLoops()) * round + m_elapsed : -1;
    // `min` catches a quotient that rounding has raised to the number of frames.
    if (ended)
        show(frames - 1);
    else
        show(round > 0 ? std::min(frames - 1, static_cast<std::size_t>(m_elapsed / m_animation->getDelayPerUnit())) : 0);
    return round > 0 ? left : ended ? seconds : -1;
}

// `step` does not come through here; this serves callers that set the progress themselves. Three
// loops of 4 frames at progress 0.5 give place 6, which is frame 2. Progress below 0 shows the
// first frame.
void Animate::progress(float share) {
    std::size_t frames = m_animation->getFrames().size();
    double place = static_cast<double>(share) * m_animation->getLoops() * static_cast<double>(frames);
    show(share >= 1 || frames == 0 ? frames - 1 : static_cast<std::size_t>(std::max(0.0, place)) % frames);
}

void Animate::show(std::size_t frame) {
    if (frame == m_shown || frame >= m_animation->getFrames().size()) return;
    m_shown = frame;
    if (auto* sprite = dynamic_cast<Sprite*>(m_target)) sprite->setSpriteFrame(m_animation->getFrames()[frame]);
}

// The copy uses the same `Animation` object, so later changes to it affect both.
Action* Animate::clone() const { return create(m_animation); }

// Delays and combinations

DelayTime* DelayTime::create(float duration) { return pooled(new DelayTime(duration)); }
Action* DelayTime::clone() const { return create(m_duration); }

Sequence* Sequence::create(const Array* steps) { return createWithList(actionsOf(steps)); }

Sequence* Sequence::createWithList(const std::vector<Action*>& steps) {
    auto* sequence = pooled(new Sequence);
    for (Action* step : steps)
        if (step) sequence->m_steps.emplace_back(step);
    return sequence;
}

float Sequence::getDuration() const {
    float duration = 0;
    for (const auto& step : m_steps) duration += step->getDuration();
    return duration;
}

void Sequence::start(Node* target) {
    Action::start(target);
    m_current = 0;
    if (!m_steps.empty()) m_steps.front()->start(target);
}

void Sequence::stop() {
    Action::stop();
    // Earlier steps were stopped when they ended, and later ones have not started. Once all are
    // done, `m_current` equals the size and nothing is left to stop.
    if (m_current < m_steps.size()) m_steps[m_current]->stop();
}

float Sequence::step(float seconds) {
    // A step can reach code that stops or restarts this sequence. `m_current` and `m_target` then
    // belong to another run, so the number is compared after each such call, before they are used
    // again.
    unsigned run = getRun();
    while (m_current < m_steps.size()) {
        Action* current = m_steps[m_current];
        // With steps of 0.3 and 0.5 seconds and a frame of 0.4, the first step leaves 0.1, which
        // the second gets in the same frame. It returns -0.4.
        seconds = current->step(seconds);
        if (getRun() != run || seconds < 0) return seconds;
        // A step that ended by itself is stopped as well, which lets `Blink` and `Animate` restore
        // the node.
        current->stop();
        if (getRun() != run) return seconds;
        if (++m_current < m_steps.size()) m_steps[m_current]->start(m_target);
        if (getRun() != run) return seconds;
    }
    return seconds;
}

Action* Sequence::clone() const {
    std::vector<Action*> steps;
    // Each step holds its own progress, so two sequences cannot share it.
    for (const auto& step : m_steps) steps.push_back(step->clone());
    return createWithList(steps);
}

Spawn* Spawn::create(const Array* parts) { return createWithList(actionsOf(parts)); }

Spawn* Spawn::createWithList(const std::vector<Action*>& parts) {
    auto* spawn = pooled(new Spawn);
    for (Action* part : parts)
        if (part) spawn->m_parts.push_back({part});
    return spawn;
}

float Spawn::getDuration() const {
    float duration = 0;
    for (const Part& part : m_parts) duration = std::max(duration, part.action->getDuration());
    return duration;
}

void Spawn::start(Node* target) {
    Action::start(target);
    unsigned run = getRun();
    m_left = m_parts.size();
    for (Part& part : m_parts) {
        part.done = false;
        part.action->start(target);
        // If a part's start has stopped or restarted the spawn, starting the other parts here
        // would undo that.
        if (getRun() != run) return;
    }
}

void Spawn::stop() {
    Action::stop();
    for (Part& part : m_parts)
        if (!part.done) part.action->stop();
}

float Spawn::step(float seconds) {
    unsigned run = getRun();
    // Each part gets the full time, and the smallest remainder belongs to the part that ends last.
    // If two parts leave 0.7 and 0.2 of a second, the result is 0.2. A spawn without parts returns
    // all of the time.
    float spare = seconds;
    for (Part& part : m_parts) {
        if (part.done) continue;
        float left = part.action->step(seconds);
        if (getRun() != run) return 0;
        if (left < 0) continue;
        // Set before `stop`: if that call stops the whole spawn, `Spawn::stop` skips this part
        // instead of stopping it twice.
        part.done = true;
        --m_left;
        spare = std::min(spare, left);
        part.action->stop();
        if (getRun() != run) return 0;
    }
    return m_left == 0 ? spare : -1;
}

Action* Spawn::clone() const {
    std::vector<Action*> parts;
    for (const Part& part : m_parts) parts.push_back(part.action->clone());
    return createWithList(parts);
}

Repeat* Repeat::create(Action* inner, unsigned times) {
    if (!inner) return nullptr;
    auto* repeat = pooled(new Repeat);
    repeat->m_inner = inner;
    repeat->m_times = times;
    return repeat;
}

float Repeat::getDuration() const { return m_inner->getDuration() * static_cast<float>(m_times); }

void Repeat::start(Node* target) {
    Action::start(target);
    m_done = 0;
    m_inner->start(target);
}

void Repeat::stop() {
    Action::stop();
    // After the last round `step` has already stopped the inner action, so its `stop` must
    // tolerate a second call.
    m_inner->stop();
}

float Repeat::step(float seconds) {
    unsigned run = getRun();
    while (m_done < m_times) {
        // With 3 rounds of 1 second, a step of 2.5 completes two rounds and leaves the third at
        // -0.5. An instant inner action returns the time unchanged, so all its rounds run in one
        // frame.
        seconds = m_inner->step(seconds);
        if (getRun() != run || seconds < 0) return seconds;
        m_inner->stop();
        if (getRun() != run) return seconds;
        if (++m_done < m_times) m_inner->start(m_target);
        if (getRun() != run) return seconds;
    }
    return seconds;
}

Action* Repeat::clone() const { return create(m_inner->clone(), m_times); }

RepeatForever* RepeatForever::create(Action* inner) {
    if (!inner) return nullptr;
    auto* repeat = pooled(new RepeatForever);
    repeat->m_inner = inner;
    return repeat;
}

float RepeatForever::getDuration() const { return endless; }

void RepeatForever::start(Node* target) {
    Action::start(target);
    m_inner->start(target);
}

void RepeatForever::stop() {
    Action::stop();
    m_inner->stop();
}

float RepeatForever::step(float seconds) {
    // After a very long frame, run at most this many of the missed rounds.
    constexpr int mostRounds = 100;
    unsigned run = getRun();
    for (int round = 0; round < mostRounds; ++round) {
        float left = m_inner->step(seconds);
        if (getRun() != run || left < 0) return -1;
        m_inner->stop();
        if (getRun() != run) return -1;
        m_inner->start(m_target);
        // The next round has started, but goes on in the next frame if no time is left or the last
        // round used none. Without the second test an instant inner action would run 100 times per
        // frame.
        if (getRun() != run || left <= 0 || left >= seconds) return -1;
        seconds = left;
    }
    return -1;
}

Action* RepeatForever::clone() const { return create(m_inner->clone()); }

// Instant actions

float InstantAction::step(float seconds) {
    // May stop this action and clear `m_target`. Returning the whole time lets a sequence go on to
    // its next step in the same frame.
    perform();
    return seconds;
}

Place* Place::create(Point position) { return pooled(new Place(position)); }
void Place::perform() { m_target->setPosition(m_position); }
Action* Place::clone() const { return create(m_position); }

Show* Show::create() { return pooled(new Show); }
void Show::perform() { m_target->setVisible(true); }
Action* Show::clone() const { return create(); }

Hide* Hide::create() { return pooled(new Hide); }
void Hide::perform() { m_target->setVisible(false); }
Action* Hide::clone() const { return create(); }

RemoveSelf* RemoveSelf::create(bool cleanup) { return pooled(new RemoveSelf(cleanup)); }
// Removal with clean-up also ends this action and a sequence around it, which the sequence notices
// by its changed run number.
void RemoveSelf::perform() { m_target->removeFromParent(m_cleanup); }
Action* RemoveSelf::clone() const { return create(m_cleanup); }

}
