#include "apps/loading/KMovieLabel.h"

#include <QMovie>

KMovieLabel::KMovieLabel(QWidget* parent, const QString& file)
    : QLabel(parent)
{
    setMovieFile(file);
}

KMovieLabel::~KMovieLabel()
{
    stopMovie();
}

void KMovieLabel::setMovieFile(const QString& file)
{
    if (file.isEmpty())
        return;
    if (!m_movie) {
        m_movie = new QMovie(this);
        m_movie->setScaledSize(size());
        setMovie(m_movie);
    }
    m_movie->stop();
    m_movie->setFileName(file);
    if (isVisible())
        startMovie();
}

void KMovieLabel::startMovie()
{
    if (m_movie && m_movie->state() != QMovie::Running)
        m_movie->start();
}

void KMovieLabel::stopMovie()
{
    if (m_movie && m_movie->state() != QMovie::NotRunning)
        m_movie->stop();
}

void KMovieLabel::showEvent(QShowEvent* event)
{
    startMovie();
    QLabel::showEvent(event);
}

void KMovieLabel::hideEvent(QHideEvent* event)
{
    stopMovie();
    QLabel::hideEvent(event);
}

void KMovieLabel::resizeEvent(QResizeEvent* event)
{
    QLabel::resizeEvent(event);
    if (m_movie)
        m_movie->setScaledSize(size());
}

#include "moc_KMovieLabel.cpp"
