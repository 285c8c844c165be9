#pragma once

#include <mutex>
#include <string>
#include <vector>

#include "data/Singleton.h"
#include "engine/base/Object.h"

// A message's one observer: a target and the member function that it wants called.
class XMessage : public engine::Object {
public:
    using Selector = void (engine::Object::*)(engine::Object*);

    XMessage(std::string name, engine::Object* target, Selector selector, engine::Object* content)
        : name_(std::move(name)), target_(target), selector_(selector), content_(content) {}

    virtual std::string getMessageName() const { return name_; }
    virtual engine::Object* getTarget() const { return target_; }
    virtual Selector getSelector() const { return selector_; }
    virtual engine::Object* getMessageConent() const { return content_; }
    void handerMessage(engine::Object* argument);

private:
    std::string name_;
    engine::Object* target_;  // not owned, like the content
    Selector selector_;
    engine::Object* content_;
};

// Named messages with at most one observer each, called directly. The rest of the game talks by
// events.
class GameMessage : public Singleton<GameMessage> {
public:
    virtual ~GameMessage() = default;

    // False, and nothing added, when the name has an observer.
    bool addObserver(const std::string& name, engine::Object* target, XMessage::Selector selector,
                     engine::Object* content);
    bool postMessage(const std::string& name, engine::Object* argument);
    XMessage* getMessageByName(const std::string& name) const;
    bool removeObserverByName(const std::string& name,
                              engine::Object* target);  // null = any target
    bool removeAllObservers(engine::Object* target);    // the first one of the target

private:
    template <class Matches>
    bool removeFirst(Matches matches);

    mutable std::mutex lock_;
    std::vector<engine::Ref<XMessage>> messages_;
};
