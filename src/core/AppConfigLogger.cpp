#include "core/AppConfigLogger.h"

#include "platform/krt/settings.h"

#include <QCoreApplication>
#include <QPointer>

#include <cstdio>

AppConfigLogger::AppConfigLogger(QObject* parent)
    : QObject(parent)
    , m_isEnabled(krt::KPluginsSettings().value("kappconfig/isWriteLog").toString().toLower() == "true")
{}

AppConfigLogger* AppConfigLogger::getInstance()
{
    static QPointer<AppConfigLogger> logger;
    QCoreApplication* const application = QCoreApplication::instance();
    if (!logger && application) {
        logger = new AppConfigLogger(application);
        connect(application, &QCoreApplication::aboutToQuit, logger, &AppConfigLogger::term);
    }
    return logger;
}

void AppConfigLogger::writeLog(const QString& text) const
{
    if (m_isEnabled)
        std::fputs(("appconfig " + text).toLocal8Bit().constData(), stderr);
}

void AppConfigLogger::term()
{
    delete this;
}

#include "moc_AppConfigLogger.cpp"
