/*
 * Runs particle systems for set times and checks how many particles live and where they are drawn.
 * The tests build a system from a small description, put it on the scene and let time pass, either
 * through whole frames or by calling update() with an exact step. Counts show when particles are
 * emitted and die, and screen shots show place, size and colour.
 */
#include "engine/base/Dictionary.h"
#include "engine/effect/Particles.h"
#include "engine/scene/Scene.h"
#include "tests/support/Canvas.h"

namespace engine {

/// The particles are white squares of 20 points, which do not move and live for a second, unless a test changes that.
class ParticlesTest : public Canvas {
public:
    // Creates a system at (100, 100) and adds it to the scene. `change` runs after the defaults
    // are set and before the system is created, so it can override each of them.
    ParticleSystem* add(const std::function<void(Dictionary*)>& change = [](Dictionary*) {}) {
        Dictionary* description = Dictionary::create();
        description->setString("5", "maxParticles");
        description->setInteger(0, "speed");
        description->setString("20", "startSize");
        description->setString("ffffffff", "startColor");
        description->setString("ffffffff", "endColor");
        description->setString("normal", "blend");
        change(description);
        ParticleSystem* system = ParticleSystem::createWithDictionary(description);
        system->setTexture(squares({Color4(), Color4(), Color4(), Color4()}));
        system->setPosition(100, 100);
        scene()->addChild(system);
        return system;
    }
    bool isWhite(Point point) const { return isNear(at(point), {255, 255, 255, 255}); }
};

TEST_F(ParticlesTest, EmissionEndsAfterItsDuration) {
    ParticleSystem* system = add([](Dictionary* d) { d->setString("2", "duration"); });
    // The scene owns the system, and this pointer only observes whether it still exists.
    const Weak<ParticleSystem> weak(system);
    system->setAutoRemoveOnFinish(true);
    // Five particles that live for one second mean one every 0.2 seconds, so none exists after
    // 0.1.
    seconds(0.1f);
    EXPECT_EQ(system->getParticleCount(), 0u);
    seconds(1.2f);
    EXPECT_EQ(system->getParticleCount(), 5u);
    EXPECT_TRUE(system->isActive());
    // Now 2.1 seconds have passed. Emission stopped at 2, but the last particles live until about
    // 3.
    seconds(0.8f);
    EXPECT_FALSE(system->isActive());
    EXPECT_GT(system->getParticleCount(), 0u);
    seconds(1);
    EXPECT_FALSE(weak) << "the system must leave with its last particle";
}

TEST_F(ParticlesTest, ParticlesMoveAsDescribed) {
    ParticleSystem* system = add([](Dictionary* d) {
        d->setString("1", "maxParticles");
        d->setInteger(100, "speed");
        d->setString("0", "angle");
        d->setString("{0,-200}", "gravity");
        d->setString("60", "endSize");
        d->setString("ff0000ff", "endColor");
    });
    system->update(1);  // the first second emits one particle
    // Speed changes before place: gravity makes it -200 * 0.5 = -100, which moves the particle by
    // -50 to y = 50, while x reaches 150. Smaller steps would end elsewhere, so the step must stay
    // a single one.
    system->update(0.5f);
    shoot();
    // Halfway through its life the particle is between white and red, and its size between 20 and
    // 60. At 40 points it covers x from 130 to 170, so 168 is inside and 176 outside.
    EXPECT_TRUE(isNear(at({150, 50}), {255, 123, 123, 255}, 8)) << at({150, 50});
    EXPECT_TRUE(isNear(at({168, 50}), {255, 123, 123, 255}, 8)) << "the particle has grown to 40 points";
    EXPECT_TRUE(isNear(at({176, 50}), {0, 0, 0, 255}));
}

TEST_F(ParticlesTest, ThePositionTypeDecidesWhatParticlesFollow) {
    using Type = ParticleSystem::PositionType;
    const struct {
        Type type;
        Point shown;  // where the particle must be after emitter and parent have each moved up by 100
    } cases[] = {{Type::Free, {100, 100}}, {Type::Relative, {100, 200}}, {Type::Grouped, {100, 300}}};
    for (const auto& entry : cases) {
        ParticleSystem* system = add([](Dictionary* d) { d->setString("1", "maxParticles"); });
        Node* parent = Node::create();
        scene()->addChild(parent);
        parent->addChild(system);
        system->setPositionType(entry.type);
        // Scale and rotation must not shift the particle. They keep the middle of the square in
        // place, so the expected points hold.
        system->setScale(0.9f);
        system->setRotation(45);
        system->update(1);
        system->setPosition(100, 200);
        parent->setPosition(0, 100);
        shoot();
        for (const float y : {100, 200, 300})
            EXPECT_EQ(isWhite({100, y}), y == entry.shown.y) << "type " << static_cast<int>(entry.type) << " at " << y;
        // Otherwise the particle of this case would still be visible in the next one.
        parent->removeFromParent();
    }
}

TEST_F(ParticlesTest, EndlessEffectsContinueBackOnStage) {
    // The reference keeps the system alive while it has no parent.
    const Ref<ParticleSystem> system = add();
    seconds(0.5f);
    system->removeFromParent();
    scene()->addChild(system);
    // This is longer than a particle's life, so the five counted here were emitted after the
    // return.
    seconds(1.5f);
    EXPECT_EQ(system->getParticleCount(), 5u);
}

TEST_F(ParticlesTest, MissingFilesGiveAFaintGlow) {
    ParticleSystem* system = ParticleSystem::create("particle/nobody wrote this.plist");
    scene()->addChild(system);
    system->setPosition(300, 300);
    seconds(1);
    shoot();
    // The fallback effect has no fixed look, so the test asks only for some light at the emitter
    // and black 40 points beside it.
    EXPECT_GT(at({300, 300}).r, 20);
    EXPECT_TRUE(isNear(at({340, 300}), {0, 0, 0, 255}));
}

}
