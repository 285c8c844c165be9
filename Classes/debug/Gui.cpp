#include "debug/Gui.h"

#include <imgui/imgui.h>
#include <imgui/imgui_internal.h>

#include <cfloat>
#include <cmath>
#include <map>
#include <vector>

#include "engine/app/Director.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Pixels.h"
#include "engine/files/Files.h"
#include "engine/scene/Touches.h"

namespace gui {

namespace {

using engine::Canvas;
using engine::Director;
using engine::Touches;
using engine::Vec2;

class GuiLayer;

constexpr char kFont[] = "res/dev/fonts/VevuzuVirFontTTF/VevuzuVir Black.ttf";
constexpr float kFontSize = 13, kForWidth = 360;  // of the window, in pixels

std::map<std::string, std::function<void()>> makers;
std::vector<GuiLayer*> layers;  // in the scene; the last one makes and draws the windows

bool listens = false;                     // a play
std::map<std::string, std::string> said;  // in the last frame, by window

// --- the finger as a mouse ---

// A touch is down in the first frame after it began or moved, and up in the next: a tap presses.
struct Finger {
    Vec2 place;  // in pixels, from the upper left
    bool isDown = false;
    engine::Ref<engine::TouchListener> listener;
} finger;

bool isCovered(Vec2 place);

void ImGui_ImplGlfw_Init() {
    ImGui::GetIO().BackendPlatformName = "imgui_impl_gles";
    const auto follow = [](const engine::Touch& touch, bool isDown) {
        const Director& director = Director::instance();
        const engine::Size pixels = director.frameSize(), points = director.windowSize();
        const Vec2 place = touch.inView();
        finger.place = {place.x * pixels.width / points.width,
                        place.y * pixels.height / points.height};
        finger.isDown = isDown;
    };
    finger.listener = engine::TouchListener::create();
    finger.listener->began = [follow](const engine::Touch& touch) {
        if (isCovered(touch.location)) return false;
        follow(touch, true);
        return true;
    };
    finger.listener->moved = [follow](const engine::Touch& touch) { follow(touch, true); };
    finger.listener->ended = [follow](const engine::Touch& touch) { follow(touch, false); };
}

void ImGui_ImplGlfw_NewFrame() {
    ImGuiIO& io = ImGui::GetIO();
    const Director& director = Director::instance();
    const engine::Size frame = director.frameSize();
    io.DisplaySize = {std::trunc(frame.width), std::trunc(frame.height)};
    io.DeltaTime = director.lastFrameTime() > 0 ? director.lastFrameTime() : 1 / 60.f;
    io.MouseDown[0] = std::exchange(finger.isDown, false);
    io.MousePos =
        io.WantSetMousePos ? ImVec2{-FLT_MAX, -FLT_MAX} : ImVec2{finger.place.x, finger.place.y};
}

// --- the layer ---

class GuiLayer : public engine::Node {
public:
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    void draw(Canvas& canvas, const engine::Transform& toWorld) override;

protected:
    ~GuiLayer() override { leave(); }  // the game may end without an exit

private:
    void leave();
    static void makeContext();
    static void loadFont();
    static engine::Ref<engine::PixelTexture> letters_;
    std::vector<Canvas::Corner> corners_;
    bool isMade_ = false;  // the windows, since the layer entered
};
engine::Ref<engine::PixelTexture> GuiLayer::letters_;

bool isCovered(Vec2 place) {
    return layers.empty() || Touches::instance().isCovered(layers.back(), place);
}

void GuiLayer::makeContext() {
    ImGui::CreateContext();
    ImGui::StyleColorsDark();
    ImGui::GetStyle().ScaleAllSizes(Director::instance().frameSize().width / kForWidth);
    ImGui::GetStyle().Colors[ImGuiCol_WindowBg].w = 1;  // they lie upon each other
    ImGui::GetIO().IniFilename = nullptr;               // it would write a file
    ImGui_ImplGlfw_Init();
}

void GuiLayer::loadFont() {
    ImFontAtlas& atlas = *ImGui::GetIO().Fonts;
    const float size = kFontSize * Director::instance().frameSize().width / kForWidth;
    atlas.Flags |= ImFontAtlasFlags_NoPowerOfTwoHeight;
    atlas.AddFontFromFileTTF(engine::files::fullPath(kFont).c_str(), size);
    unsigned char* shades = nullptr;
    int width = 0, height = 0;
    atlas.GetTexDataAsAlpha8(&shades, &width, &height);
    letters_ = engine::PixelTexture::blank(width, height);
    uint8_t* const pixels = letters_->paint(0, height);
    for (int i = 0; i < width * height; ++i) std::fill_n(pixels + 4 * i, 4, shades[i]);
    atlas.ClearTexData();
}

void GuiLayer::onEnter() {
    Node::onEnter();
    if (!ImGui::GetCurrentContext()) makeContext();
    if (layers.empty()) {
        loadFont();
        Touches::instance().add(finger.listener, -1, true);
    }
    layers.push_back(this);
    scheduleUpdate();
}

void GuiLayer::onExit() {
    leave();
    Node::onExit();
}

void GuiLayer::leave() {
    if (std::erase(layers, this) == 0 || !layers.empty()) return;
    Touches::instance().remove(finger.listener);
    ImGui::GetIO().Fonts->Clear();
    letters_ = nullptr;
    for (ImGuiWindow* window : GImGui->Windows) ImGui::GcCompactTransientWindowBuffers(window);
}

// Also without a screen, where nothing is drawn.
void GuiLayer::update(float dt) {
    Node::update(dt);
    if (layers.back() != this) return;
    ImGui_ImplGlfw_NewFrame();
    ImGui::NewFrame();
    said.clear();
    for (const auto& [name, make] : std::map(makers)) make();  // one may take itself off
    ImGui::Render();
    isMade_ = true;
}

void GuiLayer::draw(Canvas& canvas, const engine::Transform&) {
    const ImDrawData* const data = ImGui::GetDrawData();
    if (layers.back() != this || !isMade_ || data->DisplaySize.x <= 0) return;
    const engine::Size window = Director::instance().windowSize();
    const float scale = window.width / data->DisplaySize.x;
    const auto toPoints = [&](float x, float y) {
        return Vec2{x * scale, window.height - y * scale};
    };
    for (int i = 0; i < data->CmdListsCount; ++i) {
        const ImDrawList& list = *data->CmdLists[i];
        for (const ImDrawCmd& command : list.CmdBuffer) {
            corners_.clear();
            for (unsigned at = 0; at < command.ElemCount; ++at) {
                const ImDrawVert& corner =
                    list.VtxBuffer[static_cast<int>(command.VtxOffset) +
                                   list.IdxBuffer[static_cast<int>(command.IdxOffset + at)]];
                const auto part = [&](int shift) {
                    return static_cast<uint8_t>(corner.col >> shift);
                };
                corners_.push_back({toPoints(corner.pos.x, corner.pos.y),
                                    {corner.uv.x, corner.uv.y},
                                    {part(IM_COL32_R_SHIFT), part(IM_COL32_G_SHIFT),
                                     part(IM_COL32_B_SHIFT), part(IM_COL32_A_SHIFT)}});
            }
            const ImVec4& clip = command.ClipRect;
            canvas.pushClip(
                {toPoints(clip.x, clip.w), {(clip.z - clip.x) * scale, (clip.w - clip.y) * scale}});
            canvas.triangles(letters_.get(), corners_.data(), static_cast<int>(corners_.size()));
            canvas.popClip();
        }
    }
}

// --- for plays ---

Window* innermost = nullptr;
ImGuiID pressed = 0;

std::string takeSaid() {
    std::string text = GImGui->LogBuffer.c_str();
    ImGui::LogFinish();
    return text;
}

// By the names of its parts, as ImGui itself makes it of them. A part may be a box that scrolls.
ImGuiID idOf(const std::string& windowName, std::string_view label) {
    const ImGuiWindow* window = ImGui::FindWindowByName(windowName.c_str());
    if (!window) return 0;
    ImGuiID id = window->ID;
    for (bool isLast = false; !isLast;) {
        const std::size_t end = label.find('>');
        isLast = end == std::string_view::npos;
        const std::string part(label.substr(0, end));
        label.remove_prefix(isLast ? 0 : end + 1);
        const std::string inner = windowName + "/" + part + "_";
        ImGuiID next = ImHashStr(part.c_str(), 0, id);
        for (const ImGuiWindow* each : GImGui->Windows)
            if (!isLast && std::string_view(each->Name).starts_with(inner)) next = each->ID;
        id = next;
    }
    return id;
}

}  // namespace

void addWindows(const std::string& name, std::function<void()> make) {
    makers[name] = std::move(make);
}
void removeWindows(const std::string& name) {
    makers.erase(name);
}
engine::Node* createLayer() {
    return engine::create<GuiLayer>();
}

// One window is made within another; each keeps what it says to itself.
Window::Window(const char* title) : title_(title), around_(std::exchange(innermost, this)) {
    if (listens && around_) around_->said_ += takeSaid();
    constexpr int kStays =
        ImGuiWindowFlags_NoResize | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoCollapse;
    shows_ = ImGui::Begin(title, nullptr, kStays);
    if (listens) ImGui::LogToBuffer();
}

Window::~Window() {
    if (listens) said[title_] = said_ + takeSaid();
    ImGui::End();
    innermost = around_;
    if (listens && around_) ImGui::LogToBuffer();
}

void listen() {
    listens = true;
}

std::string everythingSaid() {
    std::string all;
    for (const auto& [window, text] : said) all += window + ": " + text + "\n";
    return all;
}

bool says(const std::string& text) {
    return !layers.empty() && everythingSaid().find(text) != std::string::npos;
}

bool press(const std::string& window, const std::string& label) {
    if (!GImGui) return false;
    const ImGuiID id = idOf(window, label);
    const bool isDone = id != 0 && id == pressed && GImGui->LastActiveId == id;
    pressed = isDone ? 0 : id;
    if (isDone || layers.empty() || id == 0) return isDone;
    GImGui->LastActiveId = 0;
    GImGui->NavNextActivateId = id;
    return false;
}

}  // namespace gui
