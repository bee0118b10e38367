#pragma once

#include <QElapsedTimer>
#include <QString>

// Writes a line about a plug-in or its loading to the log, under the module that the user's settings name.
void logPlugin(const QString& message);
// Writes a warning about a plug-in or its loading to the log, under the module that the user's settings name.
void logPluginWarning(const QString& message);

// Logs the times of one plug-in's loads. Each line contains the time since the previous one.
class LoadTimes
{
public:
    LoadTimes(const QString& name, const QString& version);

    void start() { m_timer.start(); }
    void log(const char* step, const QString& message);

private:
    const QString m_name;
    const QString m_version;
    QElapsedTimer m_timer;
};
