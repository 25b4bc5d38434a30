#include "simulator/simulateddevice.h"

#include <QMetaEnum>

using Lock = std::unique_lock<std::mutex>;

qint64 DeviceCall::scope() const
{
    const IJTConfig* request = in ? in.get() : out.get();
    return cgi ? cgi->key : request ? request->requestScope() : 0;
}

CallMatch::CallMatch(quint32 code, std::optional<qint64> scope)
    : name(QString::fromLatin1(deviceOperation(code)->name))
    , scope(scope)
{
}

CallMatch::CallMatch(CgiItem item, std::optional<qint64> scope)
    : name(QString::fromLatin1(QMetaEnum::fromType<CgiItem>().valueToKey(item)))
    , scope(scope)
{
}

CallMatch CallMatch::anyWrite()
{
    CallMatch match;
    match.writes = true;
    return match;
}

bool CallMatch::matches(const DeviceCall& call) const
{
    return (call.writes || !writes) && (name.isEmpty() || name == call.name) && (!scope || *scope == call.scope());
}

QString SimulatedDevice::itemName(CgiItem item)
{
    return CallMatch(item).name;
}

void SimulatedDevice::put(quint32 readCode, const IJTConfig& object)
{
    const Lock lock(mutex_);
    store_[{deviceOperation(readCode)->name, object.requestKey(), -1}] = object.copy();
}

void SimulatedDevice::put(CgiItem item, int key, const IJTConfig& object, int subKey)
{
    const Lock lock(mutex_);
    store_[{itemName(item), key, subKey}] = object.copy();
}

void SimulatedDevice::putCommon(quint32 readCode, qint64 key, const std::function<std::unique_ptr<IJTConfig>()>& make)
{
    static std::mutex mutex;
    static std::map<std::tuple<bool, int, StoreKey>, std::shared_ptr<const IJTConfig>> made;
    const StoreKey storeKey{deviceOperation(readCode)->name, key, -1};
    const Lock madeLock(mutex);
    std::shared_ptr<const IJTConfig>& object = made[{isCamera_, channelCount_, storeKey}];
    if (!object)
        object = make();
    const Lock lock(mutex_);
    store_[storeKey] = object;
}

SimulatedDevice::Store SimulatedDevice::contents() const
{
    const Lock lock(mutex_);
    return store_;
}

void SimulatedDevice::restore(const Store& before, const CallMatch& match)
{
    const Lock lock(mutex_);
    for (const auto& [key, object] : before) {
        if (std::get<QString>(key) == match.name && (!match.scope || std::get<qint64>(key) == *match.scope))
            store_[key] = object;
    }
}

std::shared_ptr<const IJTConfig> SimulatedDevice::storedObject(const StoreKey& key) const
{
    const Lock lock(mutex_);
    const auto found = store_.find(key);
    return found == store_.end() ? nullptr : found->second;
}

void SimulatedDevice::fail(const CallMatch& match, int result, int times, int skip)
{
    const Lock lock(mutex_);
    failures_.push_back({match, result, times, skip});
}

void SimulatedDevice::delay(const CallMatch& match, int ms)
{
    const Lock lock(mutex_);
    delays_.emplace_back(match, ms);
}

void SimulatedDevice::handle(const CallMatch& match, Handler handler)
{
    const Lock lock(mutex_);
    handlers_.emplace_back(match, std::move(handler));
}

void SimulatedDevice::clearScripts()
{
    const Lock lock(mutex_);
    failures_.clear();
    delays_.clear();
    handlers_.resize(builtIn_);
}

std::vector<DeviceCall> SimulatedDevice::calls() const
{
    const Lock lock(mutex_);
    return calls_;
}

std::vector<DeviceCall> SimulatedDevice::calls(const CallMatch& match) const
{
    std::vector<DeviceCall> found;
    for (const DeviceCall& call : calls()) {
        if (match.matches(call))
            found.push_back(call);
    }
    return found;
}

void SimulatedDevice::clearCalls()
{
    const Lock lock(mutex_);
    calls_.clear();
}

bool SimulatedDevice::isOpen(quint64 handle) const
{
    const Lock lock(mutex_);
    return open_.count(handle) != 0;
}

void SimulatedDevice::disconnectAll()
{
    const Lock lock(mutex_);
    open_.clear();
    closed_.notify_all();
}

int SimulatedDevice::connect(DeviceCall call, quint64* handle)
{
    call.thread = std::this_thread::get_id();
    Lock lock(mutex_);
    for (const auto& [match, ms] : delays_) {
        if (match.matches(call))
            closed_.wait_for(lock, std::chrono::milliseconds(ms), [] { return false; });
    }
    call.result = scriptedResult(call);
    const Handler handler = handlerFor(call);
    if (call.result == DeviceResult::Ok && handler) {
        lock.unlock();
        call.result = handler(call, nullptr, nullptr);
        lock.lock();
    }
    calls_.push_back(call);
    if (call.result == DeviceResult::Ok)
        open_.insert(*handle = ++lastHandle_);
    return call.result;
}

int SimulatedDevice::open(const CJTUrl& url, const QByteArray&, const QString&, quint64* handle)
{
    LoginOrder order;
    order.url = url;
    DeviceCall call;
    call.name = "Open";
    call.in = order.copy();
    return connect(std::move(call), handle);
}

void SimulatedDevice::close(quint64 handle)
{
    const Lock lock(mutex_);
    DeviceCall call;
    call.name = "Close";
    call.thread = std::this_thread::get_id();
    call.result = open_.erase(handle) ? DeviceResult::Ok : DeviceResult::NoHandle;
    calls_.push_back(std::move(call));
    closed_.notify_all();
}

int SimulatedDevice::openSession(SessionKind, const QByteArray&, quint64* session)
{
    DeviceCall call;
    call.name = "OpenSession";
    return connect(std::move(call), session);
}

void SimulatedDevice::closeSession(quint64 session)
{
    close(session);
}

int SimulatedDevice::control(quint64 handle, quint32 code, IJTConfig* in, IJTConfig* out, int timeoutMs)
{
    const DeviceOperation* operation = deviceOperation(code);
    if (!operation)
        return DeviceResult::NotSupported;
    DeviceCall call;
    call.name = operation->name;
    call.writes = operation->writes();
    call.acts = operation->acts;
    call.timeoutMs = timeoutMs;
    if (bool(in) != operation->usesIn() || bool(out) != operation->usesOut())
        return DeviceResult::WrongSlot;
    const DeviceOperation* store = operation->store ? deviceOperation(operation->store) : operation;
    const IJTConfig* request = in ? in : out;
    return perform(handle, std::move(call), {store->name, request ? request->requestKey() : 0, -1}, in, out);
}

int SimulatedDevice::ptz(quint64 handle, JTPtzCommand command, int channel, qint64 p1, qint64 p2, bool stop)
{
    PtzOrder order;
    order.command = command;
    order.channel = channel;
    order.p1 = p1;
    order.p2 = p2;
    order.stop = stop;
    DeviceCall call;
    call.name = "PTZ";
    call.timeoutMs = 5000;
    return perform(handle, std::move(call), {}, &order, nullptr);
}

// What runs without changing the device; everything else that runs is an action.
static bool onlyAsks(CgiItem item)
{
    static const std::set<CgiItem> questions = {
        CgiItem::PreviewSnapshot, CgiItem::LicencePlateDatabaseLPSearch, CgiItem::HeatmapSearch,
        CgiItem::FaceDatabaseSearch, CgiItem::FaceDatabaseVersionCheck, CgiItem::FaceDatabasePictureListSearch,
        CgiItem::FaceDatabaseGetPicture, CgiItem::FaceDatabaseModelingStatus};
    return questions.count(item) != 0;
}

int SimulatedDevice::call(quint64 session, const CgiCall& cgi, const IJTConfig* in, IJTConfig* out)
{
    DeviceCall call;
    call.name = itemName(cgi.item);
    call.cgi = cgi;
    // Switching a smart function changes the channel's plan.
    call.acts = cgi.verb == CgiVerb::Run ? !onlyAsks(cgi.item)
                                         : cgi.verb == CgiVerb::Set && cgi.item == CgiItem::SmartExclude;
    call.writes = cgi.verb == CgiVerb::Set || call.acts;
    call.timeoutMs = 5000;
    return perform(session, std::move(call), {itemName(cgi.item), cgi.key, cgi.subKey}, const_cast<IJTConfig*>(in), out);
}

int SimulatedDevice::perform(quint64 handle, DeviceCall call, const StoreKey& store, IJTConfig* in, IJTConfig* out)
{
    call.thread = std::this_thread::get_id();
    call.in = in ? in->copy() : nullptr;
    call.out = out ? out->copy() : nullptr;

    Lock lock(mutex_);
    const std::size_t entry = calls_.size();
    calls_.push_back(call);
    const auto isClosed = [&] { return open_.count(handle) == 0; };
    const auto end = [&](int result) {
        if (entry < calls_.size())
            calls_[entry].result = result;
        return result;
    };

    int wait = 0;
    for (const auto& [match, ms] : delays_) {
        if (match.matches(call))
            wait = std::max(wait, ms);
    }
    if (closed_.wait_for(lock, std::chrono::milliseconds(std::min(wait, call.timeoutMs)), isClosed))
        return end(DeviceResult::NoHandle);
    if (wait > 0 && wait >= call.timeoutMs)
        return end(DeviceResult::TimedOut);
    if (const int result = scriptedResult(call))
        return end(result);

    const Handler run = handlerFor(call);
    if (!run)
        return end(answer(call, store, in, out));
    // Handlers ask and change the device themselves.
    lock.unlock();
    const int result = run(call, in, out);
    lock.lock();
    return end(result);
}

SimulatedDevice::Handler SimulatedDevice::handlerFor(const DeviceCall& call) const
{
    const auto handler = std::find_if(handlers_.rbegin(), handlers_.rend(),
                                      [&](const auto& each) { return each.first.matches(call); });
    return handler == handlers_.rend() ? nullptr : handler->second;
}

int SimulatedDevice::answer(const DeviceCall& call, const StoreKey& key, IJTConfig* in, IJTConfig* out)
{
    IJTConfig* object = in ? in : out;
    const auto found = store_.find(key);
    if (!object || found == store_.end())
        return DeviceResult::NotSupported;
    if (!call.writes)
        return object->take(*found->second, *object) ? DeviceResult::Ok : DeviceResult::WrongObject;
    std::shared_ptr<IJTConfig> changed = found->second->copy();
    if (!changed->take(*object, *object))
        return DeviceResult::WrongObject;
    found->second = std::move(changed);
    return DeviceResult::Ok;
}

int SimulatedDevice::scriptedResult(const DeviceCall& call)
{
    for (Failure& failure : failures_) {
        if (!failure.match.matches(call) || failure.times <= 0)
            continue;
        if (failure.skip-- > 0)
            continue;
        --failure.times;
        return failure.result;
    }
    return DeviceResult::Ok;
}
