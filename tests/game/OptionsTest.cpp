/*
 * Checks that the option parser reports a problem when a sample screen and a web address are given
 * together, in either order, and none when one of them stands alone.
 */
#include "player/Options.h"

namespace {
std::string problemOf(std::vector<std::string> words) {
    // The null entry takes the place of the program name, so the words start at index 1.
    std::vector<char*> arguments{nullptr};
    for (std::string& word : words) arguments.push_back(word.data());
    std::string problem;
    Options::parse(static_cast<int>(arguments.size()), arguments.data(), problem);
    return problem;
}
}

TEST(Options, SampleScreensExcludeARealServer) {
    const std::string address = "https://example.org";
    EXPECT_EQ(problemOf({"--screen", "MailPopUpView"}), "");
    EXPECT_EQ(problemOf({"--web", address}), "");
    EXPECT_NE(problemOf({"--screen", "MailPopUpView", "--web", address}), "");
    EXPECT_NE(problemOf({"--web", address, "--screen", "MailPopUpView"}), "");
}
