// Pictures taken of models.
#include "tools/art/Render.h"
#include "tools/art/Shape.h"

namespace art {
namespace {

/// of=MODEL; `zoom` is the size of a unit in pixels, `stand` where the model's origin lies, as shares of the picture.
void paintModel(const Canvas& c) {
    View view;
    const auto stand = c.line.numbers("stand");
    const double left = (c.picture.width() - c.width) / 2, top = (c.picture.height() - c.height) / 2;
    view.originX = left + c.width * (stand.size() > 1 ? stand[0] : 0.5);
    view.originY = top + c.height * (stand.size() > 1 ? stand[1] : 0.75);
    view.scale = c.number("zoom", 1.697);
    view.tilt = c.number("tilt", 30);
    view.turn = c.number("spin", 0);
    view.lines = c.number("lines", 1);
    view.frontLight = c.number("front", 0.15);
    view.groundShadow = !c.line.has("floating");
    const Mesh mesh = Models(c.recipes).build(c.line.text("of"));
    c.picture.draw(render(mesh, view, c.picture.width(), c.picture.height()), 0, 0);
}

const ShapeEntry entry{"model", paintModel};

}
}
