/*
 * Builds particle systems from property lists, with images that are looked up by the file name in
 * the list. Most functions only check that the shared sprite sheet is loaded and give up
 * otherwise, so `initParticle` has to run before them; `createFightingParticle` calls it itself.
 * `createParticle` prefers a given description to the file, and turns to the default particles if
 * it finds no description or no image.
 */
#include "Classes/Ext/ParticleController.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "engine/device/Files.h"
#include "engine/device/PropertyList.h"

namespace game {

namespace {
constexpr const char* sheet = "World/Particle.plist";
constexpr const char* defaultName = "defaultParticle";

bool isReady() { return FrameCache::shared()->isSheetLoaded(sheet); }

std::string fileOf(const std::string& name) { return "particle/" + name + ".plist"; }
}

SelfParticle* SelfParticle::create(const Dictionary* description, SpriteFrame* frame) {
    auto* system = initialised(new SelfParticle);
    system->initWithDictionary(description);
    system->setPositionType(PositionType::Relative);
    system->setSpriteFrame(frame);
    return system;
}

void ParticleController::initParticle() {
    if (!isReady()) FrameCache::shared()->addSheet(sheet);
}

ParticleSystem* ParticleController::createParticle(const std::string& name, Point position, int maximum, Dictionary* description) {
    if (!isReady()) return nullptr;
    Ref<Dictionary> list = description;
    if (!list && Files::shared()->isFileExist(fileOf(name))) list = PropertyList::readFile(fileOf(name));
    SpriteFrame* frame = list ? CCLoadSprite::getSF(list->stringForKey("textureFileName")) : nullptr;
    if (!frame) {
        log::warning("missing particles %s", name.c_str());
        // Without the comparison, missing default particles would make this function and
        // `createDefaultParticle` call each other endlessly.
        return name == defaultName ? nullptr : createDefaultParticle();
    }
    // `list` cannot be null here, because a frame is looked up only if there is a list. The limit
    // has to be written before `create` reads the list. If the caller passed a description, the
    // entry remains in it.
    if (maximum > 0) list->setString(std::to_string(maximum), "maxParticles");
    ParticleSystem* system = SelfParticle::create(list, frame);
    system->setPosition(position);
    return system;
}

ParticleSystem* ParticleController::createDefaultParticle() { return createParticle(defaultName); }

ParticleBatch* ParticleController::createParticleBatch(ParticleSystem*) {
    return isReady() ? ParticleBatch::createWithTexture(CCLoadSprite::loadResource("defaultParticle.png")->getTexture()) : nullptr;
}

ParticleSystem* ParticleController::createParticleForLua(const std::string& name) {
    // Here `name` includes the folder, whereas `fileOf` adds "particle/" to the names that the
    // other functions receive.
    if (!isReady() || !Files::shared()->isFileExist(name + ".plist")) return nullptr;
    Dictionary* list = PropertyList::readFile(name + ".plist");
    return list ? SelfParticle::create(list, CCLoadSprite::loadResource(list->stringForKey("textureFileName"))) : nullptr;
}

ParticleSystem* ParticleController::createFightingParticle(const std::string& name, float duration, Point position,
                                                           bool removeWhenFinished) {
    if (!Files::shared()->isFileExist(fileOf(name))) return nullptr;
    // Runs after the check of the file, so that an unknown name does not load the sheet.
    initParticle();
    ParticleSystem* system = ParticleSystem::create(fileOf(name));
    system->setDuration(duration);
    system->setPosition(position);
    system->setAutoRemoveOnFinish(removeWhenFinished);
    return system;
}

}
