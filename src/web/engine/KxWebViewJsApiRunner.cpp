#include "web/engine/KxWebViewJsApiRunner.h"

#include "web/engine/JavaScriptText.h"

KxWebViewJsApiRunner::KxWebViewJsApiRunner(QWidget* parent)
    : QObject(parent)
{}

KxWebViewJsApiRunner::~KxWebViewJsApiRunner() = default;

void KxWebViewJsApiRunner::executeJavaScriptOnSite(const QString& statements)
{
    executeJavaScript(corvane::onlyOnSite(getMainFrameScriptUrl(), statements));
}

#include "moc_KxWebViewJsApiRunner.cpp"
