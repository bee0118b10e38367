#pragma once

#include "platform/Export.h"

#include <QLabel>

class QMovie;

// Plays an animation in its original size while the label is visible.
class CORVANE_EXPORT KMovieLabel : public QLabel
{
    Q_OBJECT

public:
    explicit KMovieLabel(QWidget* parent = nullptr, const QString& file = QString());
    ~KMovieLabel() override;

    // Sets the animation's file. Does nothing if `file` is empty.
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
