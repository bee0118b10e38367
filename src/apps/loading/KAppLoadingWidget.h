#pragma once

#include "apps/loading/AppPanel.h"

class KAppLoadingProgressBar;
class NuvoButton;

// A smaller panel than KAppLoadWidget: title, progress and a button to cancel.
class CORVANE_EXPORT KAppLoadingWidget : public AppPanel
{
    Q_OBJECT

public:
    explicit KAppLoadingWidget(QWidget* parent = nullptr);
    ~KAppLoadingWidget() override;

protected:
    // Whoever derives from it sets the texts first.
    void initUI();
    void setAppName(const QString& name);
    void setTitleText(const QString& text);
    void setCancelText(const QString& text);
    // From 0 to 1.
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
