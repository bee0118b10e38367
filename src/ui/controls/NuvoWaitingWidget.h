#pragma once

#include "platform/Export.h"

#include <QWidget>

#include <memory>

// With text, the spinner's size in design pixels, or text alone.
enum NuvoWaitingSizeType {
    WaitingWithText = 1,
    WaitingSize14 = 4,
    WaitingSize24 = 8,
    WaitingSize32 = 16,
    WaitingSize48 = 32,
    WaitingSize64 = 64,
    WaitingTextBox = 128,

    WaitingTextBeside14 = WaitingSize14 | WaitingWithText,
    WaitingTextBelow32 = WaitingSize32 | WaitingWithText,
    WaitingTextBelow64 = WaitingSize64 | WaitingWithText,
    WaitingTextOnly = WaitingTextBox | WaitingWithText,
};

enum NuvoWaitingBgType { WaitingPlain, WaitingDarkBox };

// Shown while something loads: a ring with an arc that turns, with a line of text if wanted. It stays in the
// middle of its parent, or as a window of its own above it, and deletes itself when it is closed.
class CORVANE_EXPORT NuvoWaitingWidget : public QWidget
{
    Q_OBJECT

public:
    NuvoWaitingWidget(QWidget* parent, NuvoWaitingSizeType sizeType, NuvoWaitingBgType backgroundType,
                      bool popup, const QString& text = QString());
    ~NuvoWaitingWidget() override;

    // A spinner without text turns from the beginning. One that doesn't turn isn't seen.
    void startPlay();
    void stopPlay();
    // The dark box covers the whole widget, and not its content alone.
    void setFillAllBg(bool fill);
    QSize contentSize() const;
    QString text() const;

public Q_SLOTS:
    void onSetTransformAngle();
    void resetBgColor();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;

private:
    void moveToMiddle();
    void updateTimer();

    class Private;
    const std::unique_ptr<Private> d;
};
