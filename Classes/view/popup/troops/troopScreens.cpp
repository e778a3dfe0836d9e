/*
 * Collects small helpers that screens about buildings, soldiers and traps share: title bars,
 * pictures, counts, a question and a fire effect. The title helpers work through a hidden child
 * node, `LivingTitle`, which keeps the function that writes the title and calls it again on a
 * notification. Because the node is a child of the page, it listens only while the page is on the
 * stage. `showBuildingTitle` is the ready-made case of `keepTitle` for a building.
 */
#include "Classes/view/popup/troops/troopScreens.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/view/guiExt/labelRows.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

namespace {
constexpr int titleTag = 7301;

/// Node in a page that updates the page's title bar.
class LivingTitle : public Node {
public:
    explicit LivingTitle(std::function<void()> write) : m_write(std::move(write)) {}
    void onEnter() override {
        Node::onEnter();
        news()->addObserver(this, &LivingTitle::renew, "msg_collect_soldier_add_power");
    }
    void onExit() override {
        news()->removeAllObservers(this);
        Node::onExit();
    }

private:
    void renew(Object*) {
        // While another page slides over this one, the title bar belongs to that page.
        if (popups()->isOnTop(this) || !popups()->isSliding()) m_write();
    }

    std::function<void()> m_write;
};
}

std::string levelTitle(const FunBuildInfo& building) {
    // Uses "at least", so a building above the configured maximum also gets the marker: with a
    // maximum of 30, levels 30 and 31 both have it.
    const bool isHighest = building.level >= data()->playerMaxParams[playerMaxParams::BuildingLevel];
    return lang(texts::levelText, CC_ITOA(building.level)) + (isHighest ? lang(texts::highestLevelMark) : "");
}

void keepTitle(PopupBaseView* view, std::function<void()> write) {
    // Must come before the `std::move` below, which leaves `write` unusable.
    write();
    // Removes the node of an earlier call, so a page that is entered repeatedly keeps a single
    // listener.
    view->removeChildByTag(titleTag);
    view->addChild(adopt(new LivingTitle(std::move(write))), 0, titleTag);
}

void showBuildingTitle(PopupBaseView* view, int buildingId) {
    // Captures the id and looks the building up at each call, so the title shows the present
    // level. The plain pointer to the page is enough, because the page's own child holds this
    // function.
    keepTitle(view, [view, buildingId] {
        const FunBuildInfo& building = buildings()->getFunbuildById(buildingId);
        // A building without a name leaves the title bar as it is.
        if (!building.name.empty()) view->setTitleName(lang(building.name), levelTitle(building));
    });
}

Sprite* showPictureIn(Node* slot, const std::string& picture, float side) {
    slot->removeAllChildren();
    Sprite* sprite = CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(picture), side);
    sprite->setPosition(slot->getContentSize().width / 2, slot->getContentSize().height / 2);
    slot->addChild(sprite);
    return sprite;
}

void showTrapCount(CCLabelZD* count, CCLabelZD* room) {
    constexpr float gap = 4;
    count->setString(CC_CMDITOA(armies()->getFortTotalCount()));
    room->setString("/" + CC_CMDITOA(armies()->getMaxNumByType(ArmyController::Traps)));
    // Has to follow both `setString` calls, because the place of the maximum depends on the width
    // of the count.
    placeAfter(room, count, gap);
}

std::string dismissalQuestion(const std::string& kind, int count, const char* textId) {
    // For "Archer" and 20 the first line is "Archer: 20".
    return kind + ": " + CC_CMDITOA(count) + "\n" + lang(textId);
}

void addTrapFire(Node* parent, Point position) {
    constexpr int firstFlame = 2, lastFlame = 6;
    // Adds the five particles numbered 2 to 6 at the same position; one that cannot be created is
    // skipped.
    for (int flame = firstFlame; flame <= lastFlame; ++flame)
        if (Node* fire = ParticleController::createParticle("WeaponsFire_Wood_" + CC_ITOA(flame), position)) parent->addChild(fire);
}

}
