#include "Pages.h"
#include "pages/ChosenFile.h"
#include "pages/PageParts.h"

#include "core/KCoreApplication.h"
#include "desktop/KFaviconDownloader.h"
#include "desktop/KFeedbackDlgMgr.h"
#include "desktop/KLocalOcrSDKMgr.h"
#include "desktop/KScannerLoader.h"
#include "desktop/KScreengrabMgr.h"
#include "runtime/threads/KThreadPool.h"
#include "runtime/threads/KThreadTaskPoster.h"
#include "ui/controls/NuvoButton.h"
#include "ui/editors/NuvoLineEditor.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QImageReader>
#include <QLabel>
#include <QPainter>
#include <QPointer>

// Shows screenshots, scanned pages and website icons, reads the text in images, and sends feedback.

namespace {

class PaperPage : public QWidget
{
public:
    PaperPage()
        : m_picture(named(tr("Image"), new QLabel))
        , m_text(named(tr("Its text"), new QLabel))
        , m_address(named(tr("Address of a website's icon"), largeField()))
        , m_icon(new QLabel)
        , m_opinion(named(tr("Feedback"), largeField()))
        , m_scanButton(button(tr("Scan a page"), &PaperPage::scan))
    {
        m_picture->setAlignment(Qt::AlignCenter);
        m_picture->setMinimumHeight(scaled(200));
        m_text->setTextFormat(Qt::PlainText);
        m_text->setWordWrap(true);
        m_text->setTextInteractionFlags(Qt::TextSelectableByMouse | Qt::TextSelectableByKeyboard);
        m_icon->setFixedSize(scaled(24), scaled(24));
        m_address->setPlaceholderText("https://…/favicon.ico");
        m_address->setMinimumWidth(scaled(280));
        m_opinion->setPlaceholderText(tr("What do you think?"));
        m_opinion->setMinimumWidth(scaled(280));
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        layout->addWidget(
            growingGroup(tr("Image"),
                         {inOneLine({button(tr("Take a screenshot"), &PaperPage::grab), m_scanButton,
                                     button(tr("Open an image…"), &PaperPage::open),
                                     button(tr("Read the text"), &PaperPage::readText)}),
                          m_text, m_picture}),
            1);
        layout->addWidget(
            group(tr("Website icon"),
                  {inOneLine({m_address, button(tr("Download"), &PaperPage::fetchIcon), m_icon})}));
        layout->addWidget(
            group(tr("Feedback"), {inOneLine({m_opinion, button(tr("Send…"), &PaperPage::tell)})}));
        setPicture(sample());
    }

private:
    static NuvoLineEditor* largeField()
    {
        return new NuvoLineEditor(nullptr, true, NuvoThemeSupports::ST_Large);
    }

    // Returns the image that is shown before the first screenshot.
    static QImage sample()
    {
        QImage note(480, 200, QImage::Format_RGB32);
        note.fill(QColor(0xFFF6D6));
        QPainter painter(&note);
        QFont font = QGuiApplication::font();
        font.setPixelSize(28);
        painter.setFont(font);
        painter.setPen(QColor(0x2B2B2B));
        painter.drawText(note.rect().adjusted(32, 24, -32, -24), Qt::AlignLeft | Qt::AlignVCenter,
                         "Meeting on Monday\nBring the plans\nfor the harbor");
        return note;
    }

    NuvoButton* button(const QString& text, void (PaperPage::*use)())
    {
        auto* button = new NuvoButton(text);
        connect(button, &NuvoButton::clicked, this, use);
        return button;
    }

    void resizeEvent(QResizeEvent* event) override
    {
        QWidget::resizeEvent(event);
        showPicture();
    }

    void setPicture(const QImage& image, const QString& problem = {})
    {
        if (!image.isNull())
            m_image = image;
        m_text->setText(problem);
        m_text->setVisible(!problem.isEmpty());
        showPicture();
    }

    void showPicture()
    {
        const QSize room = m_picture->contentsRect().size();
        const bool isSmaller = m_image.width() <= room.width() && m_image.height() <= room.height();
        m_picture->setPixmap(QPixmap::fromImage(
            isSmaller ? m_image : m_image.scaled(room, Qt::KeepAspectRatio, Qt::SmoothTransformation)));
    }

    void grab()
    {
        const int result = KScreengrabMgr::instance().trigger(KscrnGrabHelper::DlgType_Plain, this, {}, this);
        if (result == 1)
            setPicture(QGuiApplication::clipboard()->image());
        else if (result < 0)
            setPicture({}, tr("Screenshots aren't available here."));
    }

    void scan()
    {
        m_scanButton->setEnabled(false);
        KPluginManager* const plugins = corvane::application()->getPluginMgr();
        corvane::KThreadPool::globalInstance()->run([plugins, page = QPointer<PaperPage>(this)] {
            QStringList files;
            KScannerLoader().getImage(plugins, nullptr, files);
            const QImage image(files.value(0));
            KThreadTaskPoster::postMainThreadTask([=] {
                if (!page)
                    return;
                page->m_scanButton->setEnabled(true);
                page->setPicture(image, image.isNull() ? tr("No scanner found") : QString());
            });
        });
    }

    void open()
    {
        const QString path =
            chosenFile(this, tr("Open an image"), "Images|*.png;*.jpg;*.jpeg;*.bmp|All files|*.*");
        QImageReader reader(path);
        reader.setAutoTransform(true); // phones store photos on their side
        if (path.isEmpty())
            return;
        const QImage image = reader.read();
        setPicture(image, image.isNull() ? tr("This image can't be read.") : QString());
    }

    void readText()
    {
        m_text->setText(tr("Reading…"));
        m_text->show();
        corvane::KThreadPool::globalInstance()->run([image = m_image, page = QPointer<PaperPage>(this)] {
            QImage picture = image;
            const QString text = KLocalOcrSDKMgr::instance().ocr(picture);
            KThreadTaskPoster::postMainThreadTask([=] {
                if (page && page->m_image == image)
                    page->m_text->setText(text.isEmpty() ? tr("There is no text in this image.") : text);
            });
        });
    }

    void fetchIcon()
    {
        m_icon->clear();
        KFaviconDownloader::instance()->download(
            {m_address->text()}, this,
            [this](const QList<QIcon>& icons) { m_icon->setPixmap(icons.first().pixmap(m_icon->size())); });
    }

    void tell()
    {
        if (KFeedbackDlgMgr* const feedback = corvane::application()->feedbackDlgMgr())
            feedback->showFeedbackDialog(window(), m_opinion->text(), KFeedbackDlgMgr::OptCategory_Default);
    }

    QImage m_image;
    QLabel* const m_picture;
    QLabel* const m_text;
    NuvoLineEditor* const m_address;
    QLabel* const m_icon;
    NuvoLineEditor* const m_opinion;
    NuvoButton* const m_scanButton;
};

QWidget* createPage()
{
    return new PaperPage;
}

const Page page(PageGroup::Machine, "paper", "Screenshots, scanning and OCR",
                "Take a screenshot, scan a page, and read the text in them",
                "KScreengrabMgr, KScannerLoader, KLocalOcrSDKMgr", createPage);

} // namespace
