#pragma once

#include "platform/Export.h"
#include "platform/Settings.h"

#include <QObject>

#include <memory>

namespace platform {

// Emits a signal when a part of the settings has changed, in this or another process. Owned by the caller.
// The thread needs an event loop.
class CORVANE_EXPORT SettingsWatcher : public QObject
{
    Q_OBJECT
public:
    // Watches the current group of `place` and everything under it, in that object's scope.
    explicit SettingsWatcher(const Settings& place, QObject* parent = nullptr);
    ~SettingsWatcher() override;

Q_SIGNALS:
    void changed();

private:
    struct Private;
    std::unique_ptr<Private> d;
};

} // namespace platform
