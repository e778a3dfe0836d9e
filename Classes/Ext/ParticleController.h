#pragma once

#include <string>

#include "Classes/engine.h"
#include "engine/effect/Particles.h"

namespace game {

/// Particle system whose particles show an image from a sprite sheet. The particles move with the emitter's parent.
class SelfParticle : public ParticleSystem {
public:
    static SelfParticle* create(const Dictionary* description, SpriteFrame* frame);
};

/// Creates particle systems by name. Without the sprite sheet that `initParticle` loads, all functions except `createFightingParticle`
/// return null. For an unknown name, `createParticle` returns the default particle system.
class ParticleController {
public:
    static void initParticle();
    /// Creates a particle system from the file with this name, or from `description` if that is given. `maximum` limits the number of
    /// particles; 0 keeps the limit from the file.
    static ParticleSystem* createParticle(const std::string& name, Point position = {}, int maximum = 0, Dictionary* description = nullptr);
    static ParticleSystem* createDefaultParticle();
    static ParticleBatch* createParticleBatch(ParticleSystem* = nullptr);
    static ParticleSystem* createParticleForLua(const std::string& name);
    /// `duration` is in seconds; −1 means endless. Returns null if the name is unknown.
    static ParticleSystem* createFightingParticle(const std::string& name, float duration, Point position, bool removeWhenFinished);
};

}
