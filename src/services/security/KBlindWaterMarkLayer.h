#pragma once

#include <QPixmap>
#include <QPointer>
#include <QWidget>

// The watermark over a window, which goes where the window goes and takes neither mouse nor keyboard from it:
// a window of its own, or where those can't lie over others, a widget over everything in it. The window owns
// it.
class KBlindWaterMarkLayer final : public QWidget
{
    Q_OBJECT

public:
    explicit KBlindWaterMarkLayer(QWidget* host);

    void setWaterMark(const QPixmap& waterMark);
    // Shows it as long as the window is to be seen.
    void updateVisibility();

protected:
    bool eventFilter(QObject* object, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void syncPosition();

    QWidget& m_host;
    const bool m_isWindow;
    QPixmap m_waterMark;
};
