#pragma once

#include <initializer_list>
#include <vector>

#include "engine/action/Action.h"

namespace engine {

class Array;
class SpriteFrame;

// Movement

class MoveTo : public IntervalAction {
public:
    static MoveTo* create(float duration, Point position);
    void start(Node* target) override;
    void progress(float share) override;
    Action* clone() const override;

private:
    MoveTo(float duration, Point position) : IntervalAction(duration), m_end(position) {}
    Point m_from, m_end;
};

/// Moves the node relative to its position. Several `MoveBy` actions that run at once add up.
class MoveBy : public IntervalAction {
public:
    static MoveBy* create(float duration, Point way);
    void start(Node* target) override;
    void progress(float share) override;
    Action* clone() const override;

private:
    MoveBy(float duration, Point way) : IntervalAction(duration), m_way(way) {}
    Point m_way, m_from, m_last;
};

/// Moves the node to `position` in `jumps` hops, each `height` points high.
class JumpTo : public IntervalAction {
public:
    static JumpTo* create(float duration, Point position, float height, int jumps);
    void start(Node* target) override;
    void progress(float share) override;
    Action* clone() const override;

private:
    JumpTo(float duration, Point position, float height, int jumps)
        : IntervalAction(duration), m_end(position), m_height(height), m_jumps(jumps) {}
    Point m_from, m_end;
    float m_height;
    int m_jumps;
};

struct BezierConfig {
    Point controlPoint_1;
    Point controlPoint_2;
    Point endPosition;
};

/// Moves the node along a Bézier curve. The points of the config are positions for `BezierTo`, and distances from the start for `BezierBy`.
class BezierTo : public IntervalAction {
public:
    static BezierTo* create(float duration, const BezierConfig& config);
    void start(Node* target) override;
    void progress(float share) override;
    Action* clone() const override;

protected:
    BezierTo(float duration, const BezierConfig& config, bool relative)
        : IntervalAction(duration), m_config(config), m_relative(relative) {}
    BezierConfig m_config, m_points;
    Point m_from;
    bool m_relative;
};

class BezierBy : public BezierTo {
public:
    static BezierBy* create(float duration, const BezierConfig& config);

private:
    using BezierTo::BezierTo;
};

// Scale, rotation, colour

class ScaleTo : public IntervalAction {
public:
    static ScaleTo* create(float duration, float scale) { return create(duration, scale, scale); }
    static ScaleTo* create(float duration, float x, float y);
    void start(Node* target) override;
    void progress(float share) override;
    Action* clone() const override;

protected:
    ScaleTo(float duration, float x, float y, bool relative) : IntervalAction(duration), m_x(x), m_y(y), m_relative(relative) {}
    float m_x, m_y, m_fromX = 1, m_fromY = 1;
    bool m_relative;
};

/// Multiplies the node's current scale by the given factors.
class ScaleBy : public ScaleTo {
public:
    static ScaleBy* create(float duration, float scale) { return create(duration, scale, scale); }
    static ScaleBy* create(float duration, float x, float y);

private:
    using ScaleTo::ScaleTo;
};

/// Rotates the node to an angle, in the shorter direction. A node at 0 degrees that rotates to 720 makes one full turn, also when the
/// action is repeated.
class RotateTo : public IntervalAction {
public:
    static RotateTo* create(float duration, float degrees);
    void start(Node* target) override;
    void progress(float share) override;
    Action* clone() const override;

private:
    RotateTo(float duration, float degrees) : IntervalAction(duration), m_end(degrees) {}
    float m_end, m_from = 0, m_difference = 0;
};

class RotateBy : public IntervalAction {
public:
    static RotateBy* create(float duration, float degrees);
    void start(Node* target) override;
    void progress(float share) override;
    Action* clone() const override;

private:
    RotateBy(float duration, float degrees) : IntervalAction(duration), m_way(degrees) {}
    float m_way, m_from = 0;
};

class FadeTo : public IntervalAction {
public:
    static FadeTo* create(float duration, int opacity);
    void start(Node* target) override;
    void progress(float share) override;
    Action* clone() const override;

protected:
    FadeTo(float duration, int opacity) : IntervalAction(duration), m_end(opacity) {}
    int m_end, m_from = 255;
};

/// Fades from 0 to full opacity, whatever the opacity was before.
class FadeIn : public FadeTo {
public:
    static FadeIn* create(float duration);
    void start(Node* target) override;
    Action* clone() const override;

private:
    using FadeTo::FadeTo;
};

class FadeOut : public FadeTo {
public:
    static FadeOut* create(float duration);

private:
    using FadeTo::FadeTo;
};

class TintTo : public IntervalAction {
public:
    static TintTo* create(float duration, int r, int g, int b);
    void start(Node* target) override;
    void progress(float share) override;
    Action* clone() const override;

private:
    TintTo(float duration, Color3 color) : IntervalAction(duration), m_end(color) {}
    Color3 m_end, m_from;
};

/// Hides and shows the node `blinks` times, then restores its visibility.
class Blink : public IntervalAction {
public:
    static Blink* create(float duration, int blinks);
    void start(Node* target) override;
    void stop() override;
    void progress(float share) override;
    Action* clone() const override;

private:
    Blink(float duration, int blinks) : IntervalAction(duration), m_blinks(blinks) {}
    int m_blinks;
    bool m_wasVisible = true;
};

/// Series of frames, shown one after another.
class Animation : public Object {
public:
    static Animation* create();
    /// `frames` contains SpriteFrame objects, each shown for `delay` seconds.
    static Animation* createWithSpriteFrames(const Array* frames, float delay = 0, unsigned loops = 1);
    void addSpriteFrame(SpriteFrame* frame);
    const std::vector<Ref<SpriteFrame>>& getFrames() const { return m_frames; }
    void setDelayPerUnit(float seconds) { m_delay = seconds; }
    float getDelayPerUnit() const { return m_delay; }
    /// Sets how many times the frames are played; 2147483647 or more for endless repetition.
    void setLoops(unsigned loops) { m_loops = loops; }
    unsigned getLoops() const { return m_loops; }
    void setRestoreOriginalFrame(bool restore) { m_restore = restore; }
    bool getRestoreOriginalFrame() const { return m_restore; }

private:
    std::vector<Ref<SpriteFrame>> m_frames;
    float m_delay = 0;
    unsigned m_loops = 1;
    bool m_restore = false;
};

/// Plays an animation on a sprite.
class Animate : public IntervalAction {
public:
    static Animate* create(Animation* animation);
    void start(Node* target) override;
    void stop() override;
    float step(float seconds) override;
    void progress(float share) override;
    Action* clone() const override;

private:
    explicit Animate(Animation* animation);
    void show(std::size_t frame);
    Ref<Animation> m_animation;
    Ref<SpriteFrame> m_original;
    double m_rounds = 0;
    std::size_t m_shown;
};

// Delays and combinations

class DelayTime : public IntervalAction {
public:
    static DelayTime* create(float duration);
    void progress(float) override {}
    Action* clone() const override;

private:
    using IntervalAction::IntervalAction;
};

/// Runs actions one after another. When an action ends during a frame, the next action gets the rest of the frame's time. Null actions are
/// skipped.
class Sequence : public Action {
public:
    /// Creates a sequence of any number of actions: `Sequence::create(a, b, c)`.
    template <class... Rest>
    static Sequence* create(Action* first, Rest*... rest) {
        return createWithList({first, static_cast<Action*>(rest)...});
    }
    static Sequence* create(const Array* steps);
    static Sequence* createWithList(const std::vector<Action*>& steps);
    float getDuration() const override;
    void start(Node* target) override;
    void stop() override;
    float step(float seconds) override;
    Action* clone() const override;

private:
    std::vector<Ref<Action>> m_steps;
    std::size_t m_current = 0;
};

/// Runs several actions at the same time, and ends with the longest. Null actions are skipped.
class Spawn : public Action {
public:
    template <class... Rest>
    static Spawn* create(Action* first, Rest*... rest) {
        return createWithList({first, static_cast<Action*>(rest)...});
    }
    static Spawn* create(const Array* parts);
    static Spawn* createWithList(const std::vector<Action*>& parts);
    float getDuration() const override;
    void start(Node* target) override;
    void stop() override;
    float step(float seconds) override;
    Action* clone() const override;

private:
    struct Part {
        Ref<Action> action;
        bool done = false;
    };
    std::vector<Part> m_parts;
    std::size_t m_left = 0;
};

class Repeat : public Action {
public:
    static Repeat* create(Action* inner, unsigned times);
    float getDuration() const override;
    void start(Node* target) override;
    void stop() override;
    float step(float seconds) override;
    Action* clone() const override;

private:
    Ref<Action> m_inner;
    unsigned m_times = 1, m_done = 0;
};

/// Repeats an action until it is stopped. An inner action without duration runs once per frame.
class RepeatForever : public Action {
public:
    static RepeatForever* create(Action* inner);
    float getDuration() const override;
    void start(Node* target) override;
    void stop() override;
    float step(float seconds) override;
    Action* clone() const override;

private:
    Ref<Action> m_inner;
};

// Instant actions

class InstantAction : public Action {
public:
    float step(float seconds) override;
    virtual void perform() = 0;
};

class Place : public InstantAction {
public:
    static Place* create(Point position);
    void perform() override;
    Action* clone() const override;

private:
    explicit Place(Point position) : m_position(position) {}
    Point m_position;
};

class Show : public InstantAction {
public:
    static Show* create();
    void perform() override;
    Action* clone() const override;
};

class Hide : public InstantAction {
public:
    static Hide* create();
    void perform() override;
    Action* clone() const override;
};

class RemoveSelf : public InstantAction {
public:
    static RemoveSelf* create(bool cleanup = true);
    void perform() override;
    Action* clone() const override;

private:
    explicit RemoveSelf(bool cleanup) : m_cleanup(cleanup) {}
    bool m_cleanup;
};

}
