#pragma once

#include <map>
#include <memory>

#include "server/Store.h"

namespace server {

// Who plays: a file for each player, and which device and which logins belong to whom.
class Accounts {
public:
    Accounts(std::string folder, World& world);

    Store* player(int64_t id);  // null for an unknown one
    int64_t ofDevice(const std::string& device) const;

    int64_t create(const std::string& device, const std::string& language);
    // The road in, as the game walks it; each answers with a result code.
    int link(int64_t player, const std::string& service, const std::string& login);
    int moveHere(int64_t player, const std::string& login);  // the login's account, to this device
    // 0: the device is free for another account. 1: the new login shall belong to this one.
    int suspend(int64_t player);
    // For the tools. The device is free for a newcomer, and so are the logins; or the player is one
    // himself.
    void remove(int64_t player);
    void renew(int64_t player);

private:
    void remember(int64_t id, Store& store);
    void setDevice(int64_t player, const std::string& device);

    std::string folder_;
    World& world_;
    std::map<int64_t, std::unique_ptr<Store>> stores_;
    std::map<std::string, int64_t> devices_, logins_;
    int64_t last_ = 100000;
};

}  // namespace server
