#pragma once

#include "platform/Export.h"
#include "platform/PerApplication.h"

#include <QObject>

#include <memory>

class QAbstractNativeEventFilter;

namespace platform {

// Reports whether the window system can show translucent windows. If it can't, their transparent pixels are
// black.
class CORVANE_EXPORT Compositing : public QObject
{
    Q_OBJECT

public:
    ~Compositing() override;

    // Returns the object that emits the signals. It is deleted with the application object. Without an
    // application object, returns null.
    static Compositing* watcher();
    static bool isActive();

Q_SIGNALS:
    void changed(bool active);

private:
    template<typename Object>
    friend Object* ::perApplication();
    explicit Compositing(QObject* parent);
    void check();

    std::unique_ptr<QAbstractNativeEventFilter> m_events;
    bool m_active;
};

} // namespace platform
