#pragma once

#include <cstdint>

#include "data/JsonReader.h"
#include "engine/base/Value.h"
#include "engine/net/HttpClient.h"
#include "net/Request.h"

namespace GameServer {

class HttpCall;

// What happens to a part of the reply. The result replaces the reply's code when it is not 0.
struct Reader {
    // `Object`: anything but an object is -1. `NotEmpty`: an empty list or object is -1.
    enum Needs : uint8_t { Anything, Object, NotEmpty };
    Needs needs = Anything;
    int table = -1;
    const char* operation = nullptr;
    int (*read)(HttpCall& call, const JsonValue& value) = nullptr;
};

enum Manner : uint8_t {
    kEscaped = 1,     // the address as a whole
    kBearer = 2,      // names the player by the web token
    kJson = 4,        // the body is JSON, not a form
    kSilent = 8,      // sends nothing
    kReport = 16,     // written down until the server has answered (app/Ledger.h)
    kPaysCoins = 32,  // a report whose answer brings coins that the server has booked
};

// A kind of call: where it goes, what it carries, and which table takes the reply. Requests.cpp
// holds them all; what they add and read by themselves stands in CallValues.h and CallReaders.h,
// and what the desk's own server does for them in desktop/server/Calls.cpp.
//
// In paths and bodies stand: {K} the session's key and the player's id, {U} the id alone, {name} a
// parameter, or what `prepare` has added, as text, {#name} as a whole number, {%name} as text that
// the player typed and that may hold anything. Without one of them nothing is sent, unless a
// default is named: {#page:1}, {indexes:}; it also stands in for a value of another kind.
struct CallRow {
    Request::Type kind;
    const char* name;  // of the class, in logs
    engine::HttpRequest::Method method = engine::HttpRequest::Method::Get;
    const char* path = "";
    Reader object = {}, list = {};
    uint8_t manner = 0;
    const char* body = "";
    const char* header = "";  // a line of its own
    // Adds values; false = there is nothing to send, and the answer is -1.
    bool (*prepare)(HttpCall& call, engine::ValueMap& values) = nullptr;
};

}  // namespace GameServer
