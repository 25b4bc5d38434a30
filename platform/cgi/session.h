#pragma once

#include "platform/device/context.h"
#include "platform/device/device.h"

// One connection to the device's newer configuration interface. Shared with a worker that may
// outlive the page, it is closed when the last of them lets go.
class CgiSession {
public:
    CgiSession() = default;
    CgiSession(const CgiSession&) = delete;
    CgiSession& operator=(const CgiSession&) = delete;
    ~CgiSession();

    // Opens the connection unless it is open; a device without the interface stays closed.
    int ensureOpen(const LoginRecord& record);
    bool isOpen() const { return session_ != 0; }

    int get(CgiItem item, int key, IJTConfig& out, int subKey = -1);
    int set(CgiItem item, int key, const IJTConfig& in, int subKey = -1);
    int run(CgiItem item, int key = -1, const IJTConfig* in = nullptr, IJTConfig* out = nullptr);

private:
    int call(const CgiCall& call, const IJTConfig* in, IJTConfig* out);

    quint64 session_ = 0;
};
