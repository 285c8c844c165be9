#include "app/GameMessage.h"

#include <algorithm>

void XMessage::handerMessage(engine::Object* argument) {
    if (target_) (target_->*selector_)(argument);
}

XMessage* GameMessage::getMessageByName(const std::string& name) const {
    std::lock_guard guard(lock_);
    for (const auto& message : messages_)
        if (message->getMessageName() == name) return message;
    return nullptr;
}

bool GameMessage::addObserver(const std::string& name, engine::Object* target,
                              XMessage::Selector selector, engine::Object* content) {
    if (getMessageByName(name)) return false;
    auto* message = new XMessage(name, target, selector, content);
    message->autorelease();
    std::lock_guard guard(lock_);
    messages_.emplace_back(message);
    return true;
}

bool GameMessage::postMessage(const std::string& name, engine::Object* argument) {
    const engine::Ref<XMessage> message = getMessageByName(name);
    if (!message) return false;
    message->handerMessage(argument);
    return true;
}

template <class Matches>
bool GameMessage::removeFirst(Matches matches) {
    std::lock_guard guard(lock_);
    const auto found = std::find_if(messages_.begin(), messages_.end(), matches);
    if (found == messages_.end()) return false;
    messages_.erase(found);
    return true;
}

bool GameMessage::removeObserverByName(const std::string& name, engine::Object* target) {
    return removeFirst([&](const auto& message) {
        return message->getMessageName() == name && (!target || message->getTarget() == target);
    });
}

bool GameMessage::removeAllObservers(engine::Object* target) {
    return removeFirst([&](const auto& message) { return message->getTarget() == target; });
}
