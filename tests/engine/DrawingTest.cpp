/*
 * Checks what nodes draw by reading pixels back from rendered frames. A table pairs node factories
 * with the colours expected at certain points, and one parameterised test builds each node, takes
 * a picture and compares. The tests on `DrawingTest` cover what spans several nodes or frames:
 * joining sprites into draw calls, shaders and their uniforms, render textures, lost contexts,
 * margins and clips. Much of this uses a texture of four coloured squares, red and green above
 * blue and white, so that a flip, turn or crop moves a known colour to a known point. Here y grows
 * upwards, and the window is black where nothing is drawn.
 */
#include <filesystem>

#include "engine/render/Renderer.h"
#include "engine/run/Director.h"
#include "engine/scene/ClipNode.h"
#include "engine/scene/Layer.h"
#include "engine/scene/NineSlice.h"
#include "engine/scene/ProgressTimer.h"
#include "engine/scene/RenderTexture.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite.h"
#include "tests/support/Canvas.h"

namespace engine {

namespace {

constexpr Color4 red{255, 0, 0, 255}, green{0, 255, 0, 255}, blue{0, 0, 255, 255}, white{255, 255, 255, 255}, black{0, 0, 0, 255};

/// A node and the colours that it must show, at points relative to the node's position.
struct Look {
    const char* name;
    // A factory rather than a node, because the table is filled during static initialisation,
    // while the node must be made inside a running test.
    std::function<Node*()> make;
    std::vector<std::pair<Point, Color4>> shows;
};

// GoogleTest prints parameters with this operator, so a failure shows the readable name.
std::ostream& operator<<(std::ostream& out, const Look& look) { return out << look.name; }

Sprite* squares() { return Sprite::createWithTexture(Canvas::squares()); }

// Lets a table entry adjust a fresh sprite within one expression, since `change` returns nothing
// and the sprite is passed on.
template <class Change>
Sprite* squares(Change change) {
    Sprite* sprite = squares();
    change(sprite);
    return sprite;
}

/// Returns the texture of four squares as a frame that is stored turned clockwise, as image packers do to save space.
SpriteFrame* turned() { return SpriteFrame::create(Canvas::squares({blue, red, white, green}), Rect(0, 0, 40, 40), true, {}, {40, 40}); }

/// Returns the texture of four squares as a trimmed frame: the upper right part of an otherwise empty image of 80 × 80 pixels.
SpriteFrame* trimmed() { return SpriteFrame::create(Canvas::squares(), Rect(0, 0, 40, 40), false, {20, 20}, {80, 80}); }

/// Returns an image of 30 × 30 pixels: a red border 10 pixels wide, green corners, a white middle.
SpriteFrame* framed() {
    std::vector<std::uint8_t> pixels;
    for (int y = 0; y < 30; ++y) {
        for (int x = 0; x < 30; ++x) {
            // A pixel in both a side column and a side row is a corner. For example (5, 5) becomes
            // green, (5, 15) lies only in a side column and becomes red, and (15, 15) lies in
            // neither and stays white.
            const bool sideX = x < 10 || x >= 20, sideY = y < 10 || y >= 20;
            const Color4 color = sideX && sideY ? green : sideX || sideY ? red : white;
            pixels.insert(pixels.end(), {color.r, color.g, color.b, color.a});
        }
    }
    return SpriteFrame::create(Texture::createWithImage(Image::createWithPixels(30, 30, pixels)), Rect(0, 0, 30, 30));
}

NineSlice* slice(Size size) {
    NineSlice* slice = NineSlice::createWithSpriteFrame(framed());
    slice->setContentSize(size);
    return slice;
}

// The midpoint is a fraction of the sprite's size: the place from which a bar grows, or the centre
// of a pie. The rate selects the axis along which a bar grows, so the default {1, 0} makes it grow
// sideways.
ProgressTimer* timer(ProgressTimer::Type type, float percentage, Point midpoint, Point rate = {1, 0}) {
    ProgressTimer* timer = ProgressTimer::create(squares());
    timer->setType(type);
    timer->setPercentage(percentage);
    timer->setMidpoint(midpoint);
    timer->setBarChangeRate(rate);
    return timer;
}

// Children are placed relative to the clip's lower left corner, which lies at `position`. They are
// added in list order, which is also their drawing order as their z is equal.
ClipNode* clip(Size size, Point position, std::initializer_list<Node*> children) {
    ClipNode* clip = ClipNode::create(size);
    clip->setPosition(position);
    for (Node* child : children) clip->addChild(child);
    return clip;
}

// A layer is placed by its lower left corner, not by its middle as a sprite is, so `area.origin`
// can be used directly as the position.
Node* filled(Color4 color, Rect area) {
    ColorLayer* layer = ColorLayer::create(color, area.size.width, area.size.height);
    layer->setPosition(area.origin);
    return layer;
}

// The squares measure 40 × 40 pixels around the node's position, so they reach from -20 to 20, and
// a point such as (22, 0) must already be black. Positive rotation is clockwise: after 90 degrees
// the blue square from the lower left appears at the upper left.
const std::vector<Look> looks = {
    {"a sprite is positioned by its middle",
     [] { return squares(); },
     {{{-10, 10}, red}, {{10, 10}, green}, {{-10, -10}, blue}, {{10, -10}, white}, {{22, 0}, black}}},
    {"flipped left to right", [] { return squares([](Sprite* s) { s->setFlipX(true); }); }, {{{-10, 10}, green}, {{10, -10}, blue}}},
    {"flipped upside down", [] { return squares([](Sprite* s) { s->setFlipY(true); }); }, {{{-10, 10}, blue}, {{10, -10}, green}}},
    {"turned a quarter clockwise", [] { return squares([](Sprite* s) { s->setRotation(90); }); }, {{{-10, 10}, blue}, {{10, 10}, red}}},
    {"a frame stored turned",
     [] { return Sprite::createWithSpriteFrame(turned()); },
     {{{-10, 10}, red}, {{10, 10}, green}, {{-10, -10}, blue}, {{10, -10}, white}}},
    {"a frame without its empty border",
     [] { return Sprite::createWithSpriteFrame(trimmed()); },
     {{{10, 30}, red}, {{30, 10}, white}, {{-10, -10}, black}}},
    {"a flipped frame without its empty border",
     [] {
         // Flipping must mirror the empty border as well as the picture. The visible part moves
         // from x = 0..40 to x = -40..0, and its red square, formerly at the left, is now next to
         // the middle.
         Sprite* sprite = Sprite::createWithSpriteFrame(trimmed());
         sprite->setFlipX(true);
         return sprite;
     },
     {{{-10, 30}, red}, {{-30, 10}, white}, {{10, 10}, black}}},
    {"a part of a texture",
     [] { return Sprite::createWithTexture(Canvas::squares(), Rect(20, 0, 20, 20)); },
     {{{-8, 8}, green}, {{8, -8}, green}, {{12, 0}, black}}},
    {"a texture that repeats, of any size",
     [] {
         Texture* texture = Canvas::squares();
         texture->setRepeat(true);
         // The area is three textures wide and starts one texture before the left edge. The point
         // x = -50 is 10 pixels into the sprite, which is texture column -40 + 10 = -30 and wraps
         // to column 10, red in the upper half.
         return Sprite::createWithTexture(texture, Rect(-40, 0, 120, 40));
     },
     {{{-50, 10}, red}, {{-10, 10}, red}, {{30, 10}, red}, {{50, -10}, white}}},
    {"half opacity",
     [] { return squares([](Sprite* s) { s->setOpacity(128); }); },
     {{{-10, 10}, {128, 0, 0, 255}}, {{10, -10}, {128, 128, 128, 255}}}},
    {"a tint",
     [] { return squares([](Sprite* s) {
              // A tint multiplies each channel. Red keeps nothing, as its only channel is
              // multiplied by 0, while white takes on the tint itself.
              s->setColor({0, 128, 255});
          }); },
     {{{-10, 10}, black}, {{10, -10}, {0, 128, 255, 255}}}},
    {"an empty sprite fades its children",
     [] {
         // The holder has no picture of its own, so the grey of the white square can only come
         // from opacity passed down to the child.
         Sprite* holder = Sprite::create();
         holder->addChild(squares());
         holder->setOpacity(128);
         return holder;
     },
     {{{10, -10}, {128, 128, 128, 255}}}},
    {"children of negative z are drawn first",
     [] {
         return squares([](Sprite* s) {
             // Children are placed from the parent's lower left corner, so this layer covers the
             // left half and the next one the right half. With z = -1 it is drawn before the
             // parent, whose red square then hides it; z = 0 is drawn after the parent.
             s->addChild(filled(white, {0, 0, 20, 40}), -1);
             s->addChild(filled(white, {20, 0, 20, 40}), 0);
         });
     },
     {{{-10, 10}, red}, {{10, 10}, white}}},
    {"grey",
     [] { return squares([](Sprite* s) { s->setShader(Shader::gray()); }); },
     {{{-10, 10}, {76, 76, 76, 255}}, {{10, 10}, {150, 150, 150, 255}}, {{10, -10}, white}}},
    {"additive blending",
     [] {
         return squares([](Sprite* s) {
             Sprite* light = squares();
             // (20, 20) is the parent's middle, so both pictures cover each other exactly. The
             // flip puts green over red at the upper left, and adding the two gives yellow.
             light->setPosition(20, 20);
             light->setFlipX(true);
             light->setBlendFunc({770, 1});
             s->addChild(light);
         });
     },
     {{{-10, 10}, {255, 255, 0, 255}}}},
    {"opacity from a second texture",
     [] {
         Texture* texture = Canvas::squares({white, white, white, white});
         // Every square here has full alpha, so the opacity has to be taken from the colour: white
         // stays visible, and black makes the picture transparent, which shows the black window.
         texture->setAlphaTexture(Canvas::squares({white, black, black, white}));
         return Sprite::createWithTexture(texture);
     },
     {{{-10, 10}, white}, {{10, 10}, black}, {{10, -10}, white}}},

    {"a large nine-slice keeps its edges",
     [] {
         // The borders stay 10 pixels wide at any larger size. The left edge is at x = -50, so x =
         // -45 is in the border, while x = -35 is beyond it and belongs to the stretched middle.
         return slice({100, 60});
     },
     {{{-45, 25}, green}, {{45, -25}, green}, {{-35, 25}, red}, {{-45, 15}, red}, {{-35, 15}, white}, {{35, -15}, white}}},
    {"a small nine-slice shrinks its edges",
     [] {
         // Two borders of 10 pixels do not fit into 10 pixels, so they must shrink instead of
         // sticking out: the corners are still green 2 pixels inside the edge, and x = -7 and x =
         // 7 remain black.
         return slice({10, 10});
     },
     {{{-3, 3}, green}, {{3, -3}, green}, {{-7, 0}, black}, {{7, 0}, black}}},
    {"a nine-slice without width shows nothing",
     [] {
         return slice({0, 30});
     },
     {{{0, 0}, black}, {{-1, 0}, black}}},
    {"single insets",
     [] {
         NineSlice* node = slice({100, 30});
         // The left 20 columns now keep their size, so x = -35, which is 15 pixels from the left
         // edge, shows column 15, white. With no right inset, the last 10 columns, all red at this
         // height, are stretched over the remaining 80 pixels.
         node->setInsetLeft(20);
         node->setInsetRight(0);
         return node;
     },
     {{{-35, 0}, white}, {{45, 0}, red}}},
    {"a nine-slice of a frame without its empty border",
     [] {
         // The insets count in the untrimmed image of 80 × 80 pixels, whose empty part must take
         // up room too. Columns 40 to 60 stretch from 20 to 60 pixels, as 40 on the left and 20 on
         // the right are fixed. Red therefore covers x = -20..40 and green x = 40..60, while x =
         // -30 falls into the empty part.
         NineSlice* node = NineSlice::createWithSpriteFrame(trimmed(), Rect(40, 20, 20, 20));
         node->setContentSize(120, 80);
         return node;
     },
     {{{-10, 30}, red}, {{50, 30}, green}, {{-30, 30}, black}, {{-10, -10}, black}}},

    {"a bar from the left",
     [] {
         return timer(ProgressTimer::Type::Bar, 50, {0, 0});
     },
     {{{-10, 10}, red}, {{-10, -10}, blue}, {{3, 10}, black}}},
    {"a bar from above",
     [] {
         // A quarter of 40 pixels is 10, and the bar hangs from the top edge at y = 20, so y = 15
         // is visible and y = 5 is not.
         return timer(ProgressTimer::Type::Bar, 25, {0, 1}, {0, 1});
     },
     {{{-10, 15}, red}, {{10, 15}, green}, {{-10, 5}, black}}},
    {"a quarter of a pie",
     [] {
         // A pie starts at the top and fills clockwise, so the first quarter is exactly the green
         // square.
         return timer(ProgressTimer::Type::Radial, 25, {0.5f, 0.5f});
     },
     {{{10, 10}, green}, {{10, -5}, black}, {{-10, 10}, black}}},
    {"most of a pie",
     [] {
         // 80 percent is 288 degrees, which leaves a gap of 72 degrees to the left of the top. The
         // point (-3, 15) is only about 11 degrees from the top and so lies in the gap.
         return timer(ProgressTimer::Type::Radial, 80, {0.5f, 0.5f});
     },
     {{{10, 10}, green}, {{10, -10}, white}, {{-10, -10}, blue}, {{-3, 15}, black}}},
    {"an empty pie",
     [] {
         return timer(ProgressTimer::Type::Radial, 0, {0.5f, 0.5f});
     },
     {{{1, 10}, black}}},

    {"nested clips are intersected, and later children stay clipped",
     [] {
         // The inner clip spans x = 10..110 and y = 10..30, and the outer one cuts it off at x =
         // 40. The blue strip comes after the inner clip, so it shows that the outer area is in
         // force again: visible at (20, 2), hidden at (45, 2).
         return clip({40, 40}, {}, {clip({100, 20}, {10, 10}, {filled(red, {0, 0, 200, 200})}), filled(blue, {0, 0, 200, 5})});
     },
     {{{20, 20}, red}, {{5, 20}, black}, {{20, 35}, black}, {{45, 20}, black}, {{20, 2}, blue}, {{45, 2}, black}}},
    {"a clip without width hides everything",
     [] {
         // An empty area must hide everything and not count as "no clip".
         return clip({0, 40}, {}, {filled(red, {-50, -50, 100, 100})});
     },
     {{{0, 10}, black}, {{-1, 10}, black}}},
    {"a scaled clip",
     [] {
         // The clip area scales with its node, from 20 to 40 pixels, so x = 35 is inside and x =
         // 45 is outside.
         ClipNode* node = clip({20, 20}, {}, {filled(red, {0, 0, 100, 100})});
         node->setScale(2);
         return node;
     },
     {{{35, 35}, red}, {{45, 35}, black}}},
};

class LookTest : public Canvas, public testing::WithParamInterface<Look> {};

TEST_P(LookTest, NodesShowTheExpectedColours) {
    Node* node = GetParam().make();
    // Added to the present position instead of replacing it, so that a factory may place its node
    // itself.
    node->setPosition(node->getPosition() + Point(100, 100));
    scene()->addChild(node);
    shoot();
    for (const auto& [point, color] : GetParam().shows)
        EXPECT_TRUE(isNear(at(point + Point(100, 100)), color))
            << at(point + Point(100, 100)) << " instead of " << color << " at " << point.x << ", " << point.y;
}

INSTANTIATE_TEST_SUITE_P(Nodes, LookTest, testing::ValuesIn(looks));

}

// Inside this fixture and its tests, `squares()` finds the inherited `Canvas::squares()`, which
// gives a texture, and not the sprite helpers above.
class DrawingTest : public Canvas {
public:
    static Renderer& renderer() { return *Director::getInstance()->getRenderer(); }
    Sprite* add(Texture* texture, Point place, Node* parent = nullptr) {
        Sprite* sprite = Sprite::createWithTexture(texture);
        sprite->setPosition(place);
        (parent ? parent : scene())->addChild(sprite);
        return sprite;
    }
    // The statistics are read only after frames have run, so that they describe the scene as it is
    // now.
    int drawCalls() {
        frames();
        return renderer().statistics().drawCalls;
    }
};

// Nodes stay in the scene, so each expected count includes all that was added before.
TEST_F(DrawingTest, ConsecutiveSpritesOfEqualStateAreJoined) {
    const Ref<Texture> one = squares(), other = squares();
    for (int i = 0; i < 3; ++i) {
        // Neither the different rotations nor a batch made for another texture may split the call:
        // what counts is the texture that the sprite itself uses.
        Node* group = i < 2 ? Node::create() : SpriteBatch::createWithTexture(other);
        group->setRotation(static_cast<float>(10 * i));
        scene()->addChild(group);
        add(one, {100, 100}, group);
    }
    EXPECT_EQ(drawCalls(), 1);

    ClipNode* clip = ClipNode::create({200, 200});
    scene()->addChild(clip);
    add(one, {100, 100}, clip);
    add(one, {300, 300});
    EXPECT_EQ(drawCalls(), 1) << "an image that its clip leaves whole joins the others";
    // This sprite spans x = 180..220 and is cut by the clip's edge at x = 200, so it costs one
    // call more.
    add(one, {200, 100}, clip);
    EXPECT_EQ(drawCalls(), 2);

    add(other, {300, 300});
    add(other, {300, 300})->setBlendFunc({0x0302, 0x0303});
    EXPECT_EQ(drawCalls(), 3) << "GL_SRC_ALPHA and GL_ONE mean the same for premultiplied images";
    // Adding colours and the grey shader are each a state of their own, which makes two more
    // calls.
    add(other, {300, 300})->setBlendFunc({1, 1});
    add(other, {300, 300})->setShader(Shader::gray());
    EXPECT_EQ(drawCalls(), 5);
    // If this sprite were drawn, it would need a sixth call, because the sprite before it has
    // another texture and shader.
    add(one, {-100, 300});
    EXPECT_EQ(drawCalls(), 5) << "images outside the window are not drawn";
}

TEST_F(DrawingTest, ManySpritesNeedSeveralDrawCalls) {
    const Ref<Texture> texture = squares();
    for (int i = 0; i < 20000; ++i) add(texture, {100, 100});
    // The last of 20,001 sprites stands alone at another place, so its red pixel proves that what
    // did not fit into the first call is drawn as well.
    add(texture, {500, 500});
    shoot();
    EXPECT_EQ(renderer().statistics().drawCalls, 2);
    EXPECT_TRUE(isNear(at({490, 510}), {255, 0, 0, 255}));
}

TEST_F(DrawingTest, BatchStylesApplyToTheirSprites) {
    auto* batch = SpriteBatch::createWithTexture(squares());
    // The batch's shader is used by sprites without one of their own. The second sprite asks for
    // the normal shader and keeps it, and the third is outside the batch.
    batch->setShader(Shader::gray());
    scene()->addChild(batch);
    add(squares(), {100, 100}, batch);
    add(squares(), {200, 100}, batch)->setShader(Shader::normal());
    add(squares(), {300, 100});
    shoot();
    EXPECT_TRUE(isNear(at({90, 110}), {76, 76, 76, 255}));
    EXPECT_TRUE(isNear(at({190, 110}), {255, 0, 0, 255}));
    EXPECT_TRUE(isNear(at({290, 110}), {255, 0, 0, 255}));
}

TEST_F(DrawingTest, ShadersReceiveUniformsTimeAndSecondTexture) {
    Shader* shader = Shader::create("test values", "uniform vec4 tint; uniform mat4 mix; void main() { gl_FragColor = mix * tint; }");
    // This matrix swaps red and green. It is symmetric, so the order of rows and columns does not
    // matter. A tint of (1, 0, 1) comes out as (0, 1, 1).
    shader->setUniform("mix", {0, 1, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1});
    /// Sprite that sets a uniform of the shared shader just before it is drawn.
    struct Tinted : Sprite {
        Color4F tint;
        void draw(Renderer& renderer) override {
            // Both sprites share one shader, so each must be drawn with the value set just before
            // it. If the renderer joined them or read the uniform later, both would show the same
            // colour.
            getShader()->setUniform("tint", {tint.r, tint.g, tint.b, 1});
            Sprite::draw(renderer);
        }
    };
    for (const float share : {0.0f, 1.0f}) {
        auto* sprite = new Tinted;
        sprite->autorelease();
        sprite->initWithTexture(squares());
        sprite->tint = {share, 0, 1, 1};
        sprite->setShader(shader);
        sprite->setPosition(100 + share * 100, 100);
        scene()->addChild(sprite);
    }
    Shader* second =
        Shader::create("test second", "void main() { gl_FragColor = texture2D(u_texture1, v_texCoord) * step(5.0, u_time); }")->clone();
    second->setSecondTexture(squares({Color4(BLUE), Color4(BLUE), Color4(BLUE), Color4(BLUE)}));
    add(squares(), {300, 100})->setShader(second);
    // `advanceTime` takes a difference, so this sets the clock to 10 whatever it showed before.
    // The shader yields nothing until the time reaches 5.
    renderer().advanceTime(10 - renderer().time());
    shoot();
    EXPECT_TRUE(isNear(at({90, 110}), {0, 0, 255, 255})) << at({90, 110});
    EXPECT_TRUE(isNear(at({190, 110}), {0, 255, 255, 255})) << at({190, 110});
    EXPECT_TRUE(isNear(at({290, 110}), {0, 0, 255, 255})) << at({290, 110});
}

TEST_F(DrawingTest, VertexShadersWorkInTheNodesSpace) {
    Shader* shader = Shader::create("test moving", "void main() { gl_FragColor = v_color * picture(v_texCoord); }",
                                    "void main() { gl_Position = u_matrix * vec4(a_position.x + 50.0, a_position.y, 0.0, 1.0);"
                                    " v_texCoord = a_texCoord; v_color = a_color; }");
    Sprite* sprite = add(squares(), {100, 100});
    // The shader moves the picture by 50 units before the matrix is applied, and the scale turns
    // them into 100 pixels. The centre goes from x = 100 to 200, so (180, 120) is red; a shift of
    // 50 window pixels would put green there.
    sprite->setScale(2);
    sprite->setShader(shader);
    shoot();
    EXPECT_TRUE(isNear(at({180, 120}), {255, 0, 0, 255}));
    EXPECT_TRUE(isNear(at({100, 100}), {0, 0, 0, 255}));
}

TEST_F(DrawingTest, BrokenShadersDrawLikeTheNormalOne) {
    // The error must be announced before the shader is created.
    expectError("test broken does not compile");
    add(squares(), {100, 100})->setShader(Shader::create("test broken", "void main() { gl_FragColor = nothing; }"));
    shoot();
    EXPECT_TRUE(isNear(at({90, 110}), {255, 0, 0, 255}));
}

TEST_F(DrawingTest, RenderTexturesKeepWhatIsDrawnAndErased) {
    scene()->addChild(ColorLayer::create(Color4(GREEN)));
    RenderTexture* cover = RenderTexture::create(200, 100);
    cover->setPosition(200, 200);
    scene()->addChild(cover);
    cover->clear(0, 0, 0, 1);
    ColorLayer* hole = ColorLayer::create(Color4(WHITE), 50, 50);
    // The source contributes nothing, and the opaque white layer removes what lies below it, so
    // drawing it punches a transparent hole.
    hole->setBlendFunc({0, 0x0303});
    cover->drawNode(hole);
    Sprite* picture = Sprite::createWithTexture(squares());
    picture->setPosition(150, 50);
    cover->drawNode(picture);
    // The finished picture must not depend on the nodes that were drawn into it.
    cover->removeAllChildren();
    shoot();
    // The cover is centred at (200, 200) and spans x = 100..300 and y = 150..250. The hole
    // therefore reaches from (100, 150) to (150, 200) and lets the green layer through.
    EXPECT_TRUE(isNear(at({110, 160}), {0, 255, 0, 255})) << "the hole must be at the lower left";
    EXPECT_TRUE(isNear(at({110, 210}), {0, 0, 0, 255}));
    EXPECT_TRUE(isNear(at({240, 210}), {255, 0, 0, 255})) << "images must be upright";
    EXPECT_TRUE(isNear(at({310, 210}), {0, 255, 0, 255}));

    Image* image = cover->newImage();
    ASSERT_TRUE(image);
    EXPECT_EQ(image->getWidth(), 200);
    EXPECT_EQ(image->getPixels()[3], 255) << "the first pixel is the upper left one";
    // The alpha byte of the first pixel in the bottom row: 99 rows of 200 pixels with 4 bytes
    // each, plus 3. It lies in the hole.
    EXPECT_EQ(image->getPixels()[99 * 200 * 4 + 3], 0);

    cover->getSprite()->setOpacity(128);
    shoot();
    // Black at opacity 128 lets 127/255 of the green layer through.
    EXPECT_TRUE(isNear(at({110, 210}), {0, 127, 0, 255}));
}

TEST_F(DrawingTest, ImagesAreRestoredAfterALostContext) {
    add(squares(), {100, 100});
    add(squares(), {200, 100})->setShader(Shader::gray());
    // The first picture makes sure that texture and shaders have been in use before the context is
    // lost.
    shoot();
    loseContext();
    shoot();
    EXPECT_TRUE(isNear(at({90, 110}), {255, 0, 0, 255}));
    EXPECT_TRUE(isNear(at({190, 110}), {76, 76, 76, 255}));
}

TEST_F(DrawingTest, TheMarginStaysBlack) {
    Director* director = Director::getInstance();
    director->setFrameSize(320, 426, {160, 213});
    // Surface coordinates count from the top: 639 there is 213 from the bottom, the corner of the
    // area inside the margin. Three quarters of the image lie over the margin and must not be
    // seen.
    add(squares(200), director->fromSurface(160, 639));
    shoot();
    EXPECT_TRUE(isNear(at({161, 214}), green)) << "the image's centre is in the lower left corner";
    EXPECT_TRUE(isNear(at({159, 214}), black));
    EXPECT_TRUE(isNear(at({161, 212}), black));
}

/// A worker thread decodes a large image. The window shows the image in a later frame, but drawing to a texture waits for it.
TEST_F(DrawingTest, LargeImagesAreDrawnToWindowAndTextures) {
    // The process number keeps test processes that run at the same time from sharing the file.
    const std::string file = testing::TempDir() + "large" + std::to_string(getpid()) + ".png";
    std::vector<std::uint8_t> pixels(200 * 200 * 4, 255);
    // Clears green and blue of every pixel, which leaves opaque red.
    for (std::size_t i = 1; i < pixels.size(); i += 4) pixels[i] = pixels[i + 1] = 0;
    ASSERT_TRUE(Image::createWithPixels(200, 200, pixels)->saveToFile(file));
    add(TextureCache::shared()->addImage(file), {100, 100});
    shoot();
    EXPECT_TRUE(isNear(at({100, 100}), red));

    // Without this the sprite below would get the image that is already decoded, and the waiting
    // would not be tested.
    TextureCache::shared()->removeTextureForKey(file);
    RenderTexture* cover = RenderTexture::create(100, 100);
    cover->drawNode(Sprite::create(file));
    // The sprite is centred on the texture's lower left corner and, at 200 × 200 pixels, covers
    // all of it. The value is the red byte of the lower left pixel, read without a frame in
    // between.
    EXPECT_EQ(cover->newImage()->getPixels()[99 * 100 * 4], 255);
    std::filesystem::remove(file);
}

TEST_F(DrawingTest, IsInsideClipsChecksAllAncestors) {
    ClipNode* outer = ClipNode::create({100, 100});
    ClipNode* inner = ClipNode::create({50, 200});
    Sprite* sprite = Sprite::create();
    scene()->addChild(outer);
    outer->addChild(inner);
    inner->addChild(sprite);
    EXPECT_TRUE(Renderer::isInsideClips(sprite, {40, 40}));
    EXPECT_FALSE(Renderer::isInsideClips(sprite, {60, 40}));
    // The inner clip is 200 high and contains this point; only the outer one excludes it. Hence it
    // counts as inside once the outer clip is switched off.
    EXPECT_FALSE(Renderer::isInsideClips(sprite, {40, 140}));
    outer->setClipping(false);
    EXPECT_TRUE(Renderer::isInsideClips(sprite, {40, 140}));
}

}
