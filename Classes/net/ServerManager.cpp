/*
 * Builds requests from the factory and keeps those that wait in a line, where only the front call
 * is told to leave. Unfinished entries of the ledger are turned back into calls and put into the
 * same line, ahead of a call that has to come after them. Result codes pass through one place that
 * shows and logs them before the caller's callback runs. The line, the renewal flag and the ledger
 * are shared state, so the order in which calls are added matters.
 */
#include "net/ServerManager.h"

#include <algorithm>

#include "app/Events.h"
#include "app/FileLogger.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/Links.h"
#include "engine/app/Scheduler.h"
#include "net/HttpData.h"
#include "net/Requests.h"
#include "platform/DeviceInfo.h"

using GameServer::HttpData;
using GameServer::Request;

ServerManager::ServerManager() = default;
ServerManager::~ServerManager() = default;

void ServerManager::sendServer(Request::Type kind, Callback callback, std::shared_ptr<void> data,
                               const engine::ValueMap& parameters, bool ignoresEventState) {
    HttpData* request = make(kind, std::move(callback), std::move(data));
    request->setExceptionEventState(ignoresEventState);
    request->requestData(parameters);
}

// The goods have to be attached before requestData; Grants::Caller is passed on to the request as
// a flag beside them.
void ServerManager::claim(Request::Type kind, std::vector<Ledger::Goods> goods, Callback callback,
                          std::shared_ptr<void> data, const engine::ValueMap& parameters,
                          Grants who) {
    HttpData* request = make(kind, std::move(callback), std::move(data));
    request->setGoods(std::move(goods), who == Grants::Caller);
    request->requestData(parameters);
}

HttpData* ServerManager::make(Request::Type kind, Callback callback, std::shared_ptr<void> data) {
    HttpData* request = GameServer::HttpFactory::create(kind);
    request->setData(std::move(data));
    // The code is shown and logged first, then handed to the caller, whatever its value. The
    // category is fixed here, when the request is made.
    request->setResponseCallback([category = std::string(getServerCategory(kind)),
                                  callback = std::move(callback)](int code) {
        getInstance()->showResultCode(category, code);
        if (callback) callback(code);
    });
    request->waitInLine();
    return request;
}

// Takes stay() where make() takes waitInLine(), and sets no response callback, so no result code
// is shown from here.
void ServerManager::writeDown(Request::Type kind, std::shared_ptr<void> data) {
    HttpData* request = GameServer::HttpFactory::create(kind);
    request->setData(std::move(data));
    request->stay();
    request->requestData({});
}

void ServerManager::sendReports(std::function<void()> done) {
    // With nothing to report, done is still called, but through the scheduler and not from inside
    // this call.
    if (!addReports(true)) return engine::Scheduler::instance().post(std::move(done));
    // addReports appends, so the back of the line is the last report; done runs on its answer,
    // whatever the code.
    line_.back()->setResponseCallback([done = std::move(done)](int) { done(); });
    goOn();
}

void ServerManager::renewGoods() {
    // A start asks for all of it by itself, after the reports.
    if (GameController::getInstance()->getSceneType() != SceneType::Stage) return;
    // Further calls are dropped until the third answer clears the flag, so a burst of them costs
    // one round of requests.
    if (std::exchange(renewsGoods_, true)) return;
    sendServer(Request::GetUserWeaponList);
    sendServer(Request::GetUserArtifactList);
    sendServer(Request::GetUserFunctionList, [this](int) {
        renewsGoods_ = false;
        events::post(events::buffAllLoad);
    });
}

// --- the line ---

bool ServerManager::isHeld() const {
    // An unset link counts as not held.
    const auto& isAsked = Links::get().isNetworkConnectionError;
    return isAsked && isAsked();
}

bool ServerManager::holds(const HttpData* call) const {
    return isHeld() && std::find(line_.begin(), line_.end(), call) != line_.end();
}

void ServerManager::join(HttpData* call) {
    using After = HttpData::After;
    // What comes late changes the purse, and the server may have booked it long ago.
    if (call->after() != After::Nothing && addReports(call->after() >= After::AllReports))
        sendServer(Request::GetUserInfoData);
    line_.emplace_back(call);
    // A held line starts only a call that stands alone in it; for example, a second call joining
    // then just waits.
    if (line_.size() == 1 || !isHeld()) goOn();
}

// Returns true only if a report was really added, which sendReports relies on when it takes the
// back of the line. Entries under way are skipped, so they aren't sent twice.
bool ServerManager::addReports(bool alsoSetAside) {
    using State = Ledger::Entry::State;
    bool areAny = false;
    std::vector<std::string> unknown;  // of another version: nobody could ever send them
    for (Ledger::Entry& entry : Ledger::getInstance()->entries()) {
        if (entry.state == State::UnderWay || (entry.state == State::SetAside && !alsoSetAside))
            continue;
        HttpData* report = GameServer::repeat(entry);
        if (report)
            line_.emplace_back(report);
        else
            unknown.push_back(entry.id);
        areAny |= report != nullptr;
    }
    // Settled after the loop, so that the entries aren't changed while they are being walked.
    for (const std::string& id : unknown) Ledger::getInstance()->settle(id, false);
    return areAny;
}

void ServerManager::goOn() {
    if (line_.empty()) return;
    // An own reference keeps the call alive even if it is taken out of the line while it leaves or
    // gives up.
    const engine::Ref<HttpData> first = line_.front();
    // A play begins only after the reports of the one before.
    const auto& entries = Ledger::getInstance()->entries();
    // One entry still Waiting is enough to make a call with After::Answers give up. A call already
    // in flight is exempt.
    const bool isTooEarly =
        first->after() == HttpData::After::Answers && !first->isInFlight() &&
        std::any_of(entries.begin(), entries.end(), [](const Ledger::Entry& entry) {
            return entry.state == Ledger::Entry::State::Waiting;
        });
    isTooEarly ? first->giveUp() : first->leave();
}

// True only if the call was still in the line, so a second step for the same call returns false.
bool ServerManager::step(HttpData* call) {
    return std::erase(line_, call) > 0;
}

void ServerManager::giveUp() {
    engine::Scheduler::instance().post([this] {
        Line waiting;
        // Calls in flight stay and get their answer. The others move to a list of their own first,
        // so that whatever giveUp() sets off can change line_ without disturbing the loop below.
        std::erase_if(line_, [&waiting](const auto& call) {
            if (call->isInFlight()) return false;
            waiting.push_back(call);
            return true;
        });
        for (const auto& call : waiting) {
            call->giveUp();
            goOn();
        }
    });
}

// --- codes ---

const char* ServerManager::getServerCategory(Request::Type kind) {
    switch (kind) {
        case Request::DoUserRequest:
            return "requestaction";
        case Request::BuildUpUserWeapon:
        case Request::BuildUpUserArtifact:
            return "enhance";
        case Request::UpgradeUserWeapon:
        case Request::UpgradeUserArtifact:
            return "evolve";
        case Request::UseCouponByUser:
            return "coupon";
        case Request::BeginUserPlay:
        case Request::BeginUserDailyDungeon:
            return "dungeon";
        case Request::DoUserQuestDaily:
        case Request::DoUserAchieveLevel:
            return "quest";
        case Request::DoUserBuy:
            return "shop";
        case Request::RecordUserAdvertise:
            return "advertise";
        case Request::CollectUserFactory:
            return "product";
        default:
            return "";
    }
}

// Negative codes, 1000 to 1007, 5000 to 5005, 10002 and 10003 don't count as an answer; other
// codes do, errors included: 1007 gives false, 1008 gives true.
bool ServerManager::isAnswered(int code) {
    const bool isTrouble = (code >= 1000 && code <= 1007) || (code >= 5000 && code <= 5005);
    return code >= 0 && code != 10002 && code != 10003 && !isTrouble;
}

void ServerManager::showResultCode(const std::string& category, int code) {
    // Codes up to 9, negative ones included, pass silently; 10 is the first to be shown and
    // logged.
    if (code <= 9) return;
    if (const auto& show = Links::get().showMessage)
        show(FinderLocaleManager().getServerCode(category, code));
    FileLogger::getInstance()->writeLog("> Server Error Code, category:%s, code: %d",
                                        category.c_str(), code);
}

int ServerManager::connectionCheck() {
    // A missing connection is told through the event alone; the return value is 0 either way.
    if (Connectivity::isConnectedToInternet()) return 0;
    GameServer::HttpError error;
    events::post(events::networkError, &error);
    return 0;
}

void ServerManager::onWithheld(int code) {
    // Calls a copy, so the listener may replace or clear withheld_ while it runs.
    if (const auto listener = withheld_) listener(code);
}
