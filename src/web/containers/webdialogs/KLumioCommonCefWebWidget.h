#pragma once

#include "web/containers/webdialogs/KxCommonWebDialog.h"

// The dialog for a further page of the template store. The page decides whether there is a close button,
// unless the opener wants one always; a page that hasn't come has one, too.
class CORVANE_EXPORT KLumioCommonCefWebWidget : public corvane::KxCommonWebDialog
{
    Q_OBJECT

public:
    KLumioCommonCefWebWidget(QWidget* parent, int width, int height, bool modal, bool permanentCloseButton,
                             int shadowWidth);

Q_SIGNALS:
    // The page has something for all others: a function, and its argument as JSON.
    void boardcastCustomMessage(const QString& msgProc, const QString& msgProcArgs);

protected:
    corvane::KxCommonJsApi* initJsObject() override;

protected Q_SLOTS:
    void onLoadedFinished(bool ok) override;
    void onCloseBtnVisible(bool isVisible);

private:
    const bool m_hasPermanentCloseButton;
};
