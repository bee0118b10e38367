#include "web/engine/KxWebViewJsApiRunner.h"

KxWebViewJsApiRunner::KxWebViewJsApiRunner(QWidget* parent)
    : QObject(parent)
{}

KxWebViewJsApiRunner::~KxWebViewJsApiRunner() = default;

#include "moc_KxWebViewJsApiRunner.cpp"
