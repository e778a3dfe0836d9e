#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>

#include "engine/picture/Texture.h"

namespace fs = std::filesystem;

namespace {

/// Returns each short text between `open` and `close`, in all files with this ending below a folder.
std::set<std::string> find(const fs::path& folder, const std::string& fileEnding, const std::string& open, const std::string& close) {
    std::set<std::string> found;
    if (!fs::exists(folder)) return found;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (entry.path().extension() != fileEnding) continue;
        std::ifstream file(entry.path(), std::ios::binary);
        const std::string text{std::istreambuf_iterator<char>(file), {}};
        for (auto end = text.find(close); end != std::string::npos; end = text.find(close, end + 1)) {
            const auto start = text.rfind(open, end - 1);
            if (start != std::string::npos && end - start < 100) found.insert(text.substr(start + open.size(), end - start - open.size()));
        }
    }
    return found;
}

/// Whether this is the full name of an image, not a piece from which the code builds names, such as "_icon" or "server_%d".
bool isWholeName(const std::string& name) {
    return std::isalnum(static_cast<unsigned char>(name[0])) && name != "Round" && name.find_first_of("%{}\n /\\") == std::string::npos;
}

}

/// Older phones cannot load textures that are wider or higher than 2048 pixels.
TEST(PicturesTest, NoSheetIsLargerThan2048Pixels) {
    int sheets = 0;
    for (const auto& entry : fs::recursive_directory_iterator("build/package")) {
        if (entry.path().extension() != ".png") continue;
        // A PNG file has its width at byte 16 and its height at byte 20, each as four bytes, the most significant first.
        unsigned char head[24] = {};
        std::ifstream(entry.path(), std::ios::binary).read(reinterpret_cast<char*>(head), sizeof head);
        for (const int at : {16, 20}) EXPECT_LE(head[at + 1] << 16 | head[at + 2] << 8 | head[at + 3], 2048) << entry.path();
        ++sheets;
    }
    EXPECT_GT(sheets, 10);
}

/// Most tests draw nothing, and so do not decode the packaged images.
TEST(PicturesTest, PackagedImagesCanBeDecoded) {
    int images = 0;
    for (const auto& entry : fs::recursive_directory_iterator("build/package")) {
        if (entry.path().extension() != ".png") continue;
        EXPECT_TRUE(engine::Image::load(fs::absolute(entry.path()).string())) << entry.path();
        ++images;
    }
    EXPECT_GT(images, 100);
}

/// The game shows a missing image as a white square. Each name that this test reports needs a line in data/art.
TEST(PicturesTest, UsedImagesExist) {
    const auto painted = find("build/package", ".plist", "<key>", ".png</key>");
    ASSERT_GT(painted.size(), 100u) << "the package is not built";

    auto named = find("Classes", ".cpp", "\"", ".png\"");
    named.merge(find("Classes", ".h", "\"", ".png\""));
    named.merge(find("data/ccbi", ".ccbi", "\"", ".png\""));
    for (const std::string attribute : {" icon=\"", " pic=\""}) {
        for (const auto& row : find("data/xmlData", ".xml", attribute, "\" ")) {
            const std::string name = row.substr(0, row.find('"'));
            named.insert(attribute == " pic=\"" ? name + "_2" : name);
        }
    }
    // An optional image: the loading scene shows it if a publisher provides one.
    named.erase("platform_logo");
    std::string missing;
    for (const auto& name : named)
        if (isWholeName(name) && !painted.count(name)) missing += name + ".png\n";
    EXPECT_EQ(missing, "");
}
