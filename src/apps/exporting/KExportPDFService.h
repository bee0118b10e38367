#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QStringList>

#include <memory>

// Creates PDFs of the suite's documents, one after the other. The program that opens a document is started to
// write its PDF. One instance for each process. GUI thread only.
//
//     auto* const service = KExportPDFService::instance();
//     connect(service, &KExportPDFService::exportedPdfPath, this, &Window::onExported);
//     service->setExportPdfFileList(files);
//     service->startExportPdf();
//
// Each start emits one signal with the result. After that, or in a slot connected to it, you can start the
// next document. A document that has failed stays the first in the list. The PDFs are temporary files, which
// the caller must move away.
class CORVANE_EXPORT KExportPDFService : public QObject
{
    Q_OBJECT

public:
    static constexpr int Failed = 10;

    // Returns the only instance, or null if there is no application object.
    static KExportPDFService* instance();

    explicit KExportPDFService(QObject* parent);
    // Stops a program that is still exporting.
    ~KExportPDFService() override;

    // Replaces the documents that are still to be exported.
    void setExportPdfFileList(const QStringList& files);
    void startExportPdf();
    // Cancels the export. No signal with a result is emitted.
    void onCancel();

    // Returns the program that opens the document: "vek", "plix", "vorn" or "pdf", or an empty string if
    // there is none.
    static QString getAppNameByFileName(const QString& path);

Q_SIGNALS:
    // Emitted when the export has ended. `result` is 0 on success.
    void exportedPdfPath(int result, const QString& pdf, const QString& appCode = QString());
    // Emitted when an export starts. appCode is the document's program: 1 for vek, 2 for plix, 3 for vorn, or
    // 0 for none.
    void sendCollectInfo(const QString& appCode);
    void onStartExportPdf(const QString& file, const QString& pdf);
    // Emitted if the program couldn't be started.
    void loadFailed(const QString& pdf);
    // Emitted instead of exporting if the document is a PDF already.
    void selectedPdfPath(const QString& file);

private Q_SLOTS:
    void sentFilePathToClient();
    void onExportResult(const QString& text);
    void onCancelResult(const QString& text);
    void onTimeOut();
    void disconnected();

private:
    bool launch();
    void endConversation();
    void abandon();
    void killExporter();
    QString freePdfPath();

    struct Private;
    const std::unique_ptr<Private> d;
};
