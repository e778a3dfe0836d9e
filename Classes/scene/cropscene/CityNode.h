#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// Layers above the whole city, in the map's coordinates, for everything that buildings must not hide.
struct CityLayers {
    CCSafeObject<Node> plates, levels;  // separate layers, so that all plates are drawn in one batch, and then all numbers
    CCSafeObject<Node> effects;         // sparks and rising texts
    CCSafeObject<Node> badges;          // signs for the work of buildings, and buttons
};

/// Object on the city's map that can be tapped. It is a child of a place in the city's layout, and its pictures come from a layout of its
/// own. The order of the places decides which object is in front.
class CityNode : public CCAniNode, public LayoutOwner {
public:
    void setLayers(const CityLayers& layers) { m_layers = layers; }
    /// Removes this object's nodes from the layers. Must be called before the object is removed from the map.
    virtual void doBuildDelete();

    // Taps
    virtual bool ccTouchBegan(Touch* touch);
    /// Lifts and darkens the object for a moment, then calls `onClickThis`. Ignores a second tap within a third of a second.
    virtual void ccTouchEnded(Touch* touch);
    virtual void onClickThis() = 0;

    // Colours
    void setGary();
    void setWhite();
    void doPlayShadow();
    void doStopShadow();

    // On the map
    Point getOrigin() const;
    /// The upper middle of the picture.
    Point getTop() const;
    Point getCentre() const;
    /// The node whose area receives taps.
    Node* getTouchNode() const { return m_touchNode ? m_touchNode.get() : m_spr.get(); }

protected:
    /// Called when the tint has changed. `name` is the notification that gives the wall around the city the same tint as its gate.
    virtual void onTinted(const char* /*name*/) {}
    /// Alternates between this colour and the normal one until `doStopShadow` is called.
    void pulse(Color3 color);
    /// Replaces the pictures by those of another layout.
    bool loadLayout(const std::string& name);
    void bindLayout(LayoutBinder& layout) override;
    /// Must be called when a tap has been handled, so that the object soon accepts the next one.
    void finishClick();
    void runTimeline(const std::string& name);

    /// Returns this object's own node in the layer for effects, and creates it if necessary.
    Node* effects();
    /// Adds the particle effects from `name` + `first` to `name` + `last` to `group`. `at` is relative to the plot's corner. Removing the
    /// group ends them.
    void addParticles(CCSafeObject<Node>& group, const std::string& name, int first, int last, Point at);
    void addParticle(CCSafeObject<Node>& group, const std::string& name, Point at);
    static void removeParticles(CCSafeObject<Node>& group);

    CityLayers m_layers;
    CCSafeObject<Node> m_body;  // root node of the object's layout
    CCSafeObject<Node> m_touchNode;
    CCSafeObject<Sprite> m_spr;

private:
    void onCanClick(float seconds);
    void click(float seconds);
    CCSafeObject<Node> m_effects;
    bool m_canClick = true;
};

}
