#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// Layers above the whole city, in the map's coordinates, for everything that buildings must not hide.
struct CityLayers {
    /// `levels` contains the buildings' levels and upgrade arrows, `plates` the pictures behind the levels. Separate layers reduce the
    /// number of draw calls.
    CCSafeObject<Node> plates, levels;
    CCSafeObject<Node> effects;  // sparks, rising texts, and the signs of special places
    CCSafeObject<Node> badges;   // signs and buttons above the buildings
};

/// Object on the city's map that can be tapped. It is a child of a place in the city's layout. The order of the places decides which object
/// is in front.
class CityNode : public CCAniNode, public LayoutOwner {
public:
    void setLayers(const CityLayers& layers) { m_layers = layers; }
    /// Removes this object's nodes from the layers. Must be called before the object is removed from the map.
    virtual void doBuildDelete();

    // Handling of taps
    virtual bool ccTouchBegan(Touch* touch);
    /// Lifts and darkens the object for a moment, then calls `onClickThis`. Ignores further taps until shortly after `finishClick`.
    virtual void ccTouchEnded(Touch* touch);
    virtual void onClickThis() = 0;

    // Tint of the object
    void setGary();
    void setWhite();
    void doPlayShadow();
    void doStopShadow();

    // Position of the object on the map
    Point getOrigin() const;
    /// Returns the middle of the object's upper edge.
    Point getTop() const;
    Point getCentre() const;
    /// Returns the node whose area receives taps.
    Node* getTouchNode() const { return m_touchNode ? m_touchNode.get() : m_spr.get(); }

protected:
    /// Called by the public functions that change the tint. `name` is the notification that gives `WallBuild` the same tint.
    virtual void onTinted(const char* /*name*/) {}
    /// Lets the tint alternate between this colour and the normal one until `doStopShadow` is called.
    void pulse(Color3 color);
    /// Loads the object's pictures from this layout, and removes the previous pictures. Returns false if the layout cannot be loaded.
    bool loadLayout(const std::string& name);
    void bindLayout(LayoutBinder& layout) override;
    /// Must be called when a tap has been handled, so that the object soon accepts the next one.
    void finishClick();
    void runTimeline(const std::string& name);

    /// Returns this object's own node in the layer for effects, and creates it if necessary.
    Node* effects();
    /// Adds several particle effects to `group`. Their names consist of `name` and a number from `first` to `last`. `at` is relative to the
    /// plot's corner.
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
