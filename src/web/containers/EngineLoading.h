#pragma once

#include "web/containers/KxCefPluginState.h"

#include <QPropertyAnimation>

class KCefLoadingProgressDlgBase;

// Fetches the browser engine and moves a card's progress along, also while nobody knows how far it is.
class EngineLoading : public QObject
{
    Q_OBJECT

public:
    static constexpr int Whole = 100000;

    explicit EngineLoading(KCefLoadingProgressDlgBase* card);

    void begin();
    // After a failure; it may have come by itself meanwhile.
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
