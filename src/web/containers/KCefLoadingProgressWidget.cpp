/*
 * Shows the progress of an engine download on a fixed-size card and starts the download as soon as
 * it is constructed. EngineLoading does the work and reports back through two signals, which move
 * the displayed progress and end in cefPluginLoaded().
 */
#include "web/containers/KCefLoadingProgressWidget.h"

#include "ui/draw/DesignPixels.h"
#include "web/containers/EngineLoading.h"
#include "web/engine/standins/KCefLoadingProgressDlgBase.h"

#include <QStackedLayout>

KCefLoadingProgressWidget::KCefLoadingProgressWidget(QWidget* parent)
    : QWidget(parent)
    , m_card(new KCefLoadingProgressDlgBase(this))
    , m_loading(new EngineLoading(m_card))
{
    setFixedSize(scaledForText(380), scaledForText(370));
    auto* const layout = new QStackedLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(m_card);
    m_card->setCloseButtonVisible(false);
    connect(m_card, &KCefLoadingProgressDlgBase::reloadBtnClicked, m_loading, &EngineLoading::beginAgain);
    // While the widget is visible, the display doesn't go backwards: with 40 shown, a report of 35
    // is dropped and 41 moves it.
    connect(m_loading, &EngineLoading::progressed, this, [this](int progress) {
        if (!isVisible())
            m_loading->jumpTo(progress);
        else if (progress > m_card->loadProgress())
            m_loading->moveTo(progress);
    });
    connect(m_loading, &EngineLoading::ended, this, [this](bool ok) {
        if (ok)
            m_loading->jumpTo(EngineLoading::Whole);
        Q_EMIT cefPluginLoaded(ok);
    });
    // Comes last, so that the connections above catch whatever this call reports.
    m_loading->begin();
}

void KCefLoadingProgressWidget::hideEvent(QHideEvent* event)
{
    m_loading->stop();
    QWidget::hideEvent(event);
}

#include "moc_KCefLoadingProgressWidget.cpp"
