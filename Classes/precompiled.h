#pragma once

#include "Classes/engine.h"

// Every generated message begins with these.
#include <google/protobuf/generated_message_reflection.h>
#include <google/protobuf/message.h>
#include <google/protobuf/repeated_field.h>
