#include "tests/support/Look.h"

#include <algorithm>
#include <regex>

#include "Classes/view/guiExt/CCFloatingText.h"
#include "Classes/view/guiExt/FlyHint.h"
#include "tests/support/Shown.h"

namespace game {

namespace {

/// Whether the node belongs to a floating hint or text, which is not part of the page.
bool passesBy(const Node* node) {
    for (; node; node = node->getParent())
        if (dynamic_cast<const FlyHint*>(node) || dynamic_cast<const CCFloatingText*>(node)) return true;
    return false;
}

/// Whether the node is a label inside another label.
bool isPartOfLabel(const Node* node) {
    while ((node = node->getParent()))
        if (dynamic_cast<const TextNode*>(node)) return true;
    return false;
}

std::string captionOf(Button* button) {
    const TextNode* label = findShown<TextNode>(button);
    return label ? label->getString() : "";
}

/// Splits a line into its text, with "#" for each number, and the numbers.
std::pair<std::string, std::vector<double>> splitNumbers(const std::string& line) {
    static const std::regex number(R"(\d[\d,]*)");
    std::vector<double> numbers;
    for (std::sregex_iterator each(line.begin(), line.end(), number), end; each != end; ++each) {
        std::string digits = each->str();
        digits.erase(std::remove(digits.begin(), digits.end(), ','), digits.end());
        numbers.push_back(std::stod(digits));
    }
    return {std::regex_replace(line, number, "#"), numbers};
}

/// Whether the lines are equal, except that large numbers may differ slightly because resources grow.
bool areSame(const std::string& one, const std::string& other) {
    constexpr double large = 1000, share = 0.002;
    if (one == other) return true;
    const auto [words, numbers] = splitNumbers(one);
    const auto [otherWords, otherNumbers] = splitNumbers(other);
    return words == otherWords && std::equal(numbers.begin(), numbers.end(), otherNumbers.begin(), otherNumbers.end(),
                                             [](double a, double b) { return a == b || (a > large && std::abs(a - b) < a * share); });
}

/// Removes from both looks the lines that they have in common.
void strikeCommon(Look& one, Look& other) {
    for (auto line = one.begin(); line != one.end();) {
        const auto twin = std::find_if(other.begin(), other.end(), [&](const std::string& each) { return areSame(*line, each); });
        if (twin == other.end()) {
            ++line;
            continue;
        }
        other.erase(twin);
        line = one.erase(line);
    }
}

}

std::string withoutTimes(const std::string& line) {
    static const std::regex time(R"((\d{4}-\d\d-\d\d +)?\d+:\d\d(:\d\d)?|\d+[dhms]\b)");
    return line.find_first_of("0123456789") == std::string::npos ? line : std::regex_replace(line, time, "…");
}

Look lookOf(Node* page) {
    Look look;
    for (Node* node : allShown<Node>(page)) {
        if (const auto* label = dynamic_cast<TextNode*>(node);
            label && node->getOpacity() && !label->getString().empty() && !isPartOfLabel(node) && !passesBy(node))
            look.push_back(withoutTimes(label->getString()));
        if (auto* button = dynamic_cast<Button*>(node); button && !button->isEnabled())
            look.push_back("off: " + withoutTimes(captionOf(button)));
    }
    return look;
}

std::string differences(Look open, Look fresh) {
    strikeCommon(open, fresh);
    std::string lines;
    for (const std::string& line : open) lines += "only while open: " + line + "\n";
    for (const std::string& line : fresh) lines += "only after reopening: " + line + "\n";
    return lines;
}

}
