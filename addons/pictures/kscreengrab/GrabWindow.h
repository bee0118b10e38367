#pragma once

#include <QDialog>
#include <QImage>

// Covers a screen with its own screenshot, in which the user selects an area. Return or a double click
// selects the whole screen, Escape cancels.
class GrabWindow : public QDialog
{
    Q_OBJECT
public:
    GrabWindow(const QImage& picture, const QRect& screen, QWidget* parent);

    // Returns the selected area in screen pixels.
    QImage chosen() const;

Q_SIGNALS:
    // Emitted when the user has selected an area or cancelled in this window. There is a window for each
    // screen.
    void decided(int result);

protected:
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    void takeAll();

    const QImage m_picture;
    QPoint m_start;
    QRect m_part;
};
