#pragma once

#include "tools/art/Mesh.h"
#include "tools/art/Picture.h"

namespace art {

/// A place on a surface.
struct Surface {
    Colour colour;
    double gloss = 0;  // 1 is polished metal, below 0 the surface shines by itself
    double tiltU = 0, tiltV = 0;
};
Surface surfaceAt(const Material& material, double u, double v, const Vec& at, const Vec& normal);

/// From where a model is seen. The camera stands to the lower front, without perspective.
struct View {
    double scale = 1;                 // pixels for a unit
    double originX = 0, originY = 0;  // where the model's (0, 0, 0) lies, from the upper left
    double tilt = 30;                 // how far from above: 0 is level, 90 straight down
    double turn = 0;
    double lines = 1;  // strength of the dark lines
    bool groundShadow = true;
    double frontLight = 0.15;  // how far the sun stands on the camera's side
};

/// The view in which the model just fills a box.
View fitted(const Mesh& mesh, View view, double left, double top, double width, double height);

/// Sun from the upper left with soft shadows, dark lines around shapes.
Picture render(const Mesh& mesh, const View& view, int width, int height);

}
