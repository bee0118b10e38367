#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QStringList>

#include <memory>

// Makes PDFs of the suite's documents, one by one: for each it starts the program that the document belongs
// to, which writes the PDF. One a process, in the GUI thread.
//
//     auto* const service = KExportPDFService::instance();
//     connect(service, &KExportPDFService::exportedPdfPath, this, [=](int result, const QString& pdf) { ...
//     }); service->setExportPdfFileList(files); service->startExportPdf();
//
// Each start ends in one signal, after which the next document can be started, also from within the signal. A
// document that failed is still the next one. The PDFs are the caller's to take away.
class CORVANE_EXPORT KExportPDFService : public QObject
{
    Q_OBJECT

public:
    static constexpr int Failed = 10;

    // Null without an application object.
    static KExportPDFService* instance();

    explicit KExportPDFService(QObject* parent);
    // Ends a program that still exports.
    ~KExportPDFService() override;

    // In place of those that are still to come.
    void setExportPdfFileList(const QStringList& files);
    void startExportPdf();
    // No signal follows.
    void onCancel();

    // The program whose document it is: "vek", "plix", "vorn" or "pdf", or empty.
    static QString getAppNameByFileName(const QString& path);

Q_SIGNALS:
    // 0 when the PDF is there.
    void exportedPdfPath(int result, const QString& pdf, const QString& appCode = QString());
    // What is exported belongs to: 1 vek, 2 plix, 3 vorn, 0 nobody.
    void sendCollectInfo(const QString& appCode);
    void onStartExportPdf(const QString& file, const QString& pdf);
    // The program couldn't be started.
    void loadFailed(const QString& pdf);
    // The document is a PDF itself.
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
