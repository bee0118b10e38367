#pragma once

#include "ui/controls/NuvoWidget.h"
#include "web/engine/standins/PageFailure.h"

// Shown in place of a page that couldn't be loaded.
class CORVANE_EXPORT KCefViewFailedPage : public NuvoWidget
{
    Q_OBJECT

public:
    KCefViewFailedPage(bool showCloseButton, QWidget* parent);

    // Says that it is the network until it is told otherwise.
    void setFailure(PageFailure failure);

Q_SIGNALS:
    void retry();
    void closePage();

protected:
    void showEvent(QShowEvent* event) override;

private:
    void addCloseButton(class QVBoxLayout* column);
    class NuvoLabel* createMessage() const;
    class QAbstractButton* createRetryButton() const;

    NuvoLabel* m_picture = nullptr; // only where there is room
    NuvoLabel* m_message = nullptr;
    QAbstractButton* m_retry = nullptr;
};
