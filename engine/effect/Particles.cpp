#include "engine/effect/Particles.h"

namespace engine {

struct ParticleSystem::State {
    Ref<Texture> texture;
    BlendFunc blend;
    PositionType positionType = PositionType::Free;
    float duration = endless, rate = 10, life = 1, lifeVar = 0, speed = 0, speedVar = 0, angle = 90, angleVar = 0;
    float startSize = 30, startSizeVar = 0, endSize = 30;
    unsigned total = 0;
    Point posVar, gravity;
    Color4F start, startVar{0, 0, 0, 0}, end, endVar{0, 0, 0, 0};
    bool autoRemove = false, active = true;
};

ParticleSystem* ParticleSystem::create(const std::string&) { return initialised(new ParticleSystem); }

ParticleSystem* ParticleSystem::createWithDictionary(const Dictionary* description) {
    auto* system = initialised(new ParticleSystem);
    system->initWithDictionary(description);
    return system;
}

ParticleSystem::ParticleSystem() : m_state(new State) {}
ParticleSystem::~ParticleSystem() = default;
bool ParticleSystem::initWithDictionary(const Dictionary*) { return true; }

void ParticleSystem::setTexture(Texture* texture) { m_state->texture = texture; }
void ParticleSystem::setSpriteFrame(SpriteFrame* frame) { m_state->texture = frame ? frame->getTexture() : nullptr; }
Texture* ParticleSystem::getTexture() const { return m_state->texture; }
void ParticleSystem::setBlendFunc(BlendFunc blend) { m_state->blend = blend; }
BlendFunc ParticleSystem::getBlendFunc() const { return m_state->blend; }
void ParticleSystem::setPositionType(PositionType type) { m_state->positionType = type; }
void ParticleSystem::setDuration(float seconds) { m_state->duration = seconds; }
float ParticleSystem::getDuration() const { return m_state->duration; }
void ParticleSystem::setTotalParticles(unsigned count) { m_state->total = count; }
unsigned ParticleSystem::getTotalParticles() const { return m_state->total; }
void ParticleSystem::setEmissionRate(float perSecond) { m_state->rate = perSecond; }
float ParticleSystem::getEmissionRate() const { return m_state->rate; }
void ParticleSystem::setPosVar(Point variance) { m_state->posVar = variance; }
Point ParticleSystem::getPosVar() const { return m_state->posVar; }
void ParticleSystem::setLife(float seconds) { m_state->life = seconds; }
void ParticleSystem::setLifeVar(float seconds) { m_state->lifeVar = seconds; }
void ParticleSystem::setSpeed(float speed) { m_state->speed = speed; }
void ParticleSystem::setSpeedVar(float speed) { m_state->speedVar = speed; }
void ParticleSystem::setAngle(float degrees) { m_state->angle = degrees; }
void ParticleSystem::setAngleVar(float degrees) { m_state->angleVar = degrees; }
void ParticleSystem::setGravity(Point gravity) { m_state->gravity = gravity; }
void ParticleSystem::setStartSize(float size) { m_state->startSize = size; }
void ParticleSystem::setStartSizeVar(float size) { m_state->startSizeVar = size; }
void ParticleSystem::setEndSize(float size) { m_state->endSize = size; }
void ParticleSystem::setStartColor(Color4F color) { m_state->start = color; }
Color4F ParticleSystem::getStartColor() const { return m_state->start; }
void ParticleSystem::setStartColorVar(Color4F color) { m_state->startVar = color; }
void ParticleSystem::setEndColor(Color4F color) { m_state->end = color; }
Color4F ParticleSystem::getEndColor() const { return m_state->end; }
void ParticleSystem::setEndColorVar(Color4F color) { m_state->endVar = color; }
void ParticleSystem::setAutoRemoveOnFinish(bool remove) { m_state->autoRemove = remove; }
bool ParticleSystem::isAutoRemoveOnFinish() const { return m_state->autoRemove; }

void ParticleSystem::stopSystem() { m_state->active = false; }
void ParticleSystem::resetSystem() { m_state->active = true; }
bool ParticleSystem::isActive() const { return m_state->active; }
unsigned ParticleSystem::getParticleCount() const { return 0; }
void ParticleSystem::update(float) {}
void ParticleSystem::onEnter() { Node::onEnter(); }
void ParticleSystem::draw(Renderer&) {}

ParticleBatch* ParticleBatch::createWithTexture(Texture* texture, unsigned) {
    auto* batch = initialised(new ParticleBatch);
    batch->m_texture = texture;
    return batch;
}

ParticleBatch* ParticleBatch::create(const std::string& path, unsigned) {
    return createWithTexture(TextureCache::shared()->addImage(path));
}

}
