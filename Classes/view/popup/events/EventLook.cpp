/*
 * Holds the helpers that the events' screens build on: loading layouts, placing images, and
 * wording times and places. The banner functions depend on each other's geometry: `addEventLine`
 * anchors a label at half its height, and `wrapInBanner` relies on that to keep the first line in
 * place.
 */
#include "Classes/view/popup/events/EventLook.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

void useEventPictures(Node* view) { holdSheets(view, {507, 518}); }

bool loadEventDialog(PopupBaseView* view, const char* layout) {
    // The qualified call skips virtual dispatch. Otherwise a view that calls this helper from its
    // own `init` would recurse without end.
    if (!view->PopupBaseView::init()) return false;
    useEventPictures(view);
    view->setContentSize(windowSize());
    return CCBLoadFile(layout, view, view) != nullptr;
}

bool loadEventPage(PopupBaseView* view, const char* layout) {
    view->setShowUItype(HudPage);
    return loadEventDialog(view, layout);
}

bool loadEventRow(Node* row, const char* layout) {
    const Node* root = CCBLoadFile(layout, row, row);
    if (root) row->setContentSize(root->getContentSize());
    return root != nullptr;
}

void openDialog(PopupBaseView* dialog) { popups()->addPopupView(dialog); }

// Any dot counts as the start of an extension: "banner" becomes "banner.png", and "banner.jpg"
// stays as it is. An empty name would become ".png".
std::string eventPicture(const std::string& name) { return name.find('.') == std::string::npos ? name + ".png" : name; }

void showPicture(Node* place, const std::string& frameName, float side, bool mayGrow) {
    place->removeAllChildren();
    place->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(frameName), side, mayGrow));
}

std::string timeUntil(const char* textId, int time) { return lang(textId, CC_SECTOA(std::max(0, time - now()))); }

// Both limits belong to the event. With a start at 100 and an end at 200, time 99 gives one second
// to the start, 200 gives zero seconds left, and 201 gives "".
std::string countdownOf(const ActivityEventObj* event) {
    if (now() < event->startTime) return timeUntil(texts::startsIn, event->startTime);
    return now() <= event->endTime ? timeUntil(texts::timeLeft, event->endTime) : "";
}

std::string placeText(int rank) {
    constexpr int lastTold = 1000;
    return rank < 1 || rank > lastTold ? "1000+" : CC_ITOA(rank);
}

CCLabelZD* addEventLine(Node* parent, const std::string& text, Point position, Color3 color) {
    CCLabelZD* label = CCLabelZD::create(text, 20);
    label->setAnchorPoint(0, 0.5f);
    label->setPosition(position);
    label->setColor(color);
    parent->addChild(label);
    return label;
}

// Anchor, position and text must be set before the call. A centred label at x 196 may extend 176
// to the left and 424 to the right, so it gets twice the smaller, 352. A left-aligned one at x 40
// gets 580.
void wrapInBanner(CCLabelZD* label) {
    constexpr float margin = 20;
    const float x = label->getPositionX(), toRight = bannerWidth - margin - x, height = label->boundingBox().size.height;
    label->setDimensions(label->getFontControl()->getAnchorPoint().x > 0 ? 2 * std::min(x - margin, toRight) : toRight, 0);
    // The label grows equally up and down from its middle, so it is lowered by half the added
    // height: 24 for a growth from 24 to 72.
    label->setPositionY(label->getPositionY() - (label->boundingBox().size.height - height) / 2);
}

Node* createEventBanner(const ActivityEventObj* event, const std::string& text) {
    // The picture shows a gift below this height. The text may rise by `roomAboveName` to stay above it.
    constexpr float lowestText = 233, roomAboveName = 50;
    LuaController* scripts = LuaController::getInstance();
    Node* scripted = scripts->checkActLuaValid(event) ? scripts->createActivityAdCell(event) : nullptr;
    // A script may return a node without children; the standard banner then takes its place.
    if (scripted && scripted->getChildrenCount() > 0) return scripted;
    Node* banner = Node::create();
    Sprite* picture = CCLoadSprite::createSprite("57000_ad1.png");
    picture->setAnchorPoint(0, 0);
    banner->addChild(picture);
    CCLabelZD* name = addEventLine(banner, event->name, Point(324, 280.2f), WHITE);
    name->setAnchorPoint(0.5f, 0.5f);
    CCLabelZD* info = addEventLine(banner, text, Point(324, 244.9f), WHITE);
    // The anchor has to change before `wrapInBanner`, which reads it to choose the width.
    info->setAnchorPoint(0.5f, 0.5f);
    info->setAlignment(TextAlign::Center);
    wrapInBanner(info);
    const float lowest = info->getPositionY() - info->boundingBox().size.height / 2;
    // If the text ends at 209, both labels rise by 24, which keeps their distance. Text that ends
    // at 150 would need 83 but gets 50.
    const float rise = std::clamp(lowestText - lowest, 0.0f, roomAboveName);
    for (CCLabelZD* label : {name, info}) label->setPositionY(label->getPositionY() + rise);
    return banner;
}

}
