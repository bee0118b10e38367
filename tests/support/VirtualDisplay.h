#pragma once

#include <QProcess>

namespace support {

// A display of the test's own, for what only a real window system shows. A fixture names it before the one
// that has the application, so that the application opens its windows there.
class VirtualDisplay
{
protected:
    VirtualDisplay()
    {
        m_server.start("Xvfb", {"-displayfd", "1", "-screen", "0", "1280x1024x24", "-nolisten", "tcp"});
        if (m_server.waitForStarted(-1) && m_server.waitForReadyRead(-1)) {
            qputenv("DISPLAY", ':' + m_server.readLine().trimmed());
            qputenv("QT_QPA_PLATFORM", "xcb");
            // Widgets don't need it, and its software driver takes long to start.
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

// With a window manager, as on a desktop.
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
