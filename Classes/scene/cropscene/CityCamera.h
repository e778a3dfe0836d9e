#pragma once

#include <optional>

#include "Classes/Ext/GUI/HFViewport.h"

namespace game {

/// Where the player looks in his city. It glides there, comes back, and holds still when it is told to.
class CityCamera : public HFViewport {
public:
    static constexpr float wideScale = 0.8f;

    /// Moves the map under the window. It begins where the player has looked last.
    static CityCamera* create(Node* map);
    void onExit() override;
    /// For the next time that he enters the city.
    void rememberView() const;

    // Held, it neither follows the fingers nor sets out. Each glide holds it until it has arrived.
    void hold() { setMovable(false); }
    void letGo() { setMovable(true); }
    bool isHeld() const { return !getMovable(); }

    /// Brings a place of the map to one of the window.
    void show(Point place, Point inWindow, float scale, float seconds, bool bounded);
    /// At the present scale.
    void shift(Point place, Point inWindow, float seconds, bool bounded);
    /// Ends a glide where the view is now, so that a tap can begin another one.
    void stopGliding();
    /// Like `shift`, in place of the present glide and at the scale at which that would end.
    void redirect(Point place, Point inWindow, float seconds);
    /// Where a place of the map will be in the window at the end of the present glide.
    Point getFinalPlace(Point place) const;

    // A view to come back to; on the way to one, that one
    void saveView();
    void forgetView() { m_isSaved = false; }
    void goBack();
    /// 1 until a view was saved.
    float getSavedScale() const { return m_saved.scale; }

    /// Shows more of the city, soon after the tutorial has ended. Until then all moves end at that distance.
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
    /// While it glides.
    std::optional<View> m_goal;
    bool m_isSteppingBack = false;
};

}
