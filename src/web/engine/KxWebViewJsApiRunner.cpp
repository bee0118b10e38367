/*
 * Wraps statements, with the URL of the current page and the required age, in
 * corvane::onlyOnSite() and passes the result to executeJavaScript().
 */
#include "web/engine/KxWebViewJsApiRunner.h"

#include "web/engine/JavaScriptText.h"

KxWebViewJsApiRunner::KxWebViewJsApiRunner(QWidget* parent)
    : QObject(parent)
{}

KxWebViewJsApiRunner::~KxWebViewJsApiRunner() = default;

void KxWebViewJsApiRunner::executeJavaScriptOnSite(const QString& statements, qint64 age)
{
    executeJavaScript(corvane::onlyOnSite(getMainFrameScriptUrl(), statements, age));
}

#include "moc_KxWebViewJsApiRunner.cpp"
