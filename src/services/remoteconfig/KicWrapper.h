#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>
#include <mutex>

class KicSettings;

// Has a program's switches, which nobody reads before the first question. The application object owns it.
class CORVANE_EXPORT KicWrapper : public QObject
{
public:
    explicit KicWrapper(QObject* parent);
    ~KicWrapper() override;

    // Made by the first call, whose thread hears of changes. From any thread.
    KicSettings* settings();

private:
    std::mutex m_mutex;
    std::unique_ptr<KicSettings> m_settings;
};
