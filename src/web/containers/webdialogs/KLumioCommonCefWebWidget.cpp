#include "web/containers/webdialogs/KLumioCommonCefWebWidget.h"

#include "web/containers/commonjsapi/KLumioCommonCefWebWidgetJsApi.h"

KLumioCommonCefWebWidget::KLumioCommonCefWebWidget(QWidget* parent, int width, int height, bool modal,
                                                   bool permanentCloseButton, int shadowWidth)
    : KxCommonWebDialog(parent, width, height, modal, true, shadowWidth)
    , m_hasPermanentCloseButton(permanentCloseButton)
{}

corvane::KxCommonJsApi* KLumioCommonCefWebWidget::initJsObject()
{
    auto* const page = new KLumioCommonCefWebWidgetJsApi(getWebview());
    connect(page,
            qOverload<const QString&, const QString&>(&KLumioCommonCefWebWidgetJsApi::boardcastCustomMessage),
            this, &KLumioCommonCefWebWidget::boardcastCustomMessage);
    connect(page, &KLumioCommonCefWebWidgetJsApi::closeBtnVisible, this,
            &KLumioCommonCefWebWidget::onCloseBtnVisible);
    return page;
}

void KLumioCommonCefWebWidget::onCloseBtnVisible(bool isVisible)
{
    setCloseBtnVisable(isVisible);
}

void KLumioCommonCefWebWidget::onLoadedFinished(bool ok)
{
    setCloseBtnVisable(!ok || isErrorPageShown() || m_hasPermanentCloseButton);
    KxCommonWebDialog::onLoadedFinished(ok);
}

#include "moc_KLumioCommonCefWebWidget.cpp"
