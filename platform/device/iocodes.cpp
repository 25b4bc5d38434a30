#include "platform/device/iocodes.h"

#include <algorithm>
#include <iterator>

inline namespace brindle {

static const DeviceOperation operations[] = {
#define PAIR(code, name)                                    \
    {(code), "Get" #name, DeviceOperation::Out, (code)},    \
    {(code) + 1, "Set" #name, DeviceOperation::In, (code)},
#define ONE(code, name, slot, store) {(code), #name, DeviceOperation::slot, (store)},
#define ACT(code, name, slot, store) {(code), #name, DeviceOperation::slot, (store), true},
    JT_OPERATIONS(PAIR, ONE, ACT)
#undef PAIR
#undef ONE
#undef ACT
};

const DeviceOperation* deviceOperation(quint32 code)
{
    const auto found = std::find_if(std::begin(operations), std::end(operations),
                                    [code](const DeviceOperation& each) { return each.code == code; });
    return found == std::end(operations) ? nullptr : found;
}

}
