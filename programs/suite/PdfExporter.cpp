#include "PdfExporter.h"

#include "platform/LocalPipe.h"

#include <QAbstractTextDocumentLayout>
#include <QApplication>
#include <QFile>
#include <QFileInfo>
#include <QPainter>
#include <QPdfWriter>
#include <QTextDocument>

namespace {

QString tableText(const QString& text)
{
    QString html = "<table border='1' cellspacing='0' cellpadding='4'>";
    for (const QString& line : text.split('\n', Qt::SkipEmptyParts))
        html += "<tr><td>" + line.trimmed().toHtmlEscaped().replace(',', "</td><td>") + "</td></tr>";
    return html + "</table>";
}

// Returns false if the format is unknown.
bool setText(QTextDocument& document, const QString& suffix, const QString& text)
{
    if (suffix == "txt")
        document.setPlainText(text);
    else if (suffix == "html" || suffix == "htm")
        document.setHtml(text);
    else if (suffix == "csv")
        document.setHtml(tableText(text));
    else
        return false;
    return true;
}

} // namespace

PdfExporter::PdfExporter(const QString& pipeName)
{
    connect(&m_socket, &QLocalSocket::readyRead, this, &PdfExporter::read);
    connect(&m_socket, &QLocalSocket::disconnected, qApp, &QCoreApplication::quit, Qt::QueuedConnection);
    connect(&m_socket, &QLocalSocket::errorOccurred, qApp, &QCoreApplication::quit, Qt::QueuedConnection);
    m_socket.connectToServer(platform::pipePath(pipeName));
}

void PdfExporter::read()
{
    QStringList texts;
    const bool isSensible = m_reader.read(m_socket, texts);
    for (const QString& text : qAsConst(texts)) {
        const auto message = IPCMessage::fromText(text);
        if (!message || message->kind != IPCMessage::Request)
            continue;
        if (message->action == IPCMessage::Quit) {
            m_isCanceled = true;
            QMetaObject::invokeMethod(qApp, &QCoreApplication::quit, Qt::QueuedConnection);
        } else if (message->action == IPCMessage::Cancel) {
            m_isCanceled = true;
            answer(IPCMessage::Cancel, Done);
        } else if (message->action == IPCMessage::Export) {
            // Runs later, so that further messages can be read while this function isn't running.
            const auto work = [this, parameters = message->parameters] {
                const Result result = exportFile(parameters);
                if (result != Canceled)
                    answer(IPCMessage::Export, result);
            };
            QMetaObject::invokeMethod(this, work, Qt::QueuedConnection);
        }
    }
    if (!isSensible)
        m_socket.abort();
}

void PdfExporter::answer(IPCMessage::Action action, int result)
{
    IPCMessage(IPCMessage::Response, action, {{"result", QString::number(result)}}).writeTo(m_socket);
    m_socket.flush();
}

// Exports page by page, so that the export can be cancelled.
PdfExporter::Result PdfExporter::exportFile(const IPCMessage::Parameters& parameters)
{
    QFile file(parameters["filepath"] + '/' + parameters["filename"]);
    if (!file.open(QFile::ReadOnly))
        return CantRead;
    QTextDocument document;
    // The default font's size is in screen pixels, which are larger than those of paper.
    QFont font = document.defaultFont();
    font.setPointSize(11);
    document.setDefaultFont(font);
    if (!setText(document, QFileInfo(file).suffix().toLower(), QString::fromUtf8(file.readAll())))
        return UnknownFormat;
    QFile target(parameters["outputpath"] + '/' + parameters["destname"]);
    if (!target.open(QFile::WriteOnly))
        return CantWrite;

    QPdfWriter writer(&target);
    const QSizeF size(writer.width(), writer.height());
    document.documentLayout()->setPaintDevice(&writer);
    document.setPageSize(size);
    QPainter painter(&writer);
    for (int page = 0; page < document.pageCount(); ++page) {
        if (page > 0)
            writer.newPage();
        painter.save();
        painter.translate(0, -page * size.height());
        document.drawContents(&painter, QRectF(0, page * size.height(), size.width(), size.height()));
        painter.restore();
        QCoreApplication::processEvents();
        if (m_isCanceled)
            return Canceled;
    }
    painter.end();
    return target.flush() ? Done : CantWrite;
}

#include "moc_PdfExporter.cpp"
