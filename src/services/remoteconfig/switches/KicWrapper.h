#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>
#include <mutex>

class KicSettings;

// Owns a program's switches, which are read when they are first needed. Owned by the application object.
class CORVANE_EXPORT KicWrapper : public QObject
{
public:
    explicit KicWrapper(QObject* parent);
    ~KicWrapper() override;

    // Returns the switches, which the first call creates. Their signals are emitted on the thread of that
    // call. Thread-safe.
    KicSettings* settings();

private:
    std::mutex m_mutex;
    std::unique_ptr<KicSettings> m_settings;
};
