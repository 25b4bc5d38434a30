#include "platform/device/context.h"

DeviceContext& deviceContext()
{
    static DeviceContext context;
    return context;
}
