#include "web/containers/webdialogs/KxCommonLoadingWidget.h"

#include <QLabel>
#include <QMovie>
#include <QResizeEvent>

KxCommonLoadingWidget::KxCommonLoadingWidget(QWidget* parent, const QString& movieFile)
    : QWidget(parent)
    , m_label(new QLabel(this))
{
    auto* const movie = new QMovie(movieFile, {}, this);
    m_label->setMovie(movie);
    movie->start();
    m_label->resize(movie->frameRect().size());
}

void KxCommonLoadingWidget::resizeEvent(QResizeEvent* event)
{
    m_label->move(event->size().width() / 2 - m_label->width() / 2,
                  event->size().height() / 2 - m_label->height() / 2);
    QWidget::resizeEvent(event);
}
