#pragma once

#include <string>

namespace engine {
class Node;
}

namespace game {

/// A line in the middle of an area whose list has nothing to show. "" takes it away.
void showEmptyNote(engine::Node* area, const std::string& text);

}
