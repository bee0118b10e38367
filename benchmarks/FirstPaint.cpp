// When linked into a program, prints when its first window has been painted and how much memory it uses then,
// and ends the program.

#include <QCoreApplication>
#include <QEvent>
#include <QFile>
#include <QTimer>
#include <QWidget>

#include <cstdio>
#include <cstdlib>
#include <unistd.h>

namespace {

// Returns this process's own memory in KiB, without memory that it shares with other processes.
qint64 ownMemory()
{
    QFile file("/proc/self/status");
    if (!file.open(QFile::ReadOnly))
        return 0;
    for (const QByteArray& line : file.readAll().split('\n')) {
        if (line.startsWith("RssAnon:"))
            return line.mid(8).simplified().split(' ').first().toLongLong();
    }
    return 0;
}

class FirstPaint : public QObject
{
public:
    using QObject::QObject;

    bool eventFilter(QObject* watched, QEvent* event) override
    {
        const auto* const widget = qobject_cast<QWidget*>(watched);
        if (!m_isPainted && event->type() == QEvent::Paint && widget && widget->isWindow()) {
            m_isPainted = true;
            QTimer::singleShot(0, this, [] {
                std::printf("%lld\n", static_cast<long long>(ownMemory()));
                std::fflush(stdout);
                ::_exit(0);
            });
        }
        return false;
    }

private:
    bool m_isPainted = false;
};

void watch()
{
    QCoreApplication* const application = QCoreApplication::instance();
    application->installEventFilter(new FirstPaint(application));
}

} // namespace

Q_COREAPP_STARTUP_FUNCTION(watch)
