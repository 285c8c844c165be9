#pragma once

#include <gtest/gtest.h>

#include "app/AuthController.h"
#include "app/ServerAddress.h"
#include "engine/files/Settings.h"
#include "net/HttpData.h"
#include "net/HttpSession.h"
#include "net/Requests.h"
#include "platform/Accounts.h"
#include "server/GameServer.h"
#include "support/Folder.h"
#include "support/Frames.h"

// A device with a game server of its own, on a Friday morning. Nobody has played on it yet.
class Online : public testing::Test {
protected:
    using Request = GameServer::Request;
    static constexpr int kSilence = -1000;  // no answer came

    void SetUp() override {
        engine::clock::startStepped(1'741'341'600);
        engine::settings::open(folder_ / "settings");
        engine::settings::setText("device.own.id", "device-7");
        GameServer::registerRequests();
        registerAccounts();
        AuthController::getInstance()->setAuthType(99);
        server_ = std::make_unique<server::GameServer>(server::GameServer::Options{
            folder_ / "players", BUILD_DIR "/content/data/gamedata.db",
            BUILD_DIR "/server/serverdata.db", 0, engine::clock::epochSeconds});
        ASSERT_NE(server_->port(), 0);
        for (const int region : {0, 1}) GameServer::setBaseAddress(region, server_->address());
    }

    static GameServer::HttpSession& session() { return *GameServer::HttpSession::getInstance(); }

    // Sends, and waits for the answer.
    static int call(Request::Type kind, const engine::ValueMap& parameters = {},
                    std::shared_ptr<void> data = nullptr) {
        return call(GameServer::HttpFactory::create(kind), parameters, std::move(data));
    }
    static int call(GameServer::HttpData* request, const engine::ValueMap& parameters = {},
                    std::shared_ptr<void> data = nullptr) {
        auto code = std::make_shared<int>(kSilence);
        request->setData(std::move(data));
        request->setResponseCallback([code](int given) { *code = given; });
        request->requestData(parameters);
        frames::until(
            [&] { return *code != kSilence || engine::HttpClient::instance().pending() == 0; });
        frames::run(0.1);
        return *code;
    }

    void logIn() {
        ASSERT_EQ(call(Request::GetUserSession), 3);
        ASSERT_EQ(call(Request::CreateUserInfo), 0);
        ASSERT_EQ(call(Request::GetUserSession), 0);
        ASSERT_EQ(call(Request::InsertUserAuth), 0);
        ASSERT_EQ(call(Request::WebToken), 0);
    }

    Folder folder_;
    std::unique_ptr<server::GameServer> server_;
};
