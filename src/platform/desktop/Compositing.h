#pragma once

#include "platform/Export.h"
#include "platform/PerApplication.h"

#include <QObject>

#include <memory>

class QAbstractNativeEventFilter;

namespace platform {

// Tells whether the window system blends translucent windows with what lies below them. Where it doesn't,
// their transparent pixels are black.
class CORVANE_EXPORT Compositing : public QObject
{
    Q_OBJECT

public:
    ~Compositing() override;

    // Lives as long as the application object; null without one.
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
