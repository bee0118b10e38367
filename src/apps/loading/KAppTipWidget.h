#pragma once

#include "apps/loading/AppPanel.h"

class QPushButton;
class NuvoCloseButton;
class QHBoxLayout;
class QVBoxLayout;

// An empty panel in the look of KAppLoadWidget: title, text and one button. Whoever derives from it calls
// initUI(), sets the texts and hears the buttons.
class CORVANE_EXPORT KAppTipWidget : public AppPanel
{
    Q_OBJECT

public:
    explicit KAppTipWidget(QWidget* parent = nullptr);
    ~KAppTipWidget() override;

protected:
    void initUI();

    QVBoxLayout* m_layout = nullptr;
    QHBoxLayout* m_titleLayout = nullptr;
    NuvoLabel* m_title = nullptr;
    NuvoLabel* m_content = nullptr;
    NuvoCloseButton* m_closeButton = nullptr;
    QPushButton* m_button = nullptr;
};
