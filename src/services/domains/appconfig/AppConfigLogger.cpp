/*
 * Writes messages to the standard error output if a setting, read once at construction, is on. The
 * object deletes itself when the application is about to quit, so its pointer mustn't be kept
 * beyond that.
 */
#include "services/domains/appconfig/AppConfigLogger.h"

#include "platform/PerApplication.h"
#include "platform/krt/settings.h"

#include <QCoreApplication>

#include <cstdio>

// "True" turns logging on as well, "1" doesn't.
AppConfigLogger::AppConfigLogger(QObject* parent)
    : QObject(parent)
    , m_isEnabled(krt::KPluginsSettings().value("kappconfig/isWriteLog").toString().toLower() == "true")
{
    connect(qApp, &QCoreApplication::aboutToQuit, this, &AppConfigLogger::term);
}

AppConfigLogger* AppConfigLogger::getInstance()
{
    return perApplication<AppConfigLogger>();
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
