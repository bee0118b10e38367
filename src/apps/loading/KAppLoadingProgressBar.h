#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QProgressBar>

// A flat bar, round where it is given a radius, whose value is a percentage. With a theme class in the
// dynamic property "themeClassName" it is filled with that class's gradient "progressBar".
class CORVANE_EXPORT KAppLoadingProgressBar : public QProgressBar
{
    Q_OBJECT

public:
    explicit KAppLoadingProgressBar(QWidget* parent = nullptr);
    ~KAppLoadingProgressBar() override;

    // In place of the skin's colours.
    void setChunkColor(const QColor& color);
    void setbgColor(const QColor& color);
    // In pixels of the screen.
    void setRadius(int x, int y);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QBrush chunkBrush() const;

    QColor m_background;
    QColor m_chunk;
    QSize m_radius{0, 0};
};
