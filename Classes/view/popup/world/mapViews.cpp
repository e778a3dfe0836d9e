/*
 * Supplies building blocks for map popups and other views. coverWithMap turns a popup into a
 * full-window map with its own viewport, centring calculates where to put its content, and
 * freezeWorld holds the world map still behind it. The place functions create a node, position it,
 * add it to the parent and return it for further changes.
 */
#include "Classes/view/popup/world/mapViews.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/world/MinimapView.h"

namespace game {

namespace {
constexpr int mapSheet = 19;
}

HFViewport* coverWithMap(PopupBaseView* view, ITouchDelegate* listener, Node* content, Size size) {
    holdSheets(view, {mapSheet});
    view->setShowUItype(HudNone);
    view->removeModelLayer();
    view->setContentSize(windowSize());
    // The tag marks the view as a map popup, whichever class it has.
    view->setTag(MinimapView::popupTag);
    HFViewport* viewport = HFViewport::create();
    // The viewport moves `content`, which is added as its sibling and not as its child.
    viewport->setViewPortTarget(content);
    viewport->setTouchDelegate(listener);
    viewport->setSceneSize(size.width, size.height);
    viewport->setWorldBound({{}, size});
    view->addChild(content);
    view->addChild(viewport);
    return viewport;
}

Point centring(const Node* content, Point point) {
    const Size window = windowSize();
    // The point is scaled first, because the position is in the coordinates of the parent. With a
    // window of 640 x 960, a scale of 0.5 and the point (1000, 400), the result is (320 - 500, 480
    // - 200) = (-180, 280).
    return Point(window.width / 2, window.height / 2) - point * content->getScale();
}

void freezeWorld(bool isFrozen) {
    // Without a world scene there is nothing to freeze, so the call does nothing.
    if (WorldMapView* scene = WorldMapView::instance()) scene->getViewport()->setFreezeMove(isFrozen);
}

Sprite* placeSprite(Node* parent, const std::string& picture, Point position, int zOrder) {
    Sprite* sprite = CCLoadSprite::createSprite(picture);
    sprite->setPosition(position);
    parent->addChild(sprite, zOrder);
    return sprite;
}

NineSlice* placePlate(Node* parent, const std::string& picture, Point position, Size size) {
    NineSlice* plate = CCLoadSprite::createScale9Sprite(picture);
    plate->setPreferredSize(size);
    plate->setPosition(position);
    parent->addChild(plate);
    return plate;
}

CCLabelZD* placeLabel(Node* parent, const std::string& text, Point position, float fontSize, Color3 color, float anchorX) {
    CCLabelZD* label = CCLabelZD::create(text, fontSize);
    label->setColor(color);
    label->setAnchorPoint(anchorX, 0.5f);
    label->setPosition(position);
    parent->addChild(label);
    return label;
}

Sprite* placeBackButton(Node* parent) {
    Sprite* button = placeSprite(parent, "word_button_fanhui.png", {0, 60});
    // The width is known only once the sprite exists. Half of it puts the left edge of the button
    // at the edge of the parent.
    button->setPositionX(button->getContentSize().width / 2);
    return button;
}

std::string loadBanner(const std::string& banner) {
    constexpr int sheetOfBanners = 208;
    CCLoadSprite::doResourceByVekCommonIndex(sheetOfBanners, true);
    // All three conditions must hold for the replacement. Any other banner keeps its name, so "DE"
    // gives "DE.png".
    return (banner == "TW" && data()->playerInfo.regCountry == "CN" && !data()->showCountryFlag ? "CN" : banner) + ".png";
}

}
