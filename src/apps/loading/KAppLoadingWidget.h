#pragma once

#include "apps/loading/AppPanel.h"

class KAppLoadingProgressBar;
class NuvoButton;

// A panel like KAppLoadWidget, but smaller: title, progress and a button to cancel.
class CORVANE_EXPORT KAppLoadingWidget : public AppPanel
{
    Q_OBJECT

public:
    explicit KAppLoadingWidget(QWidget* parent = nullptr);
    ~KAppLoadingWidget() override;

protected:
    // Creates the controls. Subclasses must set the texts before they call it.
    void initUI();
    void setAppName(const QString& name);
    void setTitleText(const QString& text);
    void setCancelText(const QString& text);
    // Shows the progress. `part` is from 0 to 1.
    void showProgress(double part);
    NuvoButton* cancelButton() const;

private:
    NuvoLabel* m_title = nullptr;
    KAppLoadingProgressBar* m_progress = nullptr;
    NuvoLabel* m_percent = nullptr;
    NuvoButton* m_cancel = nullptr;
    QString m_titleText;
    QString m_cancelText;
};
