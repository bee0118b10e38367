#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QProgressBar>

// A flat progress bar whose value is a percentage. Its corners are round after setRadius(). If the dynamic
// property "themeClassName" is set, the bar is filled with that theme class's gradient "progressBar".
class CORVANE_EXPORT KAppLoadingProgressBar : public QProgressBar
{
    Q_OBJECT

public:
    explicit KAppLoadingProgressBar(QWidget* parent = nullptr);
    ~KAppLoadingProgressBar() override;

    // Replaces the skin's colour of the filled part.
    void setChunkColor(const QColor& color);
    // Replaces the skin's colour of the background.
    void setbgColor(const QColor& color);
    // Sets the radii of the corners in screen pixels.
    void setRadius(int x, int y);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QBrush chunkBrush() const;

    QColor m_background;
    QColor m_chunk;
    QSize m_radius{0, 0};
};
