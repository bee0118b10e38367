/*
 * Shows a notice over a list's viewport and has it read out. setText() stores the wanted text and
 * starts a timer, whose timeout runs showText(), the one place that changes the label and
 * visibility. followRows() calls setText() whenever the model's rows change. m_isSaid keeps the
 * same text from being announced twice while the notice stays up.
 */
#include "filedialog/controls/EmptyNotice.h"

#include "filedialog/controls/Announcement.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QAbstractItemView>
#include <QEvent>
#include <QVBoxLayout>

EmptyNotice::EmptyNotice(QAbstractItemView* list, const QString& icon)
    : QWidget(list->viewport())
    , m_list(list)
    , m_text(new NuvoLabel)
    , m_announcement(new Announcement(this))
{
    setAttribute(Qt::WA_TransparentForMouseEvents);
    auto* const picture = new NuvoIconWidget;
    picture->setIcon(KDrawHelper::loadIcon(icon));
    picture->setIconSize({scaled(48), scaled(48)});
    m_text->setTextFormat(Qt::PlainText);
    m_text->setWordWrap(true);
    m_text->setAlignment(Qt::AlignCenter);
    auto* const column = new QVBoxLayout(this);
    column->setSpacing(scaled(16));
    column->addStretch();
    column->addWidget(picture, 0, Qt::AlignHCenter);
    column->addWidget(m_text);
    column->addStretch();
    list->viewport()->installEventFilter(this);
    m_update.setSingleShot(true);
    connect(&m_update, &QTimer::timeout, this, &EmptyNotice::showText);
    hide();
}

void EmptyNotice::setText(const QString& text)
{
    m_wantedText = text;
    // The timer has no interval and restarts if it is running, so several calls in a row lead to
    // one showText() with the last text.
    m_update.start();
}

void EmptyNotice::showText()
{
    // A changed text counts as not yet said.
    m_isSaid = m_isSaid && m_wantedText == m_text->text();
    m_text->setText(m_wantedText);
    setGeometry(m_list->viewport()->rect());
    setVisible(!m_wantedText.isEmpty());
    // While the list itself is hidden, isVisible() is false and nothing is said. showEvent()
    // starts the timer again once the notice really appears.
    if (m_isSaid || !isVisible())
        return;
    m_isSaid = true;
    m_announcement->say(m_wantedText);
}

void EmptyNotice::showEvent(QShowEvent*)
{
    // setVisible() in showText() can also lead here. The extra timeout then finds m_isSaid set and
    // stays silent.
    m_isSaid = false;
    m_update.start();
}

void EmptyNotice::followRows(const QString& text)
{
    followRows([text] { return text; });
}

void EmptyNotice::followRows(const std::function<QString()>& text)
{
    // The list needs its model before this call, and a model set later isn't followed.
    const QAbstractItemModel* const model = m_list->model();
    const auto update = [this, model, text] { setText(model->rowCount() > 0 ? QString() : text()); };
    connect(model, &QAbstractItemModel::rowsInserted, this, update);
    connect(model, &QAbstractItemModel::rowsRemoved, this, update);
    connect(model, &QAbstractItemModel::modelReset, this, update);
    update();
}

bool EmptyNotice::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::Resize)
        setGeometry(m_list->viewport()->rect());
    return QWidget::eventFilter(watched, event);
}
