/*
 * Tests whether text has a given ending; an empty ending matches any text.
 */
#pragma once

#include <string>

namespace engine {

inline bool endsWith(const std::string& text, const std::string& end) {
    return text.size() >= end.size() && text.compare(text.size() - end.size(), end.size(), end) == 0;
}

}
