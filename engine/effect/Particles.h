#pragma once

#include <memory>
#include <string>

#include "engine/picture/Texture.h"
#include "engine/scene/Node.h"

namespace engine {

class Dictionary;

/// Particle effect, such as fire, glow or sparks, that a property list describes.
///
/// data/particle/README.md explains the keys. A missing or damaged file gives a faint glow; a damaged one also logs an error.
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
    /// Sets whether emitted particles keep their place in the window (`Free`), in the emitter's parent (`Relative`), or move with the
    /// emitter (`Grouped`).
    void setPositionType(PositionType type);
    /// Sets how long particles are emitted, in seconds. With `endless`, they are emitted until `stopSystem`.
    void setDuration(float seconds);
    float getDuration() const;
    void setTotalParticles(unsigned count);
    unsigned getTotalParticles() const;
    float getEmissionRate() const;
    void setPosVar(Point variance);
    void setStartColor(Color4F color);
    /// Sets whether the node removes itself from its parent when the last particle has disappeared.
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

/// Parent of particle systems, which gives them a place in the draw order. Any particle system can be added: neither the texture nor the
/// capacity of `createWithTexture` is a limit.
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
