#pragma once

#include "platform/Export.h"

#include <QWidget>

class EngineLoading;
class KCefLoadingProgressDlgBase;

// The same as the dialog for the engine, for a place in a program's own window. What follows is the program's
// business.
class CORVANE_EXPORT KCefLoadingProgressWidget : public QWidget
{
    Q_OBJECT

public:
    explicit KCefLoadingProgressWidget(QWidget* parent = nullptr);

Q_SIGNALS:
    // Again for each attempt.
    void cefPluginLoaded(bool ok);

protected:
    void hideEvent(QHideEvent* event) override;

private:
    KCefLoadingProgressDlgBase* const m_card;
    EngineLoading* const m_loading;
};
