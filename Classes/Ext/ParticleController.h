#pragma once

#include <string>

#include "Classes/engine.h"
#include "engine/effect/Particles.h"

namespace game {

/// Particles drawn with a frame of a sheet, so that all kinds share one texture. They move with the emitter's parent.
class SelfParticle : public ParticleSystem {
public:
    static SelfParticle* create(const Dictionary* description, SpriteFrame* frame);
};

/// Makes particle systems by name, on the pictures of one shared sheet. Except for `createFightingParticle`, gives null until
/// `initParticle` has run. An unknown name gives the default particle, at (0, 0).
class ParticleController {
public:
    static void initParticle();
    /// A maximum of 0 leaves the file's own; a dictionary takes the place of the file.
    static ParticleSystem* createParticle(const std::string& name, Point position = {}, int maximum = 0, Dictionary* description = nullptr);
    static ParticleSystem* createDefaultParticle();
    static ParticleBatch* createParticleBatch(ParticleSystem* = nullptr);
    static ParticleSystem* createParticleForLua(const std::string& name);
    /// Ends by itself after the duration. Null for an unknown name.
    static ParticleSystem* createFightingParticle(const std::string& name, float duration, Point position, bool removeWhenFinished);
};

}
