#pragma once

#include <QProcess>

namespace support {

// An X11 display for tests that need real windows. Make it the first base class of a fixture, before the one
// that creates the application, which then uses this display.
class VirtualDisplay
{
protected:
    explicit VirtualDisplay(int colorDepth = 24)
    {
        m_server.start("Xvfb", {"-displayfd", "1", "-screen", "0", "1280x1024x" + QString::number(colorDepth),
                                "-nolisten", "tcp"});
        if (m_server.waitForStarted(-1) && m_server.waitForReadyRead(-1)) {
            qputenv("DISPLAY", ':' + m_server.readLine().trimmed());
            qputenv("QT_QPA_PLATFORM", "xcb");
            // Widgets don't need OpenGL, and its software driver starts slowly.
            qputenv("QT_XCB_GL_INTEGRATION", "none");
        }
    }
    ~VirtualDisplay()
    {
        m_server.terminate();
        m_server.waitForFinished(-1);
    }

private:
    QProcess m_server;
};

// A display with a window manager.
class ManagedDisplay : public VirtualDisplay
{
protected:
    ManagedDisplay()
    {
        m_manager.start("openbox", {"--startup", "echo ready"});
        while (m_manager.waitForReadyRead(-1) && !m_manager.readAll().contains("ready")) {
        }
    }
    ~ManagedDisplay()
    {
        m_manager.terminate();
        m_manager.waitForFinished(-1);
    }

private:
    QProcess m_manager;
};

} // namespace support
