#pragma once

#include "engine/control/Control.h"

namespace engine {

/// A thumb on a track. Setting the value reports value-changed at once, even when the value is the same.
class Slider : public Control {
public:
    static Slider* create(Node* track, Node* progress, Node* thumb);
    virtual bool init(Node* track, Node* progress, Node* thumb);
    /// Kept within minimum and maximum; a value that is no number counts as the minimum.
    virtual void setValue(float value);
    float getValue() const { return m_value; }
    /// Both keep the value in the range, and report only when it had to change.
    virtual void setMinimumValue(float value);
    virtual void setMaximumValue(float value);
    float getMinimumValue() const { return m_minimum; }
    float getMaximumValue() const { return m_maximum; }
    /// The room in points that the thumb's middle leaves free at each end of the track.
    void setLimitMoveValue(float value);
    Node* getProgress() const { return m_progress; }
    Node* getThumb() const { return m_thumb; }
    /// Places thumb and progress for the value.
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

/// On or off; reports value-changed when it is switched by hand.
class Switch : public Control {
public:
    /// `on` and `off` are the looks of the two states; the thumb, if there is one, stands right for on.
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
