/*
 * Simulates particle effects on the CPU and draws each particle as one textured quad. Settings
 * come from a property list or the setters and live in `State`, beside the living particles. Once
 * the node has entered a scene, `update` moves the particles, emits new ones and ends the effect,
 * while `draw` only reads them. A particle is kept in the emitter's own axes, together with the
 * emitter's position at its birth, so that drawing can make up for later movement of the emitter.
 */
#include "engine/effect/Particles.h"

#include <GLES2/gl2.h>

#include <random>

#include "engine/base/Dictionary.h"
#include "engine/base/colorOf.h"
#include "engine/device/Files.h"
#include "engine/device/PropertyList.h"
#include "engine/render/Quads.h"

namespace engine {

namespace {

constexpr unsigned mostParticles = 5000;
// Adds the particle's colour to the picture behind it, so overlapping particles grow brighter.
// This is the default; "normal" in a property list replaces it.
constexpr BlendFunc light{GL_ONE, GL_ONE};

/// Returns a random number from −1 to 1. A separate generator keeps effects from changing the random numbers of the game.
float chance() {
    static std::minstd_rand generator;
    // The generator gives numbers from 1 to its maximum, so the quotient lies between 0 and 1 and
    // is then stretched to −1 to 1. The seed is the default one, so each run draws the same
    // sequence.
    return static_cast<float>(generator()) / static_cast<float>(std::minstd_rand::max()) * 2 - 1;
}

// A value of 40 with a variance of 10 gives 30 to 50. Without a variance no random number is used
// up.
float vary(float value, float variance) { return variance == 0 ? value : value + variance * chance(); }

// Sums and products are not clamped, because a colour change per second can have negative parts.
Color4F operator+(Color4F a, Color4F b) { return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a}; }
Color4F operator*(Color4F a, float f) { return {a.r * f, a.g * f, a.b * f, a.a * f}; }

Color4F vary(Color4F color, Color4F variance) {
    // Each part is limited to 0 to 1: 0.9 with a variance of 0.3 gives 0.6 to 1.
    const auto part = [](float value, float by) { return std::min(1.0f, std::max(0.0f, vary(value, by))); };
    return {part(color.r, variance.r), part(color.g, variance.g), part(color.b, variance.b), part(color.a, variance.a)};
}

/// Returns a soft round texture, for effects without an image.
Texture* dot() {
    static const std::string key = "particle dot";
    if (Texture* known = TextureCache::shared()->textureForKey(key)) return known;
    constexpr int size = 32;
    std::vector<std::uint8_t> pixels;
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            // The half pixel measures from the pixel's centre. At x = y = 16 the distance is about
            // 0.044, so the byte below becomes 232; in the corners it exceeds 1, and the share is
            // clamped to 0.
            const float distance = std::hypot(x - size / 2 + 0.5f, y - size / 2 + 0.5f) / (size / 2);
            const float share = std::max(0.0f, 1 - distance);
            // All four channels get the same byte, which is white with premultiplied alpha.
            // Additive blending ignores alpha, so the colour itself has to fade towards the edge.
            pixels.insert(pixels.end(), 4, static_cast<std::uint8_t>(255 * share * share));
        }
    }
    return TextureCache::shared()->addImage(Image::createWithPixels(size, size, std::move(pixels)), key);
}

struct Particle {
    // Both are in the emitter's axes, and `place` is relative to the emitter's position at birth.
    Point place, speed;
    Point birth;  // position of the emitter when the particle was emitted, in the coordinates of `stayingSpace`
    Color4F color, colorChange;
    // The changes of size and colour are per second, as is `spin`, in radians. `life` is the time
    // left in seconds.
    float size, sizeChange;
    float turn, spin;
    float life;
};

}

struct ParticleSystem::State {
    Ref<SpriteFrame> frame;
    BlendFunc blend = light;
    PositionType positionType = PositionType::Free;
    // Times are in seconds and angles in degrees. A rate of 0 means that `getEmissionRate` derives
    // it, and a negative duration never ends.
    float duration = endless, rate = 0, life = 1, lifeVar = 0, speed = 40, speedVar = 0, angle = 90, angleVar = 0, spin = 0, spinVar = 0;
    float startSize = 24, startSizeVar = 0, endSize = 24, endSizeVar = 0;
    unsigned total = 50;
    Point posVar, gravity;
    Color4F start, startVar{0, 0, 0, 0}, end{1, 1, 1, 0}, endVar{0, 0, 0, 0};
    bool autoRemove = false, active = true;

    std::vector<Particle> particles;
    // `elapsed` counts the time spent emitting. `due` is the number of particles owed, including
    // the fraction left over from earlier frames.
    float elapsed = 0, due = 0;

    void emit(Point birth);
    void move(float seconds);
};

void ParticleSystem::State::emit(Point birth) {
    Particle particle;
    // The lower bound matters because the changes below are divided by the life.
    particle.life = std::max(0.01f, vary(life, lifeVar));
    particle.place = Point(vary(0, posVar.x), vary(0, posVar.y));
    // Converts degrees to radians. An angle of 90 points along the positive y axis, so a speed of
    // 40 becomes about (0, 40).
    const float direction = vary(angle, angleVar) * 0.01745329f;
    particle.speed = Point(std::cos(direction), std::sin(direction)) * vary(speed, speedVar);
    particle.birth = birth;
    particle.color = vary(start, startVar);
    // The change leads from the start to the end colour in exactly one life: alpha from 1 to 0 in
    // 2 seconds gives −0.5 per second.
    particle.colorChange = (vary(end, endVar) + particle.color * -1) * (1 / particle.life);
    particle.size = std::max(0.0f, vary(startSize, startSizeVar));
    particle.sizeChange = (std::max(0.0f, vary(endSize, endSizeVar)) - particle.size) / particle.life;
    particle.turn = 0;
    // The minus sign makes a positive spin turn from the y axis towards the x axis, against the
    // direction in which `turn` grows.
    particle.spin = vary(spin, spinVar) * -0.01745329f;
    particles.push_back(particle);
}

void ParticleSystem::State::move(float seconds) {
    for (std::size_t i = 0; i < particles.size();) {
        Particle& particle = particles[i];
        particle.life -= seconds;
        if (particle.life <= 0) {
            // The last particle fills the gap, which avoids moving all the others. The index
            // stays, so that the particle moved here is also updated in this pass. The drawing
            // order may change.
            particle = particles.back();
            particles.pop_back();
            continue;
        }
        // The speed changes before the place. From rest, a gravity of −10 over 0.1 seconds gives a
        // speed of −1 and a step of −0.1.
        particle.speed += gravity * seconds;
        particle.place += particle.speed * seconds;
        particle.color = particle.color + particle.colorChange * seconds;
        particle.size += particle.sizeChange * seconds;
        particle.turn += particle.spin * seconds;
        ++i;
    }
}

// Creating particle systems

ParticleSystem* ParticleSystem::create(const std::string& plist) {
    // A missing file skips the reader and its error. Missing and damaged files both give null,
    // which leads to the small substitute effect instead of a null system.
    const Dictionary* description = Files::shared()->isFileExist(plist) ? PropertyList::readFile(plist) : nullptr;
    return createWithDictionary(description);
}

ParticleSystem* ParticleSystem::createWithDictionary(const Dictionary* description) {
    auto* system = initialised(new ParticleSystem);
    system->initWithDictionary(description);
    return system;
}

ParticleSystem::ParticleSystem() : m_state(new State) {}
ParticleSystem::~ParticleSystem() = default;

namespace {

/// Reads values from the property list of an effect. If the list has no value for a key, the variable keeps its value.
struct Reader {
    const Dictionary& list;
    void read(const char* key, float& value) const {
        if (!list.has(key)) return;
        const float number = list.floatForKey(key);
        // Infinity and NaN are ignored, since one such setting would spread into every particle
        // emitted from it.
        if (std::isfinite(number)) value = number;
    }
    void read(const char* key, Point& value) const {
        if (!list.has(key)) return;
        // The result has two numbers even if the text has fewer, so both indexes exist: "{30}"
        // gives (30, 0).
        const auto numbers = PropertyList::numbers(list.stringForKey(key), 2);
        value = Point(numbers[0], numbers[1]);
    }
    void read(const char* key, Color4F& value) const { value = colorOf(list.stringForKey(key), value); }
};

}

bool ParticleSystem::initWithDictionary(const Dictionary* description) {
    State& state = *m_state;
    // Starting from a fresh state also removes living particles and makes the system active again.
    state = State();
    if (!description) {
        state.total = 12;
        state.speed = 10;
        // A variance of 180 around the default angle of 90 covers all directions. With 12
        // particles and a life of 1 second, 12 are emitted per second.
        state.angleVar = 180;
        state.start = {1, 0.8f, 0.5f, 0.4f};
        state.end = {1, 0.6f, 0.2f, 0};
        return true;
    }
    const Reader reader{*description};
    // A negative number becomes 0 before the conversion to unsigned, which would otherwise turn it
    // into a huge count.
    if (description->has("maxParticles")) setTotalParticles(static_cast<unsigned>(std::max(0, description->intForKey("maxParticles"))));
    if (description->stringForKey("blend") == "normal") state.blend = BlendFunc();
    reader.read("duration", state.duration);
    reader.read("emissionRate", state.rate);
    reader.read("life", state.life);
    reader.read("lifeVar", state.lifeVar);
    reader.read("speed", state.speed);
    reader.read("speedVar", state.speedVar);
    reader.read("angle", state.angle);
    reader.read("angleVar", state.angleVar);
    reader.read("spin", state.spin);
    reader.read("spinVar", state.spinVar);
    reader.read("startSize", state.startSize);
    reader.read("startSizeVar", state.startSizeVar);
    // Must follow the reading of `startSize`: a list without an end size then keeps the size
    // constant, apart from the variances.
    state.endSize = state.startSize;
    reader.read("endSize", state.endSize);
    reader.read("endSizeVar", state.endSizeVar);
    reader.read("startColor", state.start);
    reader.read("startColorVar", state.startVar);
    // Without an end colour, particles keep their start colour and fade out.
    state.end = {state.start.r, state.start.g, state.start.b, 0};
    reader.read("endColor", state.end);
    reader.read("endColorVar", state.endVar);
    reader.read("gravity", state.gravity);
    reader.read("posVar", state.posVar);
    Point position = getPosition();
    reader.read("position", position);
    setPosition(position);
    // A sprite frame of this name takes precedence over a file in "particle". If neither exists,
    // the frame stays null and `getTexture` supplies the round dot.
    const std::string picture = description->stringForKey("textureFileName");
    if (SpriteFrame* frame = FrameCache::shared()->frameByName(picture))
        setSpriteFrame(frame);
    else if (Files::shared()->isFileExist("particle/" + picture))
        setSpriteFrame(SpriteFrame::createWithFile("particle/" + picture));
    return true;
}

void ParticleSystem::setTexture(Texture* texture) {
    m_state->frame = texture ? SpriteFrame::create(texture, Rect({}, texture->getContentSize())) : nullptr;
}
void ParticleSystem::setSpriteFrame(SpriteFrame* frame) { m_state->frame = frame; }
Texture* ParticleSystem::getTexture() const { return m_state->frame ? m_state->frame->getTexture() : dot(); }
void ParticleSystem::setBlendFunc(BlendFunc blend) { m_state->blend = blend; }
BlendFunc ParticleSystem::getBlendFunc() const { return m_state->blend; }
void ParticleSystem::setPositionType(PositionType type) { m_state->positionType = type; }
void ParticleSystem::setDuration(float seconds) { m_state->duration = seconds; }
float ParticleSystem::getDuration() const { return m_state->duration; }
void ParticleSystem::setTotalParticles(unsigned count) { m_state->total = std::min(count, mostParticles); }
unsigned ParticleSystem::getTotalParticles() const { return m_state->total; }
float ParticleSystem::getEmissionRate() const {
    const State& state = *m_state;
    // The derived rate replaces particles about as fast as they die: 50 particles that live 2
    // seconds give 25 per second.
    return state.rate > 0 ? state.rate : static_cast<float>(state.total) / std::max(0.01f, state.life);
}
void ParticleSystem::setPosVar(Point variance) { m_state->posVar = variance; }
void ParticleSystem::setStartColor(Color4F color) { m_state->start = color; }
void ParticleSystem::setAutoRemoveOnFinish(bool remove) { m_state->autoRemove = remove; }

// Emission and movement

void ParticleSystem::stopSystem() { m_state->active = false; }

// Settings stay as they are; only the particles and the emission clock start again.
void ParticleSystem::resetSystem() {
    m_state->particles.clear();
    m_state->elapsed = m_state->due = 0;
    m_state->active = true;
}

bool ParticleSystem::isActive() const { return m_state->active; }
unsigned ParticleSystem::getParticleCount() const { return static_cast<unsigned>(m_state->particles.size()); }

void ParticleSystem::onEnter() {
    Node::onEnter();
    // Schedule the update each time the node enters the scene: a removal with clean-up has stopped the update, but an endless effect must
    // go on when it returns.
    scheduleUpdate();
}

/// Returns the transform from the emitter to the space in which emitted particles stay: the window, the emitter's parent or the emitter
/// itself.
Transform ParticleSystem::stayingSpace() const {
    // With the identity transform, birth and present position are both the origin, so the
    // particles follow the emitter.
    switch (m_state->positionType) {
        case PositionType::Free: return nodeToWorldTransform();
        case PositionType::Relative: return nodeToParentTransform();
        default: return {};
    }
}

void ParticleSystem::update(float seconds) {
    State& state = *m_state;
    // Moving comes before emitting, so new particles are first drawn at their birthplace with
    // their whole life ahead.
    state.move(seconds);
    if (state.active) {
        const Point birth = stayingSpace().apply(Point());
        // At 50 per second, a frame of 0.03 seconds makes 1.5 due: one is emitted and 0.5 carried
        // over. The cap keeps a long frame or a full system from piling up more than `total`.
        state.due = std::min(state.due + seconds * getEmissionRate(), static_cast<float>(state.total));
        for (; state.due >= 1 && state.particles.size() < state.total; --state.due) state.emit(birth);
        state.elapsed += seconds;
        if (state.duration >= 0 && state.elapsed >= state.duration) state.active = false;
    }
    // This has to stay the last step, because the removal may release the last reference to this
    // object.
    if (!state.active && state.particles.empty() && state.autoRemove) removeFromParent();
}

void ParticleSystem::draw(Renderer& renderer) {
    const State& state = *m_state;
    if (state.particles.empty() || getDisplayedOpacity() == 0) return;
    const Transform space = stayingSpace(), back = space.inverted();
    const Point here = space.apply(Point());
    const Color3 tint = getDisplayedColor();
    const auto opacity = static_cast<float>(getDisplayedOpacity());
    Texture* texture = getTexture();
    const Rect pixels = state.frame ? state.frame->getRect() : Rect({}, texture->getContentSize());
    // Height divided by width keeps the picture's proportions; a width of 0 gives a square instead
    // of a division by zero.
    const float shape = pixels.size.width > 0 ? pixels.size.height / pixels.size.width : 1;
    // The texture coordinates are the same for all particles, so they are computed once. The empty
    // rectangle and the colour are replaced for each particle.
    Quad quad = texturedQuad(*texture, pixels, state.frame && state.frame->isRotated(), Rect(), Color4());
    for (const Particle& particle : state.particles) {
        const Point moved = particle.birth - here;
        // `moved` is a difference, so only the linear part of `back` applies, without its
        // translation. If the emitter has gone from x = 100 to 110, it is −10, and the particle
        // stays where it was.
        const Point centre = particle.place + Point(back.a * moved.x + back.c * moved.y, back.b * moved.x + back.d * moved.y);
        const float half = particle.size / 2;
        // `up` is `across` turned by a quarter and scaled by the proportions. A size of 24 with a
        // shape of 0.5 gives a quad 24 wide and 12 high.
        const Point across = Point(std::cos(particle.turn), std::sin(particle.turn)) * half, up = Point(-across.y, across.x) * shape;
        // Without a turn, the order is top left, bottom left, top right, bottom right. It must
        // match the texture coordinates already in the quad.
        const Point corners[] = {centre - across + up, centre - across - up, centre + across + up, centre + across - up};
        const float alpha = std::max(0.0f, particle.color.a) * opacity;
        const auto part = [alpha](float share, int by) {
            // Multiplies the colour by alpha, as the blending expects: a share of 1 with alpha 128
            // and a tint of 255 gives 128. The clamp catches parts that small rounding errors have
            // carried below 0.
            return static_cast<int>(std::max(0.0f, share) * alpha * static_cast<float>(by) / 255);
        };
        const Color4 color(part(particle.color.r, tint.r), part(particle.color.g, tint.g), part(particle.color.b, tint.b),
                           static_cast<int>(alpha));
        for (int i = 0; i < 4; ++i) {
            quad[i].x = corners[i].x;
            quad[i].y = corners[i].y;
            quad[i].color = color;
        }
        renderer.draw(quad, texture, state.blend);
    }
}

// Only the texture is kept; the number has no effect on the batch.
ParticleBatch* ParticleBatch::createWithTexture(Texture* texture, unsigned) {
    auto* batch = initialised(new ParticleBatch);
    batch->m_texture = texture;
    return batch;
}

}
