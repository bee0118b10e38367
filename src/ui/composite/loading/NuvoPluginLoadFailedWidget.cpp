/*
 * Shows a failure message beside a retry button. A click on the button only emits retryDownload(),
 * so whoever creates the widget must connect that signal and start the new attempt. Each time the
 * widget is shown, it also raises an accessible alert.
 */
#include "ui/composite/loading/NuvoPluginLoadFailedWidget.h"

#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/AccessibleFactory.h"
#include "ui/draw/AccessibleMessage.h"
#include "ui/draw/DesignPixels.h"
#include "ui/theme/VuviZiRes.h"

#include <QHBoxLayout>

NuvoPluginLoadFailedWidget::NuvoPluginLoadFailedWidget(QWidget* parent, const QString& text)
    : QWidget(parent)
{
    installAccessibleFactory<NuvoPluginLoadFailedWidget, AccessibleMessage>();
    VuviZiRes::ensureTranslator();
    // The translator must be there before tr() is called, here for the default message and in
    // initUi() for the button.
    initUi(text.isEmpty() ? tr("Failed to load online resources.") : text);
}

NuvoPluginLoadFailedWidget::~NuvoPluginLoadFailedWidget() = default;

void NuvoPluginLoadFailedWidget::initUi(const QString& text)
{
    setAccessibleName(text);
    auto* const label = new NuvoLabel(text, this);
    // The caller's text is shown literally, so anything in it that looks like HTML isn't
    // interpreted.
    label->setTextFormat(Qt::PlainText);
    label->applyThemeClass(QStringLiteral("NuvoPluginLoadFailedWidget_Text"));
    auto* const retry = new NuvoButton(tr("retry"), this, NuvoThemeSupports::ST_Custom);
    retry->setCursor(Qt::PointingHandCursor);
    retry->applyThemeClass(QStringLiteral("NuvoPluginLoadFailedWidget_Retry"));
    connect(retry, &NuvoButton::clicked, this, &NuvoPluginLoadFailedWidget::retryDownload);

    auto* const layout = new QHBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(scaled(12));
    layout->addWidget(label);
    layout->addWidget(retry);
    layout->setAlignment(Qt::AlignCenter);
}

void NuvoPluginLoadFailedWidget::showEvent(QShowEvent* event)
{
    QWidget::showEvent(event);
    AccessibleMessage::alert(this);
}

#include "moc_NuvoPluginLoadFailedWidget.cpp"
