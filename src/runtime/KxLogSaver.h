#pragma once

#include <QObject>

// Ends logging in good order: its destructor gives Qt's messages back to Qt and tells the log library that
// the application quits. One lives as long as the process, created by KxLoggerLite once logging is found on.
class KxLogSaver : public QObject
{
    Q_OBJECT

public:
    ~KxLogSaver() override;

public Q_SLOTS:
    // Ends logging after the deletions that are already pending, so that what they log still counts.
    void onAboutToQuit();
};
