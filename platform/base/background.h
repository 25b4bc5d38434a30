#pragma once

#include <QCoreApplication>
#include <QPointer>
#include <QThreadPool>

inline namespace brindle {

// Threads for what may take long, since a slow device would keep the client's own pool busy. Asked for by the
// user-interface thread; the application waits for them when it ends.
QThreadPool& workers();
// The same with a single thread: one after another, in the order given.
QThreadPool& lateOrders();

// From any thread: runs the action with the object later, on the user-interface thread, if it is still there by then.
// Only that thread looks at the pointer.
template <class Object, class Action>
void runLater(const QPointer<Object>& object, Action action)
{
    QMetaObject::invokeMethod(
        qApp,
        [object, action = std::move(action)]() mutable {
            if (object)
                action(object.data());
        },
        Qt::QueuedConnection);
}

}
