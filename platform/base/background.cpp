#include "platform/base/background.h"

inline namespace brindle {

QThreadPool& workers()
{
    static QPointer<QThreadPool> pool;
    if (!pool) {
        pool = new QThreadPool;
        pool->setMaxThreadCount(16); // they wait for the device, not for a processor
        // Their results are posted to the application object, which is there until these routines have run.
        qAddPostRoutine([] { delete pool; });
    }
    return *pool;
}

}
