#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>
#include <QSharedPointer>

class QLibrary;

// Lets users send feedback, in the dialog of an add-on or by email. GUI thread only.
class CORVANE_EXPORT KFeedbackDlgMgr : public QObject
{
    Q_OBJECT

public:
    // The categories of feedback, as numbered by the add-on.
    enum OptCategory : qint32 { OptCategory_Default = 0 };

    explicit KFeedbackDlgMgr(QObject* parent = nullptr);
    ~KFeedbackDlgMgr() override;

    // Opens the feedback dialog, which gets `flag`. Returns false if the add-on isn't available.
    bool showFeedbackDialog(const QString& url, bool flag, OptCategory category);
    bool showFeedbackDialog(QWidget* parent, const QString& text, OptCategory category);

    virtual bool showFeedbackDlg(QWidget* parent, const QString& text, bool flag, int category);
    // Opens the feedback address in the product file. If it is an email address, the email contains `subject`
    // and the product's version.
    virtual bool showFeedbackEmail(QWidget* parent, const QString& subject);
    // Always returns false, because feedback can't contain files.
    virtual bool feedbackFile(const QString& first, const QString& second, const QString& third);

protected:
    void loadModule();

private:
    QSharedPointer<QLibrary> m_library;
    QPointer<QObject> m_entry;
};

// The function of the add-on "kfeedbackdlg". Returns the object that shows the dialog.
extern "C" Q_DECL_EXPORT QObject* GetAppEntryObject();
