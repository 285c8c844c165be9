/*
 * Keeps the developers' ImGui window over the running scene and fills it anew whenever it is
 * drawn. Entering the scene runs the number test, reads the device's facts and registers the
 * overlay in a shared list; then its draw callback is set under a common key. Leaving takes the
 * overlay off that list and either removes the callback or hands the key to the overlay that is
 * now last. Drawing also walks the list of tool windows, whose open flags live outside the
 * overlay.
 */
#include "debug/Overlay.h"

#include <imgui/imgui.h>

#include "app/Constants.h"
#include "app/LanguageManager.h"
#include "app/TimeManager.h"
#include "data/BigInteger.h"
#include "debug/DebugTest.h"
#include "debug/Gui.h"
#include "debug/OverlayWindows.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/base/Log.h"
#include "engine/scene/Touches.h"
#include "net/HttpSession.h"
#include "platform/DeviceInfo.h"

using engine::Director;

namespace {

constexpr char kWindows[] = "imgui.callback";
// In the order of entering; the last one owns the windows. The pointers own nothing, so an overlay
// has to be erased before it is gone.
std::vector<imguiDebug*> overlays;  // in the scene

}  // namespace

bool imguiDebugLayer::init() {
    if (!Layer::init()) return false;
    auto* touches = engine::TouchListener::create();
    touches->setSwallows(true);
    touches->began = [this](const engine::Touch& touch) { return onTouchBegan(touch); };
    engine::Touches::instance().add(touches, this);
    return true;
}

bool imguiDebugLayer::onTouchBegan(const engine::Touch& touch) {
    // The touch is brought into the layer's own space first, so the test holds wherever the layer
    // stands and however it is scaled.
    return engine::Rect({0, 0}, size()).contains(toNodeSpace(touch.location));
}

void imguiDebugLayer::close() {
    runAction(engine::actions::removeSelf());
}

void imguiDebug::open() {
    engine::Scene* const scene = Director::instance().runningScene();
    imguiDebug* const overlay = create();
    // Nothing is shown when no scene runs or the overlay couldn't be made.
    if (scene && overlay) scene->addChild(overlay, kZ, "DEBUG");
}

void imguiDebug::onEnter() {
    Layer::onEnter();
    onTest();
    // These four are read once per entry; the window shows the kept values as long as it stays.
    device_ = DeviceInfo::getUUID();
    freeSpace_ = DeviceInfo::getFreeDiskSpace();
    totalSpace_ = DeviceInfo::getTotalDiskSpace();
    busySpace_ = DeviceInfo::getBusyDiskSpace();
    overlays.push_back(this);
    showWindows();
    addChild(gui::createLayer());
}

void imguiDebug::onExit() {
    hideWindows();
    Layer::onExit();
}

// Another overlay that stays takes the windows over: it swallows the touches, so it must be seen
// and have its way out.
void imguiDebug::hideWindows() {
    // Zero means that this overlay has left already, as when the destructor follows onExit. With A
    // and B open, B's exit hands the windows to A, and B's destructor must then leave them alone.
    if (std::erase(overlays, this) == 0) return;
    if (overlays.empty())
        gui::removeWindows(kWindows);
    else
        overlays.back()->showWindows();
}

void imguiDebug::showWindows() {
    // The callback holds a bare pointer, which is why both onExit and the destructor go through
    // hideWindows.
    gui::addWindows(kWindows, [this] { draw(); });
}

void imguiDebug::openOldDebug() {
    debug::DebugTest::open();
}

// Two numbers of 240 and 239 digits, one ten times the other but for the last digit.
void imguiDebug::onTest() {
    std::string digits;
    for (int i = 0; i < 24; ++i) digits += "1234567890";
    const BigInteger a(digits), b(digits.substr(0, 239));
    const BigInteger sum = a + b, product = a * b;
    const BigInteger difference = std::max(b - a, BigInteger(0));
    // The digits end in 0, so a is exactly ten times b, and a * 100 / b must give 1000. b - a is
    // negative, and the maximum turns it into 0.
    if (a * 100 / b != 1000 || sum - b != a || product / a != b || difference != 0)
        engine::log::error("Large numbers are calculated wrong");
}

void imguiDebug::draw() {
    const engine::Size frame = Director::instance().frameSize();
    // The size is set once and can be changed by hand afterwards, while the position has no
    // condition and is set again with each drawing.
    ImGui::SetNextWindowSize({frame.width, frame.height}, ImGuiCond_Once);
    ImGui::SetNextWindowPos({0, 0});
    const gui::Window window("DEBUG");

    const TimeManager& clock = *TimeManager::getInstance();
    if (ImGui::Button("Close")) close();
    ImGui::SameLine();
    ImGui::Text("Close Debug Window");
    ImGui::Separator();
    ImGui::Text("> User ID: %ld",
                static_cast<long>(GameServer::HttpSession::getInstance()->getUserPID()));
    ImGui::Text("> %s", device_.c_str());
    ImGui::Text("> TimeStamp: %s %s", clock.getGlobalDateString().c_str(),
                clock.getGlobalTimeString().c_str());
    ImGui::Text("> GlobalCooltime: %s", clock.getGlobalCooltimeString().c_str());
    ImGui::Separator();
    if (ImGui::Button("Open Old Debug Window")) openOldDebug();
    for (OverlayWindow& each : overlayWindows()) {
        // An entry with a text begins a new section; one without puts its button beside the one
        // before.
        if (each.about) {
            ImGui::Separator();
            ImGui::Text("%s", each.about);
        } else {
            ImGui::SameLine();
        }
        if (ImGui::Button(each.button)) each.isOpen = true;
        // A tool appears in the same pass as the click. It gets the flag by reference and closes
        // itself by clearing it.
        if (each.isOpen) each.draw(each.title, each.isOpen);
    }
    ImGui::Separator();
    ImGui::Text("Remotely Test");
    if (ImGui::Button("Remotely Test")) onTest();
    ImGui::Separator();
    drawFacts();
}

void imguiDebug::drawFacts() const {
    const Director& director = Director::instance();
    const float rate = ImGui::GetIO().Framerate;
    // At 60 frames a second this shows 16.667 ms.
    ImGui::Text("App average %.3f ms/frame (%.1f FPS)", 1000 / rate, rate);
    ImGui::Text("ImGui Version: (%s)", "1.72b");
    ImGui::Text("language.code: %s", LanguageManager::getInstance()->locale());
    const engine::Size frame = director.frameSize(), window = director.windowSize(),
                       visible = director.visibleSize();
    ImGui::Text("Frame Size width:%0.1f height:%0.1f aspect.ratio: %0.1f", frame.width,
                frame.height, frame.width / frame.height);
    // A square frame counts as landscape.
    ImGui::Text("Device Orientation is %s", frame.width < frame.height ? "Portrait" : "Landscape");
    const float scale = director.contentScaleFactor();
    ImGui::Text("Pixel Size width:%0.1f height:%0.1f", window.width * scale, window.height * scale);
    ImGui::Text("Window Size width:%0.1f height:%0.1f", window.width, window.height);
    ImGui::Text("Visible Size width:%0.1f height:%0.1f", visible.width, visible.height);
    ImGui::Text("Origin Point x:%0.1f y:%0.1f", director.visibleOrigin().x,
                director.visibleOrigin().y);
    ImGui::Text("Design Size w:%0.1f h:%0.1f", DESIGN_SIZE.width, DESIGN_SIZE.height);
    ImGui::Text("ContentScaleFactor: %0.1f", scale);
    ImGui::Text("FreeDiskSpace: %dMB", freeSpace_);
    ImGui::Text("TotalDiskSpace: %dMB", totalSpace_);
    ImGui::Text("BusyDiskSpace: %dMB", busySpace_);
}
