#pragma once

#include "apps/exporting/IPCMessage.h"

#include <QLocalSocket>

// Creates a PDF for the program that has started this one. Quits when that program requests it or has ended.
// Supports text, HTML and tables in text files; other documents need the real programs.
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
