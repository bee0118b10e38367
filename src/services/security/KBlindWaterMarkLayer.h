#pragma once

#include <QPixmap>
#include <QWidget>

#include <memory>

class HostFollower;

// The watermark over a window, its host, which owns it and keeps mouse and keyboard. The watermark is a
// window of its own or, where those can't lie over others, a widget over everything in the host.
class KBlindWaterMarkLayer final : public QWidget
{
    Q_OBJECT

public:
    explicit KBlindWaterMarkLayer(QWidget* host);
    ~KBlindWaterMarkLayer() override;

    void setWaterMark(const QPixmap& waterMark);
    // Shows the watermark over a visible host, above everything else, and hides it otherwise.
    void updateVisibility();

protected:
    bool eventFilter(QObject* object, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void syncPosition();

    QWidget& m_host;
    std::unique_ptr<HostFollower> m_follower; // null if the watermark isn't a window
    QPixmap m_waterMark;
};
