/*
 * Runs the game through the native methods of the Java renderer, in the order in which a device
 * would call them: start, frames, input, pause, resume and a second start. Finger and Writer turn
 * the events that reach them into text, so one comparison checks their content and their order.
 * The steps build on each other: the scene that receives the touches exists because the game was
 * started and has run some frames. Ending the game comes last and happens in a process of its own.
 */
#include "Classes/app/SceneContainer.h"
#include "Classes/engine.h"
#include "Classes/model/GlobalData.h"
#include "engine/control/TextInput.h"
#include "engine/device/Files.h"
#include "engine/device/Shell.h"
#include "engine/run/Application.h"
#include "engine/run/NotificationCenter.h"

/// Declared for a test that runs in a forked process. The JVM's other threads are missing there, so the test calls this native method
/// without the JVM.
extern "C" void Java_org_lumo_lib_LumoRenderer_nativeFrame(void* environment, void* renderer);

using namespace game;

namespace {
constexpr const char* renderer = "org/lumo/lib/LumoRenderer";

struct RendererTest : testing::Test {
    void SetUp() override {
        // Without package paths, a packaged file cannot be found in a local folder, so the file
        // checks below have to go through the shell.
        Files::shared()->setPackagePaths({});
        Director::getInstance()->setDrawingEnabled(false);
    }
    // Calls a method on the one renderer object of this test. The defaults fit methods without
    // arguments and result. False means that the call failed.
    bool call(const char* method, const char* signature = "()V", const std::vector<ShellValue>& arguments = {}) {
        return Shell::callOn(object, renderer, method, signature, arguments);
    }
    Ref<Object> object = Shell::create(renderer);
};

// Records the touches and keys it receives. As in cocos2d-x, a layer in OneByOne mode gets the
// later events of a touch only if ccTouchBegan() returns true.
struct Finger : Layer {
    Finger() { setTouchMode(TouchMode::OneByOne); }
    bool ccTouchBegan(Touch* touch) override {
        seen += text::format("began %.0f,%.0f ", touch->getLocation().x, touch->getLocation().y);
        return true;
    }
    void ccTouchMoved(Touch* touch) override { seen += text::format("moved %.0f,%.0f ", touch->getLocation().x, touch->getLocation().y); }
    void ccTouchEnded(Touch*) override { seen += "ended "; }
    void ccTouchCancelled(Touch*) override { seen += "cancelled "; }
    void keyBackClicked() override { seen += "back "; }
    std::string seen;
};

// Gives each kind of text event its own mark: "<" for a deletion, the height in brackets when the
// keyboard appears and "[]" when it goes away.
struct Writer : TextInputDelegate {
    bool canAttachWithIME() override { return true; }
    void insertText(const std::string& text) override { seen += text; }
    void deleteBackward() override { seen += "<"; }
    void keyboardDidShow(const KeyboardInfo& info) override { seen += text::format("[%.0f]", info.end.size.height); }
    void keyboardDidHide(const KeyboardInfo&) override { seen += "[]"; }
    std::string seen;
};
}

TEST_F(RendererTest, DrivesTheGame) {
    // The surface is 2000 pixels high and the game 1000 units, so one unit is two pixels. The
    // touches and the keyboard height below are converted by this factor.
    ASSERT_TRUE(call("nativeInit", "(II)V", {1280, 2000}));
    Director* director = Director::getInstance();
    EXPECT_EQ(director->getWinSize().height, 1000);
    EXPECT_TRUE(Files::shared()->isFileExist("ccbi/README.md")) << "packaged files must be read through the shell";
    EXPECT_FALSE(Files::shared()->isFileExist("ccbi/none"));
    std::string packed;
    EXPECT_TRUE(Files::shared()->read("ccbi/README.md", packed));
    EXPECT_GT(packed.size(), 100u);

    unsigned before = director->getTotalFrames();
    for (int i = 0; i < 3; ++i) call("nativeFrame");
    EXPECT_EQ(director->getTotalFrames(), before + 3);
    ASSERT_TRUE(director->getRunningScene());

    auto* finger = initialised(new Finger);
    // Lower values are served first, so the layer gets the touches before the game's own layers
    // can claim them.
    finger->setTouchPriority(-5000);
    finger->setTouchEnabled(true);
    finger->setKeypadEnabled(true);
    director->getRunningScene()->addChild(finger, 1000);
    // The arguments are the action, the finger's id and the position in pixels. Actions 0 to 3 are
    // down, move, up and cancel. The y axis is turned over: pixel (20, 100) becomes x = 20 / 2 =
    // 10 and y = 1000 - 100 / 2 = 950, and pixel (0, 2000) becomes (0, 0).
    const char* touch = "(IIFF)V";
    call("touch", touch, {0, 3, 20.0f, 100.0f});
    call("touch", touch, {1, 3, 40.0f, 100.0f});
    call("touch", touch, {2, 3, 40.0f, 100.0f});
    call("touch", touch, {0, 4, 0.0f, 2000.0f});
    call("touch", touch, {3, 4, 0.0f, 2000.0f});
    // Key code 4 is Android's back key.
    call("nativeKey", "(I)Z", {4});
    EXPECT_EQ(finger->seen, "began 10,950 moved 20,950 ended began 0,0 cancelled back ");
    finger->removeFromParent();

    Writer writer;
    writer.attachWithIME();
    // This single character takes four bytes in UTF-8 but is a surrogate pair in Java, so a
    // conversion that handles the two halves separately would change it.
    call("nativeType", "(Ljava/lang/String;)V", {std::string("\xF0\x9F\x90\xB4")});
    call("nativeDeleteBackward");
    // 600 pixels become 300 units. A height of 0 means that the keyboard is hidden.
    call("nativeKeyboard", "(FF)V", {600.0f, 0.2f});
    call("nativeKeyboard", "(FF)V", {0.0f, 0.2f});
    EXPECT_EQ(writer.seen, "\xF0\x9F\x90\xB4<[300][]");
    writer.detachWithIME();

    // The game's crash handler now runs before the JVM's own. It must pass on the faults that the JVM uses to detect null references.
    EXPECT_EQ(Shell::callInt("Probe", "meetNulls", "(I)I", {2000}), 2000);
    EXPECT_FALSE(Files::shared()->isFileExist(Files::shared()->getWritablePath() + "zd_crash.log"));

    call("nativePause");
    // A frame that still arrives after the pause must not bring the game back to the foreground.
    call("nativeFrame");
    EXPECT_TRUE(GlobalData::shared()->isInBackground);
    call("nativeResume");
    EXPECT_FALSE(GlobalData::shared()->isInBackground);
    Application* game = Application::getInstance();
    ASSERT_TRUE(call("nativeInit", "(II)V", {1280, 2000}));
    EXPECT_EQ(Application::getInstance(), game) << "a new surface must not start a second game";

    // EXPECT_EXIT runs this in a forked process, where the frame after end() has to exit with code
    // 0. Both parameters are null, so nativeFrame must get there without using them. The parent
    // process is not affected and still has to purge its director.
    const auto quit = [director] {
        director->end();
        Java_org_lumo_lib_LumoRenderer_nativeFrame(nullptr, nullptr);
    };
    EXPECT_EXIT(quit(), testing::ExitedWithCode(0), "");
    director->purge();
}
