#include "platform/desktop/TitleBars.h"

#include "platform/PerApplication.h"
#include "platform/desktop/X11.h"

#include <QGuiApplication>
#include <QPlatformSurfaceEvent>
#include <QWindow>

namespace platform {

namespace {

// Sets the property of each window as soon as the window system knows the window.
class TitleBarWish : public QObject
{
public:
    explicit TitleBarWish(QObject* parent)
        : QObject(parent)
    {
        parent->installEventFilter(this);
    }

    void setDark(bool dark)
    {
        m_dark = dark;
        for (const QWindow* window : QGuiApplication::topLevelWindows()) {
            if (window->handle())
                tell(*window);
        }
    }

    bool eventFilter(QObject* watched, QEvent* event) override
    {
        if (event->type() == QEvent::PlatformSurface &&
            static_cast<QPlatformSurfaceEvent*>(event)->surfaceEventType() ==
                QPlatformSurfaceEvent::SurfaceCreated) {
            const auto* window = qobject_cast<QWindow*>(watched);
            if (window && window->isTopLevel())
                tell(*window);
        }
        return false;
    }

private:
    void tell(const QWindow& window) const
    {
        const QByteArray variant = m_dark ? "dark" : "light";
        xcb_change_property(xConnection(), XCB_PROP_MODE_REPLACE, xcb_window_t(window.winId()), m_property,
                            m_textType, 8, uint32_t(variant.size()), variant.constData());
    }

    const xcb_atom_t m_property = atom("_GTK_THEME_VARIANT");
    const xcb_atom_t m_textType = atom("UTF8_STRING");
    bool m_dark = false;
};

} // namespace

bool setDarkTitleBars(bool dark)
{
    if (!isX11())
        return false;
    perApplication<TitleBarWish>()->setDark(dark);
    return true;
}

} // namespace platform
