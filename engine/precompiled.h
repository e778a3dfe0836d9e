#pragma once

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/Array.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Values.h"
#include "engine/scene/Node.h"
