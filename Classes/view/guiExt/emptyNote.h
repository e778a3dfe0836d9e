#pragma once

#include <string>

namespace engine {
class Node;
}

namespace game {

/// Shows a text in the middle of an area whose list is empty. "" removes the text.
void showEmptyNote(engine::Node* area, const std::string& text);

}
