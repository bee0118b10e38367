/*
 * Declares a button that paints itself and closes nothing on its own: its owner connects to the
 * clicked signal inherited from QAbstractButton.
 */
#pragma once

#include "platform/Export.h"

#include <QAbstractButton>

// The small button that closes a loading page.
class CORVANE_EXPORT NuvoPluginLoadCloseButton : public QAbstractButton
{
    Q_OBJECT

public:
    explicit NuvoPluginLoadCloseButton(QWidget* parent = nullptr);
    ~NuvoPluginLoadCloseButton() override;

    QSize sizeHint() const override;

protected:
    void enterEvent(QEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
};
