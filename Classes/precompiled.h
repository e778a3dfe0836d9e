#pragma once

#include "Classes/engine.h"
