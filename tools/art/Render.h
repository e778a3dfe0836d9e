#pragma once

#include "tools/art/Mesh.h"
#include "tools/art/Picture.h"

namespace art {

/// Properties of a surface at one position.
struct Surface {
    Colour colour;
    double gloss = 0;  // 0 for a dull surface, 1 for polished metal, negative for a surface that emits light
    double tiltU = 0, tiltV = 0;
};
Surface surfaceAt(const Material& material, double u, double v, const Vec& at, const Vec& normal);

/// View of a model from the front and above, without perspective.
struct View {
    double scale = 1;                 // pixels per unit
    double originX = 0, originY = 0;  // position of the model's (0, 0, 0) in pixels, from the upper left
    double tilt = 30;                 // degrees by which the camera looks down: 0 is level, 90 straight down
    double turn = 0;
    double lines = 1;  // strength of the dark lines around the model's parts; 0 for none
    bool groundShadow = true;
    /// Direction of the sunlight: 0 for light from the left and above, greater values for more light from the front.
    double frontLight = 0.15;
};

/// Returns a view with the scale and origin at which the model just fits into a box.
View fitted(const Mesh& mesh, View view, double left, double top, double width, double height);

/// Renders a model with sunlight from the upper left, soft shadows, and dark lines around its parts.
Picture render(const Mesh& mesh, const View& view, int width, int height);

}
