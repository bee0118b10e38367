#pragma once

#include "platform/Export.h"

#include <QElapsedTimer>
#include <QObject>

#include <functional>

class QTimer;

// A timer that fires when its interval has passed and the application is idle. If the host doesn't report
// when it is idle, works like an ordinary timer.
class CORVANE_EXPORT KTimerByIdle : public QObject
{
    Q_OBJECT

public:
    explicit KTimerByIdle(QObject* parent = nullptr, bool idleFlag = false);
    ~KTimerByIdle() override;

    void setInterval(quint64 milliseconds);
    void setSingleShot(bool isSingleShot);
    // Replaces the callback. It is called on the context's thread, and not at all if the context has been
    // deleted.
    void setCallback(QObject* context, std::function<void()> callback);

    void start();
    void stop();

    bool event(QEvent* event) override;

private:
    void registerWithHost();
    void fire();

    bool m_isInitialized = false;
    bool m_isActive = false;
    bool m_isSingleShot = false;
    const bool m_idleFlag;
    quint64 m_interval = 0;
    QElapsedTimer m_sinceLastTime;
    std::function<void()> m_callback;
    QTimer* m_timer = nullptr; // used if the host doesn't report when it is idle
};
