#pragma once

#include <QRect>

#include <qpa/qplatformscreen.h>
#include <qpa/qwindowsysteminterface.h>

namespace support {

// Adds a screen to the application until it is deleted. The rectangle is in the coordinates of widgets.
class ExtraScreen
{
public:
    explicit ExtraScreen(const QRect& geometry, double scale = 1)
        : m_screen(new Screen(geometry, scale))
    {
        QWindowSystemInterface::handleScreenAdded(m_screen);
    }
    ~ExtraScreen() { QWindowSystemInterface::handleScreenRemoved(m_screen); }
    ExtraScreen(const ExtraScreen&) = delete;
    ExtraScreen& operator=(const ExtraScreen&) = delete;

private:
    class Screen : public QPlatformScreen
    {
    public:
        Screen(const QRect& geometry, double scale)
            : m_geometry(geometry)
            , m_scale(scale)
        {}
        QRect geometry() const override { return m_geometry; }
        qreal devicePixelRatio() const override { return m_scale; }
        int depth() const override { return 32; }
        QImage::Format format() const override { return QImage::Format_RGB32; }

    private:
        const QRect m_geometry;
        const double m_scale;
    };

    Screen* const m_screen;
};

} // namespace support
