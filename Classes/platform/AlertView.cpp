#include "platform/AlertView.h"

#include "app/Events.h"
#include "engine/platform/JavaBridge.h"
#include "platform/JavaClasses.h"

void AlertView::show() {
    engine::java::callVoid(java_class::alertView(), "show",
                           {getTitle(), getMessage(), getNegative(), getPositive(), getNeutral()});
}

void AlertView::onButton(Button button) {
    int code = button;
    events::post(events::alertViewNotification, &code);
}
