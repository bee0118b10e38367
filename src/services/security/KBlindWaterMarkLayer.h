#pragma once

#include <QPixmap>
#include <QWidget>

#include <memory>

class HostFollower;

// The watermark over a window, its host, which owns it and still gets all mouse and keyboard events. It is a
// separate window or, if the system doesn't support such windows, a widget over the host's content.
class KBlindWaterMarkLayer final : public QWidget
{
    Q_OBJECT

public:
    explicit KBlindWaterMarkLayer(QWidget* host);
    ~KBlindWaterMarkLayer() override;

    void setWaterMark(const QPixmap& waterMark);
    // Shows the watermark above the host if that is visible, or else hides it.
    void updateVisibility();

protected:
    bool eventFilter(QObject* object, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void syncPosition();

    QWidget& m_host;
    std::unique_ptr<HostFollower> m_follower; // null if the watermark isn't a separate window
    QPixmap m_waterMark;
};
