#pragma once

#include "platform/device/device.h"

inline namespace brindle {

// One connection to the device's newer configuration interface, or to its face databases. Shared with
// a worker that may outlive the page, it is closed when the last of them lets go. It serves the login
// that it was made in: once that has ended, it sends nothing and opens no more.
class CgiSession {
public:
    explicit CgiSession(SessionKind kind = SessionKind::Cgi)
        : kind_(kind)
    {
    }
    CgiSession(const CgiSession&) = delete;
    CgiSession& operator=(const CgiSession&) = delete;
    ~CgiSession();

    // Opens the connection that a login record names, unless it is open; a device without the
    // interface stays closed.
    int ensureOpen(const char (&connection)[512]);
    void close();
    bool isOpen() const { return session_ && !login_.hasEnded(); }

    int get(CgiItem item, int key, IJTConfig& out, int subKey = -1);
    int set(CgiItem item, int key, const IJTConfig& in, int subKey = -1);
    int run(CgiItem item, int key = -1, const IJTConfig* in = nullptr, IJTConfig* out = nullptr);

private:
    int call(const CgiCall& call, const IJTConfig* in, IJTConfig* out);

    const SessionKind kind_;
    const DeviceLogin login_;
    std::weak_ptr<DeviceBackend> backend_; // numbers of sessions are its own
    quint64 session_ = 0;
};

}
