#pragma once

#include "apps/exporting/IPCMessage.h"

#include <QLocalSocket>

// Makes a PDF for the program that has started this one, and quits when that says so or has gone. It knows
// text, HTML and tables as text; other documents are for the real programs.
class PdfExporter : public QObject
{
    Q_OBJECT

public:
    explicit PdfExporter(const QString& pipeName);

private:
    enum Result { Done = 0, CantRead = 1, UnknownFormat = 2, CantWrite = 3, Canceled = 4 };

    void read();
    void answer(IPCMessage::Action action, int result);
    Result exportFile(const IPCMessage::Parameters& parameters);

    QLocalSocket m_socket;
    IPCMessageReader m_reader;
    bool m_isCanceled = false;
};
