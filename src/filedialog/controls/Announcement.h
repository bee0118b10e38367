#pragma once

#include <QWidget>

// Lets screen readers say what changes in a widget that doesn't have the focus. Invisible. Owned by its
// parent.
class Announcement : public QWidget
{
    Q_OBJECT

public:
    explicit Announcement(QWidget* parent);

    void say(const QString& text);
};
