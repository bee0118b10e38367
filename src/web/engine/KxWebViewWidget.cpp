/*
 * Defines the constructor and destructor; moc generates the signals' bodies.
 */
#include "web/engine/KxWebViewWidget.h"

KxWebViewWidget::KxWebViewWidget(QWidget* parent)
    : QWidget(parent)
{}

KxWebViewWidget::~KxWebViewWidget() = default;

#include "moc_KxWebViewWidget.cpp"
