#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QObject>

// Gives QML pages the current skin: its colours, icons and the screen's scale. The page's host owns it.
class CORVANE_EXPORT KSkinQmlProxy : public QObject
{
    Q_OBJECT

public:
    explicit KSkinQmlProxy(QWidget* parent = nullptr);

public Q_SLOTS:
    // As "#aarrggbb".
    virtual QString getColorFromTheme(const QString& themeClass, const QString& property,
                                      const QString& defaultColor = QString());
    virtual QIcon loadIcon(const QString& name);
    virtual int dpiScaled(const int& value);

Q_SIGNALS:
    // Whatever was asked before may have another answer now.
    void signalsSkinChanged();
};
