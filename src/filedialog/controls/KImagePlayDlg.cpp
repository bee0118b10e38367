/*
 * Lays a widget over a pane, with either a waiting mark and a Cancel button or a message that
 * disappears by itself. start() and showFailure() both use show(), which removes the former
 * content through stop() and builds a new one. The button and Escape lead to cancel(), which emits
 * canceled(), whereas stop() emits nothing.
 */
#include "filedialog/controls/KImagePlayDlg.h"

#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoWaitingWidget.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperTheme.h"

#include <QKeyEvent>
#include <QPainter>
#include <QVBoxLayout>

KImagePlayDlg::KImagePlayDlg(QWidget* pane)
    : QWidget(pane)
{
    new QVBoxLayout(this);
    setFocusPolicy(Qt::StrongFocus);
    m_end.setSingleShot(true);
    connect(&m_end, &QTimer::timeout, this, &KImagePlayDlg::stop);
    pane->installEventFilter(this);
    hide();
}

void KImagePlayDlg::show(const QString& text, bool isWaiting)
{
    // Also stops the timer of an earlier failure message, which would otherwise hide the new
    // content too soon.
    stop();
    m_content = new QWidget;
    m_content->setMinimumSize(scaledForText(260), scaledForText(120));
    auto* const place = new QWidget;
    auto* const waiting = new NuvoWaitingWidget(place, isWaiting ? WaitingTextBelow32 : WaitingTextOnly,
                                                WaitingPlain, false, text);
    auto* const column = new QVBoxLayout(m_content);
    column->addWidget(place, 1);
    if (isWaiting) {
        auto* const button = new NuvoButton(tr("Cancel"));
        connect(button, &NuvoButton::clicked, this, &KImagePlayDlg::cancel);
        column->addWidget(button, 0, Qt::AlignHCenter);
    }
    layout()->addWidget(m_content);
    layout()->setAlignment(m_content, Qt::AlignCenter);
    setGeometry(parentWidget()->rect());
    QWidget::show();
    raise();
    waiting->show();
    waiting->startPlay();
}

void KImagePlayDlg::start(const QString& text)
{
    show(text, true);
}

void KImagePlayDlg::showFailure(const QString& text, int milliseconds)
{
    show(text, false);
    // Must follow show(), because the stop() in it would end the timer.
    m_end.start(milliseconds);
}

void KImagePlayDlg::stop()
{
    m_end.stop();
    hide();
    // Deleted later, because a click on its own button can lead here.
    if (m_content) {
        m_content->hide();
        m_content->deleteLater();
        m_content = nullptr;
    }
}

void KImagePlayDlg::cancel()
{
    // Stops before the signal, so that a receiver can call start() again without losing the new
    // content.
    stop();
    Q_EMIT canceled();
}

void KImagePlayDlg::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Escape)
        cancel();
    else
        QWidget::keyPressEvent(event);
}

bool KImagePlayDlg::eventFilter(QObject*, QEvent* event)
{
    // The pane already has its new size when this event arrives. The event is only observed, and
    // still reaches the pane.
    if (event->type() == QEvent::Resize)
        setGeometry(parentWidget()->rect());
    return false;
}

void KImagePlayDlg::paintEvent(QPaintEvent*)
{
    const QColor surface =
        KDrawHelper::getColorFromTheme("NuvoDialog", "background", palette().color(QPalette::Base));
    // A child widget paints no background by default, so the pane would show through.
    QPainter(this).fillRect(rect(), surface);
}

#include "moc_KImagePlayDlg.cpp"
