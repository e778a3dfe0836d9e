#pragma once

#include "engine/control/Control.h"

namespace engine {

/// Slider with a thumb on a track. Setting the value sends `ControlEventValueChanged` at once, even if the value is the same.
class Slider : public Control {
public:
    static Slider* create(Node* track, Node* progress, Node* thumb);
    virtual bool init(Node* track, Node* progress, Node* thumb);
    /// Sets the value, limited to the range from minimum to maximum. NaN becomes the minimum.
    virtual void setValue(float value);
    float getValue() const { return m_value; }
    /// Sets one end of the range and limits the value to the new range. Sends `ControlEventValueChanged` only if the value changes.
    virtual void setMinimumValue(float value);
    virtual void setMaximumValue(float value);
    float getMinimumValue() const { return m_minimum; }
    float getMaximumValue() const { return m_maximum; }
    /// Sets the distance in points that the middle of the thumb keeps from each end of the track.
    void setLimitMoveValue(float value);
    Node* getProgress() const { return m_progress; }
    Node* getThumb() const { return m_thumb; }
    /// Positions the thumb and the progress bar according to the value.
    virtual void needsLayout();

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;

protected:
    virtual void sliderBegan(Point location);
    virtual void sliderMoved(Point location);
    virtual void sliderEnded(Point location);
    float valueForLocation(Point location) const;
    Point locationFromTouch(const Touch* touch) const;

private:
    float within(float value) const;
    void rangeChanged();
    Node* m_progress = nullptr;
    Node* m_thumb = nullptr;
    float m_value = 0, m_minimum = 0, m_maximum = 1, m_limitMove = 0;
};

/// Switch that is on or off. Sends `ControlEventValueChanged` only when a tap switches it.
class Switch : public Control {
public:
    /// `on` and `off` are the images of the two states. The thumb may be null; it is at the right end when the switch is on.
    static Switch* create(Node* on, Node* off, Node* thumb);
    bool init(Node* on, Node* off, Node* thumb);
    void setOn(bool on, bool animated = false);
    bool isOn() const { return m_on; }
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

private:
    Node* m_onNode = nullptr;
    Node* m_offNode = nullptr;
    Node* m_thumb = nullptr;
    bool m_on = true;
};

}
