#include "platform/LogManager.h"

#include "app/Events.h"
#include "app/Ids.h"
#include "engine/platform/JavaBridge.h"
#include "platform/JavaClasses.h"

namespace {

constexpr char kName[] = "analytics.key.name", kValue[] = "analytics.key.value",
               kCategory[] = "analytics.key.category", kItem[] = "analytics.key.item";

}  // namespace

void LogManager::sendLog(int type, int category, int item, int value) {
    switch (static_cast<AnalyticsKind>(type)) {
        case AnalyticsKind::Level:
            return achievedLevelEvent(type, value);
        case AnalyticsKind::AdView:
            return adViewEvent(type);
        case AnalyticsKind::Tutorial:
            return completeTutorial(type, value);
        case AnalyticsKind::Credits:
            return spentCreditsEvent(type, category, item, value);
        case AnalyticsKind::ViewContent:
            return viewContentEvent(type, category, item);
    }
}

void LogManager::achievedLevelEvent(int type, int value) {
    events::post(events::analyticsEventLog, {{kName, type}, {kValue, value}});
}
void LogManager::adViewEvent(int type) {
    events::post(events::analyticsEventLog, {{kName, type}});
}
void LogManager::completeTutorial(int type, int value) {
    events::post(events::analyticsEventLog, {{kName, type}, {kValue, value}});
}
void LogManager::spentCreditsEvent(int type, int category, int item, int value) {
    events::post(events::analyticsEventLog,
                 {{kName, type}, {kCategory, category}, {kItem, item}, {kValue, value}});
}
void LogManager::viewContentEvent(int type, int category, int item) {
    events::post(events::analyticsEventLog, {{kName, type}, {kCategory, category}, {kItem, item}});
}

void External::Firebase::Analytics::logEvent(const std::string& name) {
    engine::java::callVoid(java_class::firebaseAnalytics(), "logEvent", {name});
}
