#pragma once

#include "platform/Export.h"

#include <QWidget>

class QIcon;

// One thing that the cloud drive is good for: an icon, a title and a few words, below each other.
class CORVANE_EXPORT KCloudIntroWidget : public QWidget
{
    Q_OBJECT

public:
    KCloudIntroWidget(const QIcon& icon, const QString& title, const QString& text,
                      QWidget* parent = nullptr);
};
