/*
 * Provides the Java video service's three methods natively and shows an animated popup as the
 * film. Asking for a film marks its placement as used, which makes it unready until a load has
 * cleared the mark after a delay. Start, reward, close and error go to the mediation controller
 * through the scheduler. One setting, shared by all placements, decides whether a request plays,
 * fails or gets no answer.
 */
#include "Videos.h"

#include <set>
#include <string>

#include "app/AtlasComponent.h"
#include "app/SpineManager.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/app/Scheduler.h"
#include "engine/platform/JavaBridge.h"
#include "platform/JavaClasses.h"
#include "platform/MediationController.h"
#include "ui/Labels.h"
#include "ui/TorvoPopup.h"

namespace host {

namespace {

using Arguments = std::vector<engine::java::Argument>;
using External::Ad::MediationController;
namespace actions = engine::actions;

constexpr float kSeconds = 5;     // of a film
constexpr double kLoading = 1.5;  // seconds until the next one is here

constexpr std::string_view kWays[] = {"play", "none", "fail", "hang"};
// A view, so it may only point at text that lasts, such as the literals in kWays.
std::string_view way = kWays[0];
std::set<std::string> used;  // placements whose film has been seen

MediationController& videos() {
    return *MediationController::getInstance();
}

// Posts the report to the scheduler instead of calling the controller from within the service's
// own method or the popup's closing.
void tell(void (MediationController::*report)()) {
    engine::Scheduler::instance().post([report] { (videos().*report)(); });
}

// A knight runs by. The cross and the back key close it.
class Film : public TorvoPopup {
public:
    static Film* create() { return engine::create<Film>(); }
    bool init() override {
        return TorvoPopup::init() && createPopup("res/dev/csb/popup/none_popup.csb", this, 0);
    }
    // A finished film and one closed early both leave through here, so onClose is reported in
    // either case.
    void onExit() override {
        tell(&MediationController::onClose);
        TorvoPopup::onExit();
    }

protected:
    void fill() override {
        setName("Film");
        atlas()->addAtlas("res/dev/ui/common/sheet_common_icon.plist");
        enabledScreenClose(false);
        root_->setBackgroundColor({0x2B, 0x1F, 0x66});
        setPanelOpacity(1);
        const engine::Vec2 middle = middleOf(area_);

        auto* const runner = engine::Node::create();
        // The knight starts 100 to the left of the area and moves by its width plus 200. In an
        // area 1280 wide he goes from -100 to 1380, which is 100 beyond the right edge, in the
        // same time as the bar takes to fill.
        runner->setPosition(engine::Vec2{-100, middle.y - 120});
        runner->setScale(2.4f);
        SpineManager::getInstance()->addAnimation(runner, "res/local/spine/character/hero/knight/",
                                                  "run", true);
        runner->runAction(actions::moveBy(kSeconds, {area_->size().width + 200, 0}));
        area_->addChild(runner);

        auto* const bar = engine::Panel::create();
        bar->setSize({area_->size().width, 12});
        bar->setBackgroundColor({0xFF, 0xD7, 0x6A});
        bar->setScale(0, 1);
        // The reward hangs on the end of the bar's own action. Closing the popup earlier takes the
        // bar away before that step, so nothing is paid. At the end the reward is posted before
        // closePopup leads to onClose, so that the controller can hear of it first.
        bar->runAction(actions::sequence({actions::scaleTo(kSeconds, 1, 1), actions::call([this] {
                                              tell(&MediationController::onReward);
                                              closePopup();
                                          })}));
        area_->addChild(bar);

        auto* const cross = engine::Button::create("res/dev/ui/common/icon/img/icon_x.png", "", "",
                                                   engine::PictureKind::Frame);
        cross->setName("btn_close_video");
        cross->setPosition(engine::Vec2{area_->size().width - 60, area_->size().height - 60});
        area_->addChild(cross);
        onTap(
            cross, [this] { closePopup(); }, "");
        show(Normal);
    }
};

// "hang" leaves without a report, so the controller is kept waiting. "none" and "fail" both report
// an error; "none" gets this far only when show is called although isReady said no.
void play(const std::string& placement) {
    if (way == "hang") return;
    if (way != "play") return tell(&MediationController::onError);
    // Marked at the start, so even a film that is closed at once has to be loaded again.
    used.insert(placement);
    tell(&MediationController::onStart);
    engine::Scheduler::instance().post([] {
        Film* const film = openPopup<Film>();
        engine::Scene* const scene = engine::Director::instance().runningScene();
        // A film that openPopup left without a parent is added to the scene directly; otherwise it
        // would never be seen.
        if (film && !film->parent() && scene) scene->addChild(film);  // it has no place for popups
    });
}

}  // namespace

void provideVideos() {
    const std::string& service = java_class::videos();
    // Each signature below promises exactly one String, which at(0) and std::get rely on.
    const auto placement = [](const Arguments& arguments) {
        return std::get<std::string>(arguments.at(0));
    };
    engine::java::provide(service, "isReady", "(Ljava/lang/String;)Z",
                          [placement](const Arguments& arguments) {
                              // A placement that was never shown is ready without any load.
                              return way != "none" && !used.contains(placement(arguments));
                          });
    engine::java::provide(service, "load", "(Ljava/lang/String;)V",
                          [placement](const Arguments& arguments) {
                              // The name is copied into the lambda, since the arguments needn't
                              // outlast this call. A load at second 20 makes the placement ready
                              // again at 21.5.
                              engine::Scheduler::instance().postAfter(
                                  kLoading, [name = placement(arguments)] { used.erase(name); });
                              return engine::java::Result();
                          });
    engine::java::provide(service, "show", "(Ljava/lang/String;)V",
                          [placement](const Arguments& arguments) {
                              play(placement(arguments));
                              return engine::java::Result();
                          });
}

bool setVideos(std::string_view wanted) {
    for (const std::string_view each : kWays)
        if (each == wanted) {
            // Keeps the view from kWays and not `wanted`, whose text may belong to a temporary of
            // the caller. An unknown word leaves the setting as it was.
            way = each;
            return true;
        }
    return false;
}

}  // namespace host
