#pragma once

#include "platform/Export.h"

#include <QWidget>

#include <memory>

// The size of the spinner in design pixels, and whether there is a text.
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

// A turning ring that is shown while something loads, with an optional line of text. It is in the middle of
// its parent, or a window above the parent. Deletes itself when closed.
class CORVANE_EXPORT NuvoWaitingWidget : public QWidget
{
    Q_OBJECT

public:
    NuvoWaitingWidget(QWidget* parent, NuvoWaitingSizeType sizeType, NuvoWaitingBgType backgroundType,
                      bool popup, const QString& text = QString());
    ~NuvoWaitingWidget() override;

    // Starts the spinner. A spinner without text starts automatically. While a spinner doesn't turn, it is
    // invisible.
    void startPlay();
    void stopPlay();
    // Sets whether the dark box covers the whole widget instead of only the spinner and its text.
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
