#pragma once

#include "platform/device/device.h"

#include <condition_variable>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <thread>
#include <tuple>
#include <vector>

// One call as the device received it.
struct DeviceCall {
    QString name; // of the operation or item; "Open" and "Close" for connections, "PTZ" for cameras
    std::optional<CgiCall> cgi;
    std::shared_ptr<const IJTConfig> in; // copies of the objects as they were handed in
    std::shared_ptr<const IJTConfig> out;
    bool writes = false;
    bool acts = false; // writes something else than one of the records it could have read
    int timeoutMs = 0;
    std::thread::id thread;
    int result = 0;

    // The channel or other part that the call addresses.
    qint64 scope() const;

    template <class T>
    const T& sent() const
    {
        return dynamic_cast<const T&>(*in);
    }
};

// What a "PTZ" call carries.
struct PtzOrder : ConfigRecord<PtzOrder> {
    JTPtzCommand command{};
    int channel = 0;
    qint64 p1 = 0;
    qint64 p2 = 0;
    bool stop = false;

    qint64 requestScope() const override { return channel; }
};

// What an "Open" call carries.
struct LoginOrder : ConfigRecord<LoginOrder> {
    CJTUrl url;
};

// Which calls a script applies to: all, or those of one operation, or of one part of it.
struct CallMatch {
    CallMatch() = default;
    CallMatch(quint32 code, std::optional<qint64> scope = {});
    CallMatch(CgiItem item, std::optional<qint64> scope = {});
    CallMatch(const char* name)
        : name(QString::fromLatin1(name))
    {
    }

    static CallMatch anyWrite();

    bool matches(const DeviceCall& call) const;

    QString name;
    std::optional<qint64> scope;
    bool writes = false; // only calls that write
};

// Copies only these members.
template <class T, class... Member>
void copyMembers(T& to, const T& from, Member... members)
{
    ((to.*members = from.*members), ...);
}

// A device that keeps what is written to it. Reads and writes need no code of their own: it
// holds one object for each read code (and request key) or CGI item (with its keys), and
// answers from that.
class SimulatedDevice : public DeviceBackend {
public:
    using Handler = std::function<int(const DeviceCall& call, IJTConfig* in, IJTConfig* out)>;
    // The operation or item that reads an object, its key and, for an item, the sub-key.
    using StoreKey = std::tuple<QString, qint64, int>;
    // An object in it never changes; a write replaces it.
    using Store = std::map<StoreKey, std::shared_ptr<const IJTConfig>>;

    explicit SimulatedDevice(bool isCamera = false, int channelCount = 0)
        : isCamera_(isCamera)
        , channelCount_(channelCount)
    {
    }
    static std::shared_ptr<SimulatedDevice> recorder();
    static std::shared_ptr<SimulatedDevice> largeRecorder(); // with 64 channels
    static std::shared_ptr<SimulatedDevice> camera();

    int channelCount() const { return channelCount_; }

    void put(quint32 readCode, const IJTConfig& object);
    void put(CgiItem item, int key, const IJTConfig& object, int subKey = -1);
    // For a large object that all devices of its kind and size hold alike: it is made only once.
    void putCommon(quint32 readCode, qint64 key, const std::function<std::unique_ptr<IJTConfig>()>& make);
    // All that the device holds now.
    Store contents() const;
    // Puts the matching objects back as they were.
    void restore(const Store& before, const CallMatch& match);

    template <class T>
    T stored(quint32 readCode, qint64 key = 0) const
    {
        return dynamic_cast<const T&>(*storedObject({deviceOperation(readCode)->name, key, -1}));
    }
    template <class T>
    T stored(CgiItem item, int key, int subKey = -1) const
    {
        return dynamic_cast<const T&>(*storedObject({itemName(item), key, subKey}));
    }

    // The matching calls after the first `skip` fail, as often as `times` says.
    void fail(const CallMatch& match, int result = -1, int times = 1, int skip = 0);
    // A call that is delayed up to its time-out or beyond ends with TimedOut.
    void delay(const CallMatch& match, int ms);
    // Replaces what the device does; the newest handler wins.
    void handle(const CallMatch& match, Handler handler);
    // A write that changes only a part of the object stored: `change` puts the part of what was sent
    // into it, often with copyMembers(), and returns the device's result.
    template <class Stored, class Sent>
    void takeOver(quint32 code, std::function<int(Stored& stored, const Sent& sent)> change)
    {
        const quint32 readCode = deviceOperation(code)->store;
        handle(code, [this, readCode, change](const DeviceCall&, IJTConfig* in, IJTConfig* out) {
            auto object = stored<Stored>(readCode);
            const int result = change(object, dynamic_cast<const Sent&>(in ? *in : *out));
            if (result == DeviceResult::Ok)
                put(readCode, object);
            return result;
        });
    }
    void clearScripts();

    std::vector<DeviceCall> calls() const;
    std::vector<DeviceCall> calls(const CallMatch& match) const;
    void clearCalls();
    bool isOpen(quint64 handle) const;
    // Ends every connection, as a restart of the device does.
    void disconnectAll();

    int open(const CJTUrl& url, const QByteArray& openParam, const QString& accessKey, quint64* handle) override;
    void close(quint64 handle) override;
    int control(quint64 handle, quint32 code, IJTConfig* in, IJTConfig* out, int timeoutMs) override;
    int ptz(quint64 handle, JTPtzCommand command, int channel, qint64 p1, qint64 p2, bool stop) override;
    int openSession(SessionKind kind, const QByteArray& connection, quint64* session) override;
    void closeSession(quint64 session) override;
    int call(quint64 session, const CgiCall& call, const IJTConfig* in, IJTConfig* out) override;

private:
    struct Failure {
        CallMatch match;
        int result;
        int times;
        int skip;
    };

    static std::shared_ptr<SimulatedDevice> ready(bool camera, int channelCount);
    static QString itemName(CgiItem item);
    std::shared_ptr<const IJTConfig> storedObject(const StoreKey& key) const;
    int connect(DeviceCall call, quint64* handle);
    int perform(quint64 handle, DeviceCall call, const StoreKey& store, IJTConfig* in, IJTConfig* out);
    int answer(const DeviceCall& call, const StoreKey& store, IJTConfig* in, IJTConfig* out);
    int scriptedResult(const DeviceCall& call);
    // Null when the device only keeps what it is told.
    Handler handlerFor(const DeviceCall& call) const;

    const bool isCamera_;
    const int channelCount_;
    mutable std::mutex mutex_;
    std::condition_variable closed_;
    quint64 lastHandle_ = 0;
    std::set<quint64> open_;
    Store store_;
    std::vector<Failure> failures_;
    std::vector<std::pair<CallMatch, int>> delays_;
    std::vector<std::pair<CallMatch, Handler>> handlers_;
    std::size_t builtIn_ = 0; // handlers that belong to the device itself
    std::vector<DeviceCall> calls_;
};
