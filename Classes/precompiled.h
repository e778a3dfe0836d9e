#pragma once

#include "Classes/engine.h"

// Headers that every generated message class includes
#include <google/protobuf/generated_message_reflection.h>
#include <google/protobuf/message.h>
#include <google/protobuf/repeated_field.h>
