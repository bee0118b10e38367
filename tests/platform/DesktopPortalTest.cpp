/*
 * Checks what the platform code learns from the desktop over D-Bus: a colour that the user picks,
 * and whether a screen reader is on. The fixture starts a private bus and puts its address into
 * the environment before a connection is opened, so no service of the real session answers. Each
 * test first asks the empty bus, then registers an object that plays the desktop's part and
 * changes its state between the calls.
 */
#include "platform/desktop/DesktopPortal.h"
#include "platform/desktop/DesktopBus.h"
#include "platform/desktop/ScreenCapture.h"
#include "support/Files.h"
#include "support/GuiTest.h"
#include "support/NoDesktopTheme.h"

#include <QDBusArgument>
#include <QDBusConnection>
#include <QDBusContext>
#include <QDBusMessage>
#include <QDBusMetaType>
#include <QProcess>
#include <QThread>

#include <atomic>

// Travels as a structure of three doubles. The two operators below must keep the same order of
// fields.
struct PickedColor
{
    double red, green, blue;
};
Q_DECLARE_METATYPE(PickedColor)

static QDBusArgument& operator<<(QDBusArgument& argument, const PickedColor& color)
{
    argument.beginStructure();
    argument << color.red << color.green << color.blue;
    argument.endStructure();
    return argument;
}

// The tests only send colours, but qDBusRegisterMetaType needs the operator for reading as well.
static const QDBusArgument& operator>>(const QDBusArgument& argument, PickedColor& color)
{
    argument.beginStructure();
    argument >> color.red >> color.green >> color.blue;
    argument.endStructure();
    return argument;
}

// Replaces the part of the desktop that asks the user.
class ScreenshotPortal : public QObject, protected QDBusContext
{
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.portal.Screenshot")

public:
    // 0 stands for success. With another number, the answer is to be ignored even if it has a
    // colour.
    uint response = 0;
    QVariantMap answer;

public Q_SLOTS:
    QDBusObjectPath PickColor(const QString& /*window*/, const QVariantMap& options)
    {
        // The path follows from the caller's bus name and its token, so the caller can listen
        // there before it calls. For the name :1.42 and the token t, it ends in 1_42/t.
        const QString path =
            QString("/org/freedesktop/portal/desktop/request/%1/%2")
                .arg(message().service().mid(1).replace('.', '_'), options["handle_token"].toString());
        QDBusMessage signal = QDBusMessage::createSignal(path, "org.freedesktop.portal.Request", "Response");
        signal << response << answer;
        connection().send(signal); // sent before the caller knows the request
        return QDBusObjectPath(path);
    }
};

class ScreenReaderStatus : public QObject
{
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.a11y.Status")
    Q_PROPERTY(bool ScreenReaderEnabled MEMBER isSwitchedOn)
    Q_PROPERTY(bool IsEnabled MEMBER isRunning)

public:
    // Atomic because the test sets it in its own thread while the thread of the desktop reads it
    // for a reply.
    std::atomic_bool isSwitchedOn = false;
    std::atomic_bool isRunning = false;
};

namespace {

class DesktopPortalTest : support::NoDesktopTheme, public support::GuiTest
{
protected:
    DesktopPortalTest()
    {
        // Doesn't start the services that are installed on this machine.
        const QString config = support::writeFile(
            QDir::homePath() + "/bus.conf",
            "<busconfig><listen>unix:tmpdir=/tmp</listen><policy context='default'>"
            "<allow own='*'/><allow send_destination='*'/><allow receive_sender='*'/></policy></busconfig>");
        // The daemon prints its address to standard output, where it is read below. Without
        // --nofork it would leave this process, and kill() wouldn't reach it.
        bus.start("dbus-daemon", {"--config-file=" + config, "--print-address=1", "--nofork", "--nopidfile"});
        bus.waitForReadyRead(-1);
        qputenv("DBUS_SESSION_BUS_ADDRESS", bus.readLine().trimmed());
    }
    ~DesktopPortalTest() override
    {
        // Waiting after the kill makes sure that the process is gone before its QProcess is
        // destroyed.
        bus.kill();
        bus.waitForFinished(-1);
    }

    QProcess bus;
};

TEST_F(DesktopPortalTest, TheDesktopPicksAColourIfTheUserLikes)
{
    EXPECT_FALSE(platform::pickColorOnDesktop().isValid());

    // Has to come before the first colour is sent, because Qt can't marshal a type it doesn't
    // know.
    qDBusRegisterMetaType<PickedColor>();
    ScreenshotPortal portal;
    QDBusConnection connection = QDBusConnection::connectToBus(QDBusConnection::SessionBus, "portal");
    ASSERT_TRUE(connection.registerService("org.freedesktop.portal.Desktop"));
    ASSERT_TRUE(connection.registerObject("/org/freedesktop/portal/desktop", &portal,
                                          QDBusConnection::ExportAllSlots));
    portal.answer["color"] = QVariant::fromValue(PickedColor{1, 0.2, 0});
    // Parts from 0 to 1 become 0 to 255: 0.2 * 255 is 51.
    EXPECT_EQ(platform::pickColorOnDesktop(), QColor(255, 51, 0));
    // 7 is outside the range from 0 to 1, so there is no colour at all rather than a clipped one.
    portal.answer["color"] = QVariant::fromValue(PickedColor{1, 7, 0});
    EXPECT_FALSE(platform::pickColorOnDesktop().isValid());
    portal.response = 1;
    EXPECT_TRUE(platform::askDesktopPortal("org.freedesktop.portal.Screenshot", "PickColor").isEmpty());
    EXPECT_TRUE(platform::askDesktopPortal("org.freedesktop.portal.Screenshot", "Unknown").isEmpty());
}

TEST_F(DesktopPortalTest, TheDesktopKnowsWhetherThereIsAScreenReader)
{
    EXPECT_FALSE(platform::bus::isScreenReaderOn());
    ScreenReaderStatus status;
    QThread desktop;
    // The properties are served by another thread, so they are answered even if the question
    // blocks this one until the reply arrives.
    status.moveToThread(&desktop);
    desktop.start();
    QDBusConnection connection = QDBusConnection::connectToBus(QDBusConnection::SessionBus, "desktop");
    ASSERT_TRUE(connection.registerObject("/org/a11y/bus", &status, QDBusConnection::ExportAllProperties));
    ASSERT_TRUE(connection.registerService("org.a11y.Bus"));
    EXPECT_FALSE(platform::bus::isScreenReaderOn());
    // Either property is enough. Each is switched off again, so that the next round tests the
    // other one alone.
    for (std::atomic_bool* const isOn : {&status.isSwitchedOn, &status.isRunning}) {
        *isOn = true;
        EXPECT_TRUE(platform::bus::isScreenReaderOn());
        *isOn = false;
    }
    // The thread must have ended before its QThread and the status object are destroyed.
    desktop.quit();
    desktop.wait();
}

} // namespace

#include "DesktopPortalTest.moc"
