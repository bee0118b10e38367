/*
 * Lets the user write feedback and send it through the mail program or a web page, depending on
 * the configured address. The library gets the Entry object from GetAppEntryObject() and calls its
 * functions by name; trigger() opens the dialog without waiting for it. The scheme of the address
 * decides the dialog's text, its button and what a click does.
 */
#include "core/Launching.h"
#include "desktop/KFeedbackDlgMgr.h"
#include "platform/desktop/DesktopEntry.h"
#include "platform/krt/kcmc.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "ui/editors/NuvoPlainTextEditor.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QCoreApplication>
#include <QPointer>
#include <QUrl>

namespace {

// Opens an email with the user's text, or the product's web page for feedback. Stays open unless there is an
// email, so that the text isn't lost. Deletes itself when closed.
class FeedbackDialog : public NuvoContentDlg
{
    Q_OBJECT
public:
    FeedbackDialog(QWidget* parent, const QString& text)
        : NuvoContentDlg(parent, NoIcon)
        , m_editor(new NuvoPlainTextEditor)
    {
        setAttribute(Qt::WA_DeleteOnClose);
        setTitle(tr("Feedback"));
        setContent(isForMail() ? tr("Write your feedback here. Your mail program opens to send it.")
                               : tr("Write your feedback here, and copy it to the page that opens."));
        m_editor->setAccessibleName(tr("Feedback"));
        m_editor->setPlainText(text);
        // Lets the user continue after the text that the caller has supplied.
        m_editor->moveCursor(QTextCursor::End);
        m_editor->setMinimumHeight(100);
        setCustomContentWidget(m_editor);
        m_editor->setFocus();
        setButtonText(LeftButton, isForMail() ? tr("Send") : tr("Open page"));
    }

    void onLeftButtonClicked() override
    {
        if (!isForMail()) {
            corvane::gotoUri(m_address);
        } else if (corvane::gotoUri(mail()) &&
                   // Desktops don't report that there is no mail program.
                   !platform::defaultProgramFor("x-scheme-handler/mailto").isEmpty()) {
            // Only this branch calls the base class, which ends the dialog. The others leave it
            // open with its text.
            NuvoContentDlg::onLeftButtonClicked();
        } else {
            // path() leaves out "mailto:" and any query, so the user sees just the address to
            // write to.
            setContent(tr("No mail program could be opened. You can copy your feedback and send it to %1.")
                           .arg(QUrl(m_address).path()));
        }
    }

private:
    bool isForMail() const { return m_address.startsWith("mailto:", Qt::CaseInsensitive); }

    QString mail() const
    {
        // Encoding is needed because a "&" or "#" in the user's text would otherwise end the body
        // early.
        const auto encoded = [](const QString& text) { return QString(QUrl::toPercentEncoding(text)); };
        QString address = m_address;
        // A subject in the configured address is kept. Otherwise one is added, with "&" if the
        // address already has a query and "?" if not, so that "&body=" can follow.
        if (!address.contains("subject="))
            address += (address.contains('?') ? "&subject=" : "?subject=") +
                       encoded(tr("Feedback") + ' ' + KDcInfoCDetail::getVersion());
        // Line breaks in mailto links are written as CR and LF, which become %0D%0A.
        return address + "&body=" + encoded(m_editor->toPlainText().replace('\n', "\r\n"));
    }

    const QString m_address = krt::kcmc::value("UserFeedbackMail", "mavurl");
    NuvoPlainTextEditor* const m_editor;
};

} // namespace

// The object whose functions the library calls by name. Owned by the application.
class Entry : public QObject
{
    Q_OBJECT
public:
    using QObject::QObject;

    Q_INVOKABLE void openFeedbackByUrl(const QString& url, bool, int) { corvane::gotoUri(url); }

    Q_INVOKABLE void trigger(QWidget* parent, const QString& text, const QString&, QObject*)
    {
        (new FeedbackDialog(parent, text))->open();
    }
};

extern "C" Q_DECL_EXPORT QObject* GetAppEntryObject()
{
    // The application deletes the object as its parent. The QPointer is then null instead of
    // dangling.
    static QPointer<Entry> entry;
    if (!entry)
        entry = new Entry(QCoreApplication::instance());
    return entry;
}

#include "FeedbackDialog.moc"
