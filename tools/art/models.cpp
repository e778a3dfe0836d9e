// Shapes that show 3D models.
#include "tools/art/Render.h"
#include "tools/art/Shape.h"

namespace art {
namespace {

/// Returns the rotation of a figure. Figures face the lower left; `facing` turns them to another side of the image.
double spinOf(const Line& line) {
    static const std::map<std::string, double> sides = {{"S", 45},   {"SW", 0},   {"W", -45}, {"NW", -90},
                                                        {"N", -135}, {"NE", 180}, {"E", 135}, {"SE", 90}};
    return line.has("facing") ? sides.at(line.text("facing")) : line.number("spin", 0);
}

/// Paints the model `of=MODEL`. `zoom` is the size of a unit in pixels; `stand` is the position of the model's origin, relative to the
/// shape's size.
void paintModel(const Canvas& c) {
    View view;
    const auto stand = c.line.numbers("stand");
    view.originX = c.left + c.width * (stand.size() > 1 ? stand[0] : 0.5);
    view.originY = c.top + c.height * (stand.size() > 1 ? stand[1] : 0.75);
    view.scale = c.number("zoom", 1.697);
    view.tilt = c.number("tilt", 30);
    view.turn = spinOf(c.line);
    view.lines = c.number("lines", 1);
    view.frontLight = c.number("front", 0.15);
    view.groundShadow = !c.line.has("floating");
    const Mesh mesh = Models(c.recipes, c.number("phase", 0)).build(c.line.text("of"), c.line);
    c.picture.draw(render(mesh, view, c.picture.width(), c.picture.height()), 0, 0);
}

/// Paints the model `of=MODEL` from the front, as large as fits. For icons.
void paintThing(const Canvas& c) {
    const Mesh mesh = Models(c.recipes, c.number("phase", 0)).build(c.line.text("of"), c.line);
    View view;
    view.tilt = c.number("tilt", 20);
    view.turn = c.number("spin", 25) + 360 * c.number("turns", 0);
    view.lines = c.number("lines", 1);
    view.frontLight = 0.75;
    view.groundShadow = false;
    const double rim = c.number("rim", 4);
    view = fitted(mesh, view, c.left + rim, c.top + rim, c.width - 2 * rim, c.height - 2 * rim);
    Picture picture = render(mesh, view, c.picture.width(), c.picture.height());
    picture.outline(c.number("edge", 1), ink);
    c.picture.draw(picture, 0, 0);
}

const ShapeEntry entries[] = {{"model", paintModel}, {"thing", paintThing}};

}
}
