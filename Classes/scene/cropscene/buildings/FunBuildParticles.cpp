/*
 * Adds particles and small figures to a few building types. They hang in three separate groups,
 * m_ambient for the constant background, m_readySparks for a result that waits and m_brew for the
 * workshop's kettle, so that each can be removed without the others. The forge also has a timer
 * for its sparks, which onShowParticle starts and showReadySparks stops.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "engine/skeleton/Skeleton.h"

// Smoke, sparks and moving parts of some building types, in addition to their layouts.

namespace game {

namespace {
constexpr int temple = 421000;
// The forge sparks for half a second, and a new burst starts every 6 seconds.
constexpr float forgePause = 6, forgeSeconds = 0.5f, productSize = 56;
constexpr Point anvil{96, 70}, kettle{100, 30}, chimneys[] = {{97, 194}, {151, 175}, {189, 148}};

Sprite* bobbing(const std::string& picture) {
    Sprite* icon = CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(picture, true), productSize);
    // Both moves are relative and cancel out, so the icon does not drift however long it repeats.
    icon->runAction(RepeatForever::create(Sequence::create(MoveBy::create(0.5f, {0, 20}), MoveBy::create(0.5f, {0, -20}))));
    return icon;
}
}

void FunBuild::onShowParticle() {
    // Empty the group first, or a repeated call would double the smoke.
    removeParticles(m_ambient);
    if (getType() == temple) {
        addParticles(m_ambient, "Temple_", 1, 8, {100, 130});
        for (float x : {50.0f, 150.0f}) addParticle(m_ambient, "TempleStar", {x, 130});
    } else if (getType() == FUN_BUILD_WORKSHOP) {
        addParticles(m_ambient, "ArmySpray_", 1, 3, {190, 35});
    } else if (getType() == FUN_BUILD_FORGE) {
        addParticle(m_ambient, "SmithyFireLoop_2", anvil);
        for (const Point& chimney : chimneys) addParticles(m_ambient, "Smoke_", 1, 2, chimney);
        // The timer fires for the first time after a full pause, so the first burst is started by
        // hand. It needs m_ambient, which the lines above have filled.
        showForgeFire(0);
        schedule(&FunBuild::showForgeFire, forgePause);
    }
}

void FunBuild::showForgeFire(float) {
    for (int i = 1; i <= 4; ++i) {
        ParticleSystem* sparks = ParticleController::createParticle("SmithyFire_" + std::to_string(i), anvil);
        if (!sparks || !m_ambient) return;
        sparks->setDuration(forgeSeconds);
        // Without this, each burst would leave four dead particle systems in m_ambient.
        sparks->setAutoRemoveOnFinish(true);
        m_ambient->addChild(sparks);
    }
}

void FunBuild::showReadySparks() {
    // Repeated calls keep the sparks that are already there.
    if (m_readySparks) return;
    const Point above(getContentSize().width / 2, 100);
    if (getType() == FUN_BUILD_FORGE) {
        // Put out the fire: the smithy rests until it begins the next piece.
        unschedule(&FunBuild::showForgeFire);
        removeParticles(m_ambient);
        addParticles(m_readySparks, "Smithy_", 1, 3, above);
    } else if (getType() == FUN_BUILD_WORKSHOP) {
        addParticles(m_readySparks, "ManualWorkshop_", 1, 3, kettle);
    } else {
        addParticle(m_readySparks, "unlock", above);
    }
}

/// Shows or hides the steam of the workshop's kettle, and the item that is being brewed.
void FunBuild::showBrewing(bool brewing) {
    // Both cases start from an empty group, so a call for the next item also replaces the picture
    // of the last one.
    removeParticles(m_brew);
    if (!brewing) return;
    addParticles(m_brew, "ManualWorkshop_", 1, 6, kettle + Point(0, 50));
    addParticles(m_brew, "Smoke_", 1, 2, {22, 160});
    if (auto* figure = SkeletonNode::createWithFile("Skeleton/Imperial/lianjingongfang.json", "Vek_Imperial/Vek_Imperial_30.atlas")) {
        figure->setPosition(kettle);
        figure->setAnimation(0, "gongzuo", true);
        // The negative order draws the figure behind the steam.
        m_brew->addChild(figure, -1);
    }
    const QueueInfo* job = QueueController::find(queues()->getMinTimeQidByType(QUEUE_WORKSHOP, ""));
    // Without a job, the steam and the figure stay, but no item floats above them.
    if (!job) return;
    Sprite* product = bobbing(CCCommonUtils::getIcon(std::to_string(QueueController::getItemId(job->key))));
    product->setPosition(kettle + Point(0, 90));
    m_brew->addChild(product);
}

/// Reports once that the city has begun to burn; `CityAir` draws the flames.
void FunBuild::showFire() {
    const bool isBurning = world()->getTime() < data()->cityFireTime;
    // The exchange stores the new state and returns the old one, so the message is sent only on
    // the change from not burning to burning. When the fire ends the flag falls back, and the next
    // fire is reported again.
    if (!std::exchange(m_isActive, isBurning) && isBurning) post("msg_show_city_fire");
}

}
