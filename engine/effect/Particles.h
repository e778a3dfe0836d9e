#pragma once

#include <memory>
#include <string>

#include "engine/picture/Texture.h"
#include "engine/scene/Node.h"

namespace engine {

class Dictionary;

/// Many small pictures that fly by the rules of a property list: fire, glow, sparks.
///
/// The list's keys are told in data/particle/README.md. A missing or damaged file gives a quiet glow, with one error
/// line for a damaged one.
class ParticleSystem : public Node {
public:
    enum class PositionType { Free, Relative, Grouped };
    static constexpr float endless = -1;

    static ParticleSystem* create(const std::string& plist);
    static ParticleSystem* createWithDictionary(const Dictionary* description);
    ParticleSystem();
    ~ParticleSystem() override;
    bool initWithDictionary(const Dictionary* description);

    void setTexture(Texture* texture);
    void setSpriteFrame(SpriteFrame* frame);
    Texture* getTexture() const;
    void setBlendFunc(BlendFunc blend);
    BlendFunc getBlendFunc() const;
    /// Whether particles that fly stay in the world, stay in the emitter's parent, or go with the emitter.
    void setPositionType(PositionType type);
    /// Seconds of emission, or `endless`.
    void setDuration(float seconds);
    float getDuration() const;
    void setTotalParticles(unsigned count);
    unsigned getTotalParticles() const;
    float getEmissionRate() const;
    void setPosVar(Point variance);
    void setSpeed(float speed);
    void setStartColor(Color4F color);
    /// Leaves its parent when the last particle is gone.
    void setAutoRemoveOnFinish(bool remove);

    void stopSystem();
    void resetSystem();
    bool isActive() const;
    unsigned getParticleCount() const;
    void update(float seconds) override;
    void onEnter() override;
    void draw(Renderer& renderer) override;

private:
    Transform stayingSpace() const;
    struct State;
    std::unique_ptr<State> m_state;
};

/// A place in the draw order for particle systems; grows, and takes any texture.
class ParticleBatch : public Node {
public:
    static ParticleBatch* createWithTexture(Texture* texture, unsigned capacity = 500);
    Texture* getTexture() const { return m_texture; }
    void setBlendFunc(BlendFunc blend) { m_blend = blend; }
    BlendFunc getBlendFunc() const { return m_blend; }

private:
    Ref<Texture> m_texture;
    BlendFunc m_blend;
};

}
