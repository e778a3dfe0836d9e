/*
 * Checks that a window pulled to some size takes a nearby size with its starting ratio of 1:2.
 */
#include "player/WindowShape.h"

TEST(WindowShape, WindowKeepsItsAspectRatioWithinLimits) {
    using Pixels = WindowShape::Pixels;
    // A pulled side sets the height, 600 giving 1200; when maximised, the height of 1400 limits
    // the width to 700.
    const struct {
        const char* what;
        Pixels pulled, taken;
    } cases[] = {
        {"side outwards", {600, 800}, {600, 1200}}, {"bottom outwards", {400, 1000}, {500, 1000}},
        {"side inwards", {300, 800}, {300, 600}},   {"maximised", {2000, 1400}, {700, 1400}},
        {"crushed", {15, 20}, {240, 480}},
    };
    for (const auto& each : cases) {
        WindowShape shape({400, 800});
        EXPECT_EQ(shape.follow(each.pulled, {2000, 1400}), each.taken) << each.what;
        EXPECT_EQ(shape.follow(each.taken, {2000, 1400}), each.taken) << each.what << ": a second call changes nothing";
    }
}
