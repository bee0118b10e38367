#pragma once

#include "ui/controls/NuvoWidget.h"

// Shown in place of a page that couldn't be loaded.
class CORVANE_EXPORT KCefViewFailedPage : public NuvoWidget
{
    Q_OBJECT

public:
    KCefViewFailedPage(bool showCloseButton, QWidget* parent);

Q_SIGNALS:
    void retry();
    void closePage();

private:
    void addCloseButton(class QVBoxLayout* column);
    QWidget* createPicture() const;
    QWidget* createMessage() const;
    class QAbstractButton* createRetryButton() const;
};
