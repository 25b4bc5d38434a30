#pragma once

#include "platform/config/system.h"

#include <functional>
#include <optional>

// The upgrade of a device by its maker's cloud: asks for newer firmware, starts the upgrade and follows it.
// It has no clock of its own: a second after each step that leaves something to do, `advance` takes the next.
class CloudUpgrade {
public:
    enum class Step { None, Query, Progress };
    // Performs a device operation on the object.
    using Operation = std::function<int(quint32 code, CJTCloudUpgradeInfo& info)>;

    explicit CloudUpgrade(Operation operation);

    // Begins anew with a query, whatever was going on. The device carries on by itself.
    void watch();
    void advance();
    void start();

    Step nextStep() const { return next_; }
    const QString& newVersion() const { return found_.newVersion; }
    const QString& releaseTime() const { return found_.releaseTime; }

    // What the user sees. The status is a key; the progress, while there is one, is empty until it is known.
    QString status;
    std::optional<QString> progress;
    bool canStart = false;
    bool canRefresh = true;

private:
    bool query();
    void readProgress();
    void showPercent(int percent);
    void fail(Step next);

    Operation operation_;
    Step next_ = Step::None;
    CJTCloudUpgradeInfo found_;
    int lastProgress_ = 0;
    int stallTicks_ = 0;
};
