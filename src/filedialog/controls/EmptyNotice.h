#pragma once

#include "platform/Export.h"

#include <QTimer>
#include <QWidget>

#include <functional>

class Announcement;
class NuvoLabel;
class QAbstractItemView;

// An icon and a sentence in the middle of an empty list. Owned by the list, which still receives the mouse.
class CORVANE_EXPORT EmptyNotice : public QWidget
{
public:
    EmptyNotice(QAbstractItemView* list, const QString& icon);

    // Shows the text when control returns to the event loop, because lists are emptied before they are filled
    // again. If the text is empty, hides the notice.
    void setText(const QString& text);
    // Shows the text while the list's model has no rows.
    void followRows(const QString& text);
    // Shows what `text` returns while the list's model has no rows.
    void followRows(const std::function<QString()>& text);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void showEvent(QShowEvent* event) override;

private:
    void showText();

    QAbstractItemView* const m_list;
    NuvoLabel* const m_text;
    Announcement* const m_announcement;
    QString m_wantedText;
    bool m_isSaid = false; // whether screen readers have said the text since the notice appeared
    QTimer m_update;
};
