#pragma once

#include "Classes/engine.h"

namespace game {

class CCLabelZD;

/// A badge with a count, placed by its middle. It hides while there is nothing to count.
class NoteCountLayer : public Node {
public:
    static NoteCountLayer* create(int count);
    bool init(int count);
    void setCount(int count);

private:
    using Node::init;
    CCLabelZD* m_label = nullptr;
};

}
