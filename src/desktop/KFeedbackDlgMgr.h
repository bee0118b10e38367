#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>
#include <QSharedPointer>

class QLibrary;

// Lets people tell the makers what they think: in the dialog of an add-on, or by mail. GUI thread.
class CORVANE_EXPORT KFeedbackDlgMgr : public QObject
{
    Q_OBJECT

public:
    // The numbers are the add-on's.
    enum OptCategory : qint32 { OptCategory_Default = 0 };

    explicit KFeedbackDlgMgr(QObject* parent = nullptr);
    ~KFeedbackDlgMgr() override;

    // False without the add-on. The flag is for it.
    bool showFeedbackDialog(const QString& url, bool flag, OptCategory category);
    bool showFeedbackDialog(QWidget* parent, const QString& text, OptCategory category);

    virtual bool showFeedbackDlg(QWidget* parent, const QString& text, bool flag, int category);
    // Opens the address that the product gives; a mail has the subject and the product's version.
    virtual bool showFeedbackEmail(QWidget* parent, const QString& subject);
    // Nobody takes files.
    virtual bool feedbackFile(const QString& first, const QString& second, const QString& third);

protected:
    void loadModule();

private:
    QSharedPointer<QLibrary> m_library;
    QPointer<QObject> m_entry;
};
