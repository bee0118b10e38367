#pragma once

#include "platform/Export.h"

#include <QWidget>

class EngineLoading;
class KCefLoadingProgressDlgBase;

// A widget that downloads the browser engine, like KCefLoadingProgressDlg, inside a program's own window.
class CORVANE_EXPORT KCefLoadingProgressWidget : public QWidget
{
    Q_OBJECT

public:
    explicit KCefLoadingProgressWidget(QWidget* parent = nullptr);

Q_SIGNALS:
    // Emitted when an attempt to load the engine has ended.
    void cefPluginLoaded(bool ok);

protected:
    void hideEvent(QHideEvent* event) override;

private:
    KCefLoadingProgressDlgBase* const m_card;
    EngineLoading* const m_loading;
};
