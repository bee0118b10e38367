#include "services/cloud/KClientSvrProxy.h"

#include "ui/windows/ContainerWindow.h"

#include <QCursor>

KClientSvrProxy::KClientSvrProxy(QObject* parent)
    : QObject(parent)
{}

KClientSvrProxy::~KClientSvrProxy() = default;

QString KClientSvrProxy::subOwnedWindowFlagPropName()
{
    return corvane::SubOwnedWindowFlag;
}

void KClientSvrProxy::dragContainerWindow(QWidget* widget, const QPoint& distance)
{
    corvane::moveContainerWindow(widget, distance, QCursor::pos());
}

bool KClientSvrProxy::launchDocument(QWidget*, const QString&)
{
    return false;
}

HRESULT KClientSvrProxy::runAppWithMode(QObject*, const QVariantMap&)
{
    return E_NOTIMPL;
}

void KClientSvrProxy::addBrowserPage(QWidget*, const QString&, bool, const QVariantMap&) {}
void KClientSvrProxy::addLumioPage(QWidget*, const QString&, const QString&) {}
void KClientSvrProxy::createDocumentFromType(QWidget*, const QString&, const QString&, bool,
                                             const QVariantMap&)
{}
void KClientSvrProxy::forwardWebWidgetMouseEvent(QWidget*, QEvent::Type, const QPoint&) {}
void KClientSvrProxy::mainWindowClosed(QWidget*) {}
void KClientSvrProxy::mainWindowMinimized(QWidget*) {}
void KClientSvrProxy::mainWindowRestoreMaximized(QWidget*) {}

#include "moc_KClientSvrProxy.cpp"
