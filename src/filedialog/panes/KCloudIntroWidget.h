#pragma once

#include "platform/Export.h"

#include <QWidget>

class QIcon;

// Describes an advantage of the cloud drive by an icon, a title and a few words.
class CORVANE_EXPORT KCloudIntroWidget : public QWidget
{
    Q_OBJECT

public:
    KCloudIntroWidget(const QIcon& icon, const QString& title, const QString& text,
                      QWidget* parent = nullptr);
};
