#pragma once

#include "apps/loading/AppPanel.h"

class QPushButton;
class NuvoCloseButton;
class QHBoxLayout;
class QVBoxLayout;

// An empty panel that looks like KAppLoadWidget, with a title, a text and one button. Subclasses must call
// initUI(), set the texts and handle the buttons.
class CORVANE_EXPORT KAppTipWidget : public AppPanel
{
    Q_OBJECT

public:
    explicit KAppTipWidget(QWidget* parent = nullptr);
    ~KAppTipWidget() override;

protected:
    void initUI();

    void showEvent(QShowEvent* event) override;

    QVBoxLayout* m_layout = nullptr;
    QHBoxLayout* m_titleLayout = nullptr;
    NuvoLabel* m_title = nullptr;
    NuvoLabel* m_content = nullptr;
    NuvoCloseButton* m_closeButton = nullptr;
    QPushButton* m_button = nullptr;
};
