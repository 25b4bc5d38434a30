#pragma once

#include <QtGlobal>

#include <map>
#include <memory>
#include <utility>

inline namespace brindle {

// Every object that travels to or from a device. A read fills an object whose request fields
// (channel, selector) are set; a write carries one.
struct IJTConfig {
    virtual ~IJTConfig() = default;
    virtual std::unique_ptr<IJTConfig> copy() const = 0;
    // Takes over what the request names of another object; false when that has another type.
    virtual bool take(const IJTConfig& from, const IJTConfig& request) = 0;
    // Tells apart the objects that a device keeps under one code; 0 when it keeps one.
    virtual qint64 requestKey() const { return 0; }
    // The channel, or other part, that a request addresses.
    virtual qint64 requestScope() const { return requestKey(); }
};

template <class T>
struct ConfigRecord : IJTConfig {
    std::unique_ptr<IJTConfig> copy() const override { return std::make_unique<T>(static_cast<const T&>(*this)); }

    bool take(const IJTConfig& from, const IJTConfig&) override
    {
        const T* same = dynamic_cast<const T*>(&from);
        if (same)
            static_cast<T&>(*this) = *same;
        return same != nullptr;
    }
};

// A record with common fields and one part for each channel. A request for one channel moves
// the common fields and that part; the other parts, and their addresses, stay.
template <class T, class Rec>
struct ChannelRecords : ConfigRecord<T> {
    using ChannelRecord = Rec;

    int channel = 0; // -1 for all
    std::map<int, Rec> records;

    qint64 requestScope() const override { return channel; }

    Rec* find(int c)
    {
        const auto found = records.find(c);
        return found == records.end() ? nullptr : &found->second;
    }
    const Rec* find(int c) const { return const_cast<ChannelRecords*>(this)->find(c); }

    bool take(const IJTConfig& from, const IJTConfig& request) override
    {
        const T* same = dynamic_cast<const T*>(&from);
        const T* asked = dynamic_cast<const T*>(&request);
        if (!same || !asked)
            return false;
        const int wanted = asked->channel;
        const int own = channel;
        std::map<int, Rec> parts = std::move(records);
        static_cast<T&>(*this) = *same;
        std::map<int, Rec> fresh = std::exchange(records, std::move(parts));
        for (auto& [c, part] : fresh) {
            if (wanted < 0 || wanted == c)
                records[c] = std::move(part);
        }
        channel = own;
        return true;
    }
};

}
