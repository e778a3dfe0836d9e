#pragma once

// Includes the engine and imports its names into namespace game, so that the game uses them without a prefix.

#include <algorithm>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/action/Callback.h"
#include "engine/action/Easing.h"
#include "engine/base/Array.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Utf8.h"
#include "engine/base/Values.h"
#include "engine/control/Button.h"
#include "engine/control/EditBox.h"
#include "engine/control/Slider.h"
#include "engine/control/TableView.h"
#include "engine/control/TextField.h"
#include "engine/device/Log.h"
#include "engine/device/UserDefaults.h"
#include "engine/layout/LayoutReader.h"
#include "engine/run/Clock.h"
#include "engine/run/Director.h"
#include "engine/scene/ClipNode.h"
#include "engine/scene/Layer.h"
#include "engine/scene/NineSlice.h"
#include "engine/scene/ProgressTimer.h"
#include "engine/scene/RenderTexture.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite.h"
#include "engine/text/Label.h"

namespace game {
using namespace engine;
}
