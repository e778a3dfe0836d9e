#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// Layers over the whole city, in the map's own space, for what must not hide behind buildings.
struct CityLayers {
    CCSafeObject<Node> plates, levels;  // apart, so that all plates are drawn at once, and then all numbers
    CCSafeObject<Node> effects;         // sparks, rising texts
    CCSafeObject<Node> badges;          // what a building works on, and buttons
};

/// A thing on the city's map that can be tapped. It stands in a place of the city's layout, and its pictures come from a
/// layout of its own, so that the order of the places decides what hides what.
class CityNode : public CCAniNode, public LayoutOwner {
public:
    void setLayers(const CityLayers& layers) { m_layers = layers; }
    /// Takes away what it has put into the layers. To be called before it leaves the map.
    virtual void doBuildDelete();

    // Taps
    virtual bool ccTouchBegan(Touch* touch);
    /// The thing lifts and darkens for a moment; then it acts. A second tap within a third of a second is ignored.
    virtual void ccTouchEnded(Touch* touch);
    virtual void onClickThis() = 0;

    // Looks
    void setGary();
    void setWhite();
    void doPlayShadow();
    void doStopShadow();

    // On the map
    Point getOrigin() const;
    /// The upper middle of its picture.
    Point getTop() const;
    Point getCentre() const;
    /// What a finger has to hit.
    Node* getTouchNode() const { return m_touchNode ? m_touchNode.get() : m_spr.get(); }

protected:
    /// Its tint has changed; the name is that of the notification for pictures that follow it.
    virtual void onTinted(const char* /*name*/) {}
    /// Between this colour and its own, until `doStopShadow`.
    void pulse(Color3 color);
    /// Replaces the pictures.
    bool loadLayout(const std::string& name);
    void bindLayout(LayoutBinder& layout) override;
    /// A tap has been dealt with; the next one counts again soon.
    void finishClick();
    void runTimeline(const std::string& name);

    /// Its own place in the layer of effects, made when needed.
    Node* effects();
    /// Particles named `name` + `first` … `last`, at a place counted from the plot's corner. They end with the group.
    void addParticles(CCSafeObject<Node>& group, const std::string& name, int first, int last, Point at);
    void addParticle(CCSafeObject<Node>& group, const std::string& name, Point at);
    static void removeParticles(CCSafeObject<Node>& group);

    CityLayers m_layers;
    CCSafeObject<Node> m_body;  // the layout's root
    CCSafeObject<Node> m_touchNode;
    CCSafeObject<Sprite> m_spr;

private:
    void onCanClick(float seconds);
    void click(float seconds);
    CCSafeObject<Node> m_effects;
    bool m_canClick = true;
};

}
