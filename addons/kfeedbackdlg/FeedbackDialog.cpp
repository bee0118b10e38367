#include "core/Launching.h"
#include "desktop/KFeedbackDlgMgr.h"
#include "ui/editors/NuvoPlainTextEditor.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QCoreApplication>
#include <QPointer>

// The object whose functions the library calls by name. Owned by the application.
class Entry : public QObject
{
    Q_OBJECT
public:
    using QObject::QObject;

    Q_INVOKABLE void openFeedbackByUrl(const QString& url, bool, int) { corvane::gotoUri(url); }

    Q_INVOKABLE void trigger(QWidget* parent, const QString& text, const QString&, QObject* manager)
    {
        auto* const dialog = new NuvoContentDlg(parent, NuvoContentDlg::NoIcon);
        dialog->setAttribute(Qt::WA_DeleteOnClose);
        dialog->setTitle(tr("Feedback"));
        dialog->setContent(tr("Write your feedback here. Your mail program opens to send it."));
        auto* const editor = new NuvoPlainTextEditor;
        editor->setAccessibleName(tr("Feedback"));
        editor->setPlainText(text);
        editor->setMinimumHeight(100);
        dialog->setCustomContentWidget(editor);
        dialog->setButtonText(NuvoContentDlg::LeftButton, tr("Send"));
        connect(dialog, &QDialog::accepted, manager, [=, owner = QPointer<QWidget>(parent)] {
            if (auto* const feedback = qobject_cast<KFeedbackDlgMgr*>(manager))
                feedback->showFeedbackEmail(owner, editor->toPlainText());
        });
        dialog->open();
    }
};

extern "C" Q_DECL_EXPORT QObject* GetAppEntryObject()
{
    static QPointer<Entry> entry;
    if (!entry)
        entry = new Entry(QCoreApplication::instance());
    return entry;
}

#include "FeedbackDialog.moc"
