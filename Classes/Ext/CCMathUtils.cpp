/*
 * Supplies repeatable random numbers, angles between points, and the positions of battlefield
 * cells. Both random functions draw from one table through `next`, so each additional call
 * anywhere shifts the results of all later calls.
 */
#include "Classes/Ext/CCMathUtils.h"

#include <algorithm>
#include <cmath>

#include "Classes/Ext/Shorthand.h"
#include "Classes/model/troops/BattleGrid.h"
#include "engine/run/Director.h"

namespace game {

using engine::Point;

namespace {
// The random numbers are a fixed sequence, which all callers share and which begins again at its end.
constexpr float numbers[] = {
    0.264345f, 0.850785f, 0.138896f, 0.427164f, 0.353874f, 0.562798f, 0.949151f, 0.385279f, 0.378017f, 0.329568f, 0.056227f, 0.013966f,
    0.105363f, 0.855198f, 0.576924f, 0.216194f, 0.983759f, 0.762113f, 0.372218f, 0.083540f, 0.802035f, 0.183694f, 0.815112f, 0.001124f,
    0.150490f, 0.635636f, 0.505693f, 0.728626f, 0.233415f, 0.389941f, 0.443564f, 0.662490f, 0.067243f, 0.633309f, 0.435239f, 0.520019f,
    0.532489f, 0.586517f, 0.456822f, 0.010420f, 0.156531f, 0.500948f, 0.642128f, 0.048385f, 0.821868f, 0.396736f, 0.776320f, 0.796946f,
    0.824599f, 0.263745f, 0.832769f, 0.211919f, 0.144649f, 0.579983f, 0.409717f, 0.792660f, 0.966667f, 0.342875f, 0.560973f, 0.614676f,
    0.032192f, 0.006117f, 0.709676f, 0.920764f, 0.277670f, 0.204320f, 0.051673f, 0.016375f, 0.868388f, 0.483528f, 0.962275f, 0.568312f,
    0.806263f, 0.612539f, 0.787252f, 0.426010f, 0.090479f, 0.840467f, 0.225190f, 0.998935f, 0.554062f, 0.515532f, 0.251665f, 0.386756f,
    0.120352f, 0.958589f, 0.548136f, 0.246992f, 0.625711f, 0.664839f, 0.297103f, 0.888626f, 0.594486f, 0.620563f, 0.476433f, 0.133880f,
    0.142103f, 0.067846f, 0.856109f, 0.741456f, 0.598736f, 0.039189f, 0.315993f, 0.273636f, 0.307526f, 0.526353f, 0.074549f, 0.732750f,
    0.130631f, 0.717357f, 0.113735f, 0.700793f, 0.329241f, 0.720800f, 0.537064f, 0.469859f, 0.304304f, 0.311740f, 0.972638f, 0.287396f,
    0.751411f, 0.679742f, 0.206307f, 0.895331f, 0.572511f, 0.086293f, 0.890536f, 0.058520f, 0.460343f, 0.835742f, 0.349061f, 0.606685f,
    0.491891f, 0.268800f, 0.672783f, 0.948083f, 0.691385f, 0.347543f, 0.022649f, 0.939076f, 0.771532f, 0.417091f, 0.899994f, 0.126846f,
    0.358816f, 0.359465f, 0.197962f, 0.949357f, 0.437147f, 0.334296f, 0.879269f, 0.464441f, 0.228805f, 0.096588f, 0.024607f, 0.380015f,
    0.921868f, 0.178433f, 0.241739f, 0.653688f, 0.421933f, 0.990066f, 0.761784f, 0.292546f, 0.542464f, 0.509044f, 0.255555f, 0.735309f,
    0.044521f, 0.934102f, 0.164817f, 0.995562f, 0.188687f, 0.780663f, 0.876411f, 0.448132f, 0.927919f, 0.175825f, 0.676231f, 0.324215f,
    0.650961f, 0.168070f, 0.486315f, 0.368558f, 0.687892f, 0.911234f, 0.107717f, 0.865919f, 0.407235f, 0.905962f, 0.848991f, 0.705109f,
    0.398343f, 0.979786f, 0.750011f, 0.773605f, 0.982219f, 0.153079f, 0.807188f, 0.413216f,
};
constexpr int count = 200;
// `next` wraps at `count`, so a table of another length must not compile.
static_assert(std::size(numbers) == count);

// Advances before it reads. The first call therefore returns the second entry, 0.850785, and the
// first entry follows only at the 200th call.
float next() {
    static int position = 0;
    position = (position + 1) % count;
    return numbers[position];
}
}

// With 10 and 20, the entry 0.850785 gives about 18.508. `from` may be greater than `to`.
float CCMathUtils::getRandom(float from, float to) { return from + (to - from) * next(); }

// The range is widened by 1 so that `to` is as wide as the other values: for 1 to 6, the entry
// 0.850785 gives 6.1047 and thus 6. `floor` keeps this right for negative numbers, where a plain
// cast would round towards 0. `min` guards against float rounding up to `to` + 1.
int CCMathUtils::getRandomInt(int from, int to) {
    return std::min(to, static_cast<int>(std::floor(getRandom(static_cast<float>(from), static_cast<float>(to) + 1))));
}

// The result lies between -180 and 180. `atan2` also copes with points directly above each other.
float CCMathUtils::getAngle(Point from, Point to) { return std::atan2(to.y - from.y, to.x - from.x) * 180 / 3.14159265f; }

Point CCMathUtils::getPosByGrid(BattleGrid& cell) {
    // Writes the limited value back into the caller's cell: 50 becomes 45, which gives x = 1180.
    cell.gridX = std::clamp(cell.gridX, -45, 45);
    // Limits only the returned y, not `gridY`. With a window height of 640 the limit is 260, so
    // `gridY` 120 gives 260 instead of 290.
    const float highest = std::floor(windowSize().height * 0.5f - 60);
    return {cell.gridX * 12.0f + 640, std::min(cell.gridY * 6.0f - 430, highest)};
}

}
