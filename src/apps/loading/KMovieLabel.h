#pragma once

#include "platform/Export.h"

#include <QLabel>

class QMovie;

// Plays an animation in its own size while it is visible.
class CORVANE_EXPORT KMovieLabel : public QLabel
{
    Q_OBJECT

public:
    explicit KMovieLabel(QWidget* parent = nullptr, const QString& file = QString());
    ~KMovieLabel() override;

    // An empty path changes nothing.
    void setMovieFile(const QString& file);

protected:
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void startMovie();
    void stopMovie();

    QMovie* m_movie = nullptr;
};
