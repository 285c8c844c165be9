#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <functional>
#include <string>
#include <thread>

// Takes one connection after another, reads the request and hands it to `answer`, which gives the
// raw bytes to send back; then it hangs up.
class RawServer {
public:
    using Answer = std::function<std::string(const std::string& request)>;

    explicit RawServer(Answer answer) : answer_(std::move(answer)) {
        socket_ = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t length = sizeof address;
        bind(socket_, reinterpret_cast<sockaddr*>(&address), length);
        listen(socket_, 16);
        getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &length);
        port_ = ntohs(address.sin_port);
        thread_ = std::thread([this] { serve(); });
    }
    ~RawServer() {
        ending_ = true;
        thread_.join();
        close(socket_);
    }

    std::string url(const std::string& path = "/") const {
        return "http://127.0.0.1:" + std::to_string(port_) + path;
    }

private:
    void serve() {
        while (!ending_) {
            pollfd wait{socket_, POLLIN, 0};
            if (poll(&wait, 1, 10) <= 0) continue;
            const int peer = accept(socket_, nullptr, nullptr);
            std::string request;
            char part[4096];
            while (!isWhole(request)) {
                const ssize_t got = recv(peer, part, sizeof part, 0);
                if (got <= 0) break;
                request.append(part, static_cast<std::size_t>(got));
            }
            std::string reply = answer_(request);
            while (!reply.empty()) {
                const ssize_t sent = send(peer, reply.data(), reply.size(), MSG_NOSIGNAL);
                if (sent <= 0) break;
                reply.erase(0, static_cast<std::size_t>(sent));
            }
            close(peer);
        }
    }
    static bool isWhole(const std::string& request) {
        const std::size_t end = request.find("\r\n\r\n");
        if (end == std::string::npos) return false;
        const std::size_t length = request.find("Content-Length: ");
        return length == std::string::npos ||
               request.size() >= end + 4 + std::stoul(request.substr(length + 16));
    }

    Answer answer_;
    int socket_ = -1;
    int port_ = 0;
    std::atomic<bool> ending_{false};
    std::thread thread_;
};

inline std::string reply(const std::string& body, const std::string& headers = "") {
    return "HTTP/1.1 200 OK\r\n" + headers + "Content-Length: " + std::to_string(body.size()) +
           "\r\nConnection: close\r\n\r\n" + body;
}
