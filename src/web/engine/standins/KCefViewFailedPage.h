#pragma once

#include "ui/controls/NuvoWidget.h"
#include "web/engine/standins/PageFailure.h"

// Replaces a page that couldn't be loaded, with a button to retry it. It has its picture only in a parent
// that is large enough.
class CORVANE_EXPORT KCefViewFailedPage : public NuvoWidget
{
    Q_OBJECT

public:
    KCefViewFailedPage(bool showCloseButton, QWidget* parent);

    // Sets the reason to show. Initially it is PageFailure::Network.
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

    NuvoIconWidget* m_picture = nullptr; // null if there isn't enough room
    NuvoLabel* m_message = nullptr;
    QAbstractButton* m_retry = nullptr;
};
