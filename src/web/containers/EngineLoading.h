#pragma once

#include "web/containers/KxCefPluginState.h"

#include <QPropertyAnimation>

class KCefLoadingProgressDlgBase;

// Downloads the browser engine and shows the progress on a KCefLoadingProgressDlgBase, which owns this
// object. Until the download's size is known, the progress is an estimate.
class EngineLoading : public QObject
{
    Q_OBJECT

public:
    static constexpr int Whole = 100000;

    explicit EngineLoading(KCefLoadingProgressDlgBase* card);

    void begin();
    // Tries again after a failure. If the engine is now available, emits ended(true) immediately.
    void beginAgain();

    void moveTo(int progress);
    void jumpTo(int progress);
    void stop() { m_animation.stop(); }

Q_SIGNALS:
    void progressed(int progress);
    void ended(bool ok);

private:
    void onProgress(qint64 total, qint64 received);
    void end(bool ok);

    KCefLoadingProgressDlgBase* const m_card;
    QPropertyAnimation m_animation;
    std::unique_ptr<KxCefPluginState> m_state;
};
