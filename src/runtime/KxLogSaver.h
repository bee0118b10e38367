#pragma once

#include <QObject>

// Ends logging: its destructor restores Qt's message handler and notifies the log library. KxLoggerLite
// creates one object per process if logging is on.
class KxLogSaver : public QObject
{
    Q_OBJECT

public:
    ~KxLogSaver() override;

public Q_SLOTS:
    // Ends logging after pending deletions, so that their messages are still logged.
    void onAboutToQuit();
};
