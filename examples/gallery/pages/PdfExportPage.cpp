#include "Pages.h"
#include "pages/PageParts.h"

#include "apps/exporting/KExportPDFService.h"
#include "platform/krt/ksafe.h"
#include "ui/controls/NuvoButton.h"

#include <QFileInfo>
#include <QLabel>
#include <QTemporaryDir>

// Converts documents to PDFs, one after the other, with the suite's programs.

namespace {

constexpr int PdfRole = Qt::UserRole;

class PdfExportPage : public QWidget
{
public:
    PdfExportPage()
        : m_service(*KExportPDFService::instance())
        , m_list(table(tr("Documents and their PDFs"), {tr("Document"), tr("PDF")}, 160))
        , m_start(new NuvoButton(tr("&Create PDFs")))
        , m_cancel(new NuvoButton(tr("&Cancel")))
        , m_show(new NuvoButton(tr("&Show the PDF")))
        , m_state(new QLabel(tr("The sample programs can export text, HTML and CSV files.")))
    {
        add("Letter.html", "<h1>Good day!</h1><p>This was a page.</p>");
        add("Numbers.csv", "Fruit,Weight\nApples,12\nPears,7\n");
        add("Long.txt", QByteArray("This line is there very often.\n").repeated(100000));
        add("Slides.pptx", "no slides");
        m_cancel->setEnabled(false);
        m_show->setEnabled(false);
        auto* const layout = new QVBoxLayout(this);
        layout->addWidget(
            growingGroup(tr("Documents"), {inOneLine({m_start, m_cancel, m_show}), m_state, m_list}), 1);
        connect(m_start, &NuvoButton::clicked, this, &PdfExportPage::start);
        connect(m_cancel, &NuvoButton::clicked, this, &PdfExportPage::cancel);
        connect(m_show, &NuvoButton::clicked, this,
                [this] { krt::ksafe::exploreTo(m_list->currentItem()->data(0, PdfRole).toString(), true); });
        connect(m_list, &QTreeWidget::currentItemChanged, this, &PdfExportPage::updateButtons);
        connect(&m_service, &KExportPDFService::exportedPdfPath, this,
                [this](int result, const QString& pdf) {
                    if (result == 0)
                        item()->setData(0, PdfRole, pdf);
                    goOn(result == 0 ? tr("Created")
                         : result == KExportPDFService::Failed
                             ? tr("The program stopped before it was done")
                             : tr("The program can't export this kind of file"));
                });
        connect(&m_service, &KExportPDFService::loadFailed, this,
                [this] { goOn(tr("There is no program for this kind of file")); });
    }

    ~PdfExportPage() override { m_service.onCancel(); }

private:
    void add(const QString& name, const QByteArray& text)
    {
        QFile file(m_folder.filePath(name));
        if (file.open(QFile::WriteOnly) && file.write(text) == text.size())
            new QTreeWidgetItem(m_list, {name, tr("Not created yet")});
    }

    QTreeWidgetItem* item() const { return m_list->topLevelItem(m_row); }

    void start()
    {
        m_row = -1;
        goOn({});
    }

    // Exports the next document. Documents that have failed aren't exported again.
    void goOn(const QString& outcome)
    {
        if (item())
            item()->setText(1, outcome);
        ++m_row;
        if (item()) {
            item()->setText(1, tr("Creating…"));
            m_service.setExportPdfFileList({m_folder.filePath(item()->text(0))});
            m_service.startExportPdf();
        }
        updateButtons();
    }

    void cancel()
    {
        m_service.onCancel();
        goOn(tr("Canceled"));
    }

    void updateButtons()
    {
        m_start->setEnabled(!item());
        m_cancel->setEnabled(item());
        const QTreeWidgetItem* const chosen = m_list->currentItem();
        m_show->setEnabled(chosen && QFileInfo::exists(chosen->data(0, PdfRole).toString()));
    }

    KExportPDFService& m_service;
    const QTemporaryDir m_folder;
    QTreeWidget* const m_list;
    NuvoButton* const m_start;
    NuvoButton* const m_cancel;
    NuvoButton* const m_show;
    QLabel* const m_state;
    int m_row = -1; // the document that is being exported
};

QWidget* createPage()
{
    return new PdfExportPage;
}

const Page page(PageGroup::Services, "pdfexport", "PDFs of documents",
                "Turn documents into PDFs in the background", "KExportPDFService", createPage);

} // namespace
