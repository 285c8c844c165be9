/*
 * Keeps, in one shared object, who the player is and the tokens that go out with requests, along
 * with a running count of bytes moved. Readers of replies fill it and later calls draw on it, so
 * the session's reply has to be read before a call that carries key and id, and the web token
 * before one that sends it as a header.
 */
#pragma once

#include <cstdint>
#include <string>

#include "data/Singleton.h"

namespace GameServer {

// Who the player is to the game server between two requests. Keys and tokens never reach a log.
class HttpSession : public Singleton<HttpSession> {
public:
    // 0 until a session has been read, and 0 again when the server answers that it does not know
    // the device.
    int64_t getUserPID() const { return userPID_; }
    void setUserPID(int64_t id) { userPID_ = id; }
    const std::string& getUserKeyID() const { return userKeyID_; }
    void setUserKeyID(const std::string& id) { userKeyID_ = id; }
    const std::string& getAuthSession() const { return authSession_; }  // sent as "userKey"
    void setAuthSession(const std::string& key) { authSession_ = key; }
    const std::string& getAuthReference() const { return authReference_; }
    void setAuthReference(const std::string& reference) { authReference_ = reference; }
    const std::string& getLogoffTime() const { return logoffTime_; }
    void setLogoffTime(const std::string& time) { logoffTime_ = time; }
    const std::string& getLoginTime() const { return loginTime_; }
    void setLoginTime(const std::string& time) { loginTime_ = time; }
    int16_t getUserTerms() const { return userTerms_; }  // 1 = agreed
    void setUserTerms(int16_t terms) { userTerms_ = terms; }
    int16_t getNickNameChanged() const { return nickNameChanged_; }
    void setNickNameChanged(int16_t changed) { nickNameChanged_ = changed; }
    const std::string& getWebToken() const { return webToken_; }
    void setWebToken(const std::string& token) { webToken_ = token; }

    // Calls with 100 and then 50 leave 150; no method here sets the count back.
    void setResponseDataSize(uint64_t bytes) { received_ += bytes; }  // adds
    void setRequestDataSize(uint64_t bytes) { sent_ += bytes; }
    uint64_t getHttpDataSize() const { return received_ + sent_; }

private:
    int64_t userPID_ = 0;
    std::string userKeyID_, authSession_, authReference_, logoffTime_, loginTime_, webToken_;
    int16_t userTerms_ = 0, nickNameChanged_ = 0;
    uint64_t received_ = 0, sent_ = 0;
};

}  // namespace GameServer
