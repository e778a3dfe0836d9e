#pragma once

#include <optional>

#include "Classes/Ext/GUI/HFViewport.h"

namespace game {

/// Camera of the city. Moves smoothly to a place, returns to a saved view, and can be held in place.
class CityCamera : public HFViewport {
public:
    static constexpr float wideScale = 0.8f;

    /// Creates a camera that moves `map` under the window. It starts with the view that `rememberView` has stored, if any.
    static CityCamera* create(Node* map);
    void onExit() override;
    /// Stores the present view until log-out, for the next time that the city opens.
    void rememberView() const;

    // While the camera is held, drags do not move it, and `show` and `shift` start no animated movement. An animated movement holds the
    // camera until its end.
    void hold() { setMovable(false); }
    void letGo() { setMovable(true); }
    bool isHeld() const { return !getMovable(); }

    /// Moves and scales the map within `seconds`, so that `place`, a point of the map, arrives at `inWindow`, a point of the window. With
    /// `bounded`, the view stays within the map's edges.
    void show(Point place, Point inWindow, float scale, float seconds, bool bounded);
    /// Like `show`, without changing the scale.
    void shift(Point place, Point inWindow, float seconds, bool bounded);
    /// Stops the present movement where it is, so that a tap can start another one.
    void stopGliding();
    /// Like `shift`, but replaces the present movement. If that movement was changing the scale, the new one completes the change.
    void redirect(Point place, Point inWindow, float seconds);
    /// Returns where a point of the map will be in the window at the end of the present movement.
    Point getFinalPlace(Point place) const;

    // `goBack` returns to the view that `saveView` has stored. During a movement, `saveView` stores the view at the end of that movement.
    void saveView();
    void forgetView() { m_isSaved = false; }
    void goBack();
    /// The scale of the view that was saved last; 1 if none was saved yet.
    float getSavedScale() const { return m_saved.scale; }

    /// Soon scales the map to `wideScale`, to show more of the city. For two seconds, `show` also uses `wideScale` instead of its own
    /// scale.
    void stepBack();
    void cancelStepBack();

    bool init(Node* map);

private:
    struct View {
        float scale = 1;
        Point position;
    };
    View viewNow() const { return {m_map->getScale(), m_map->getPosition()}; }
    void glideTo(Point position, float scale, float seconds, bool bounded);
    void arrive(float);
    void widen(float);
    void endStepBack(float);

    Ref<Node> m_map;
    View m_saved;
    bool m_isSaved = false;
    /// The view at the end of the present movement; empty while the camera rests.
    std::optional<View> m_goal;
    bool m_isSteppingBack = false;
};

}
