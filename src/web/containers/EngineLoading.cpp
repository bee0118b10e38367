#include "web/containers/EngineLoading.h"

#include "platform/krt/settings.h"
#include "web/engine/standins/KCefLoadingProgressDlgBase.h"

namespace {

constexpr int Patience = 180;

// Returns whether the download starts immediately, or at the time that the plug-in manager chooses.
bool isManual()
{
    static const bool isManual = !krt::KPluginsSettings().value("kcef/DisableManualPlugin").toBool();
    return isManual;
}

} // namespace

EngineLoading::EngineLoading(KCefLoadingProgressDlgBase* card)
    : QObject(card)
    , m_card(card)
    , m_animation(card, "loadProgress")
{
    m_card->setMaximum(Whole);
}

void EngineLoading::begin()
{
    m_card->setFailed(false);
    m_animation.stop();
    m_animation.setStartValue(0);
    m_animation.setEndValue(95000);
    m_animation.setDuration(150000);
    m_animation.start();
    m_state = std::make_unique<KxCefPluginState>(nullptr, Patience, isManual());
    connect(m_state.get(), &KxCefPluginState::loaded, this, &EngineLoading::end);
    connect(m_state.get(), &KxCefPluginState::loadProgress, this, &EngineLoading::onProgress);
}

void EngineLoading::beginAgain()
{
    m_card->setFailed(false);
    if (KxCefPluginState(nullptr, 0, isManual()).state() == KxCefPluginState::Ready)
        end(true);
    else
        begin();
}

void EngineLoading::moveTo(int progress)
{
    m_animation.stop();
    m_animation.setStartValue(m_card->loadProgress());
    m_animation.setEndValue(progress);
    m_animation.setDuration(1000);
    m_animation.start();
}

void EngineLoading::jumpTo(int progress)
{
    m_animation.stop();
    m_card->setLoadProgress(progress);
}

void EngineLoading::onProgress(qint64 total, qint64 received)
{
    if (total <= 0)
        return;
    m_animation.stop();
    Q_EMIT progressed(int(double(received) / total * Whole));
}

void EngineLoading::end(bool ok)
{
    if (!ok) {
        m_animation.stop();
        m_card->setFailed(true);
    }
    Q_EMIT ended(ok);
}

#include "moc_EngineLoading.cpp"
