#pragma once

#include "platform/Export.h"
#include "platform/Settings.h"

#include <QObject>

#include <memory>

namespace platform {

// Tells when something in a part of the settings has changed, whichever process changed it. Owned by who
// listens; needs the event loop of its thread.
class CORVANE_EXPORT SettingsWatcher : public QObject
{
    Q_OBJECT
public:
    // Watches where the settings object stands now, with everything below, in that object's scope.
    explicit SettingsWatcher(const Settings& place, QObject* parent = nullptr);
    ~SettingsWatcher() override;

Q_SIGNALS:
    void changed();

private:
    struct Private;
    std::unique_ptr<Private> d;
};

} // namespace platform
