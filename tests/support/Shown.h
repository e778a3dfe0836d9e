#pragma once

// Functions that find visible nodes. Hidden nodes, and all nodes below them, do not count.

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "Classes/engine.h"

namespace game {

template <class T>
void collectShown(Node* root, std::vector<T*>& found) {
    if (!root || !root->isVisible()) return;
    if (auto* each = dynamic_cast<T*>(root)) found.push_back(each);
    for (Node* child : root->getChildren()) collectShown(child, found);
}

/// Returns all visible nodes of this class, parents before their children.
template <class T>
std::vector<T*> allShown(Node* root) {
    std::vector<T*> found;
    collectShown(root, found);
    return found;
}

/// Returns the first visible node of this class for which `fits` holds, or null.
template <class T>
T* findShown(Node* root, const std::function<bool(T*)>& fits = nullptr) {
    for (T* each : allShown<T>(root))
        if (!fits || fits(each)) return each;
    return nullptr;
}

/// Returns the middle of the node in window points.
inline Point middleOf(const Node* node) {
    return node->convertToWorldSpace({node->getContentSize().width / 2, node->getContentSize().height / 2});
}

/// Returns the last label with this text, which is drawn on top, or null.
inline Node* findText(Node* root, const std::string& text) {
    const std::vector<TextNode*> labels = allShown<TextNode>(root);
    const auto found = std::find_if(labels.rbegin(), labels.rend(), [&](TextNode* each) { return each->getString() == text; });
    return found == labels.rend() ? nullptr : dynamic_cast<Node*>(*found);
}

/// Returns all visible text, for failure messages.
inline std::string allTextIn(Node* root) {
    std::string text;
    for (const TextNode* label : allShown<TextNode>(root)) text += label->getString() + "|";
    return text;
}

/// Whether a label has exactly this text. The failure message lists the visible texts.
inline testing::AssertionResult showsText(Node* root, const std::string& text) {
    if (findText(root, text)) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "no \"" << text << "\" among " << allTextIn(root);
}

}
