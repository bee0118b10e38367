#pragma once

#include "web/containers/webdialogs/KxCommonWebDialog.h"

// A dialog for further pages of the template store. The page decides whether there is a close button, unless
// the button is permanent. If the page can't be loaded, there is always one. Deletes itself when closed.
class CORVANE_EXPORT KLumioCommonCefWebWidget : public corvane::KxCommonWebDialog
{
    Q_OBJECT

public:
    KLumioCommonCefWebWidget(QWidget* parent, int width, int height, bool modal, bool permanentCloseButton,
                             int shadowWidth);

Q_SIGNALS:
    // Emitted when the page sends a message to other pages: the name of their function and its argument as
    // JSON.
    void boardcastCustomMessage(const QString& msgProc, const QString& msgProcArgs);

protected:
    corvane::KxCommonJsApi* initJsObject() override;

protected Q_SLOTS:
    void onLoadedFinished(bool ok) override;
    void onCloseBtnVisible(bool isVisible);

private:
    const bool m_hasPermanentCloseButton;
};
