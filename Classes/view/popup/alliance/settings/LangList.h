#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// A language with its flag, and with a mark if it is selected.
class LangListCell : public Node, public LayoutOwner {
public:
    static LangListCell* create(const std::string& nameId, const std::string& flag, bool isSelected);
    bool init(const std::string& nameId, const std::string& flag, bool isSelected);
    void setData(const std::string& nameId, const std::string& flag, bool isSelected);
    void setCelect(bool isSelected);
    Node* getTapArea() const { return m_clickNode; }

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    // Nodes from the layout
    CCSafeObject<Node> m_clickNode, m_celectNode;
    CCSafeObject<Sprite> m_langFlag;
    CCSafeObject<CCLabelZD> m_langText;
};

/// List of the languages that an alliance can choose, in two lines that scroll horizontally. A tap changes the language
/// of the player's alliance.
class LangList : public Node {
public:
    /// Creates a list with the size of `host`.
    static LangList* create(Node* host);
    bool init(Node* host);
    void markOwn();

private:
    using Node::init;
    void mark(std::size_t chosen);
    void choose(std::size_t index, const std::string& code);
    void changeLangSuccess();

    std::vector<CCSafeObject<LangListCell>> m_cells;
};

}
