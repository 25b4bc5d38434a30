#include "platform/base/background.h"

inline namespace brindle {

// Its results are posted to the application object, which is there until these routines have run.
template <int threads>
static QThreadPool& pool()
{
    static QPointer<QThreadPool> pool;
    if (!pool) {
        pool = new QThreadPool;
        pool->setMaxThreadCount(threads);
        qAddPostRoutine([] { delete pool; });
    }
    return *pool;
}

QThreadPool& workers()
{
    return pool<16>(); // they wait for the device, not for a processor
}

QThreadPool& lateOrders()
{
    return pool<1>();
}

}
