#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QObject>

// Provides QML pages with the current skin's colours and icons, and the screen's scale. Owned by the page's
// host.
class CORVANE_EXPORT KSkinQmlProxy : public QObject
{
    Q_OBJECT

public:
    explicit KSkinQmlProxy(QWidget* parent = nullptr);

public Q_SLOTS:
    // Returns the colour as "#aarrggbb".
    virtual QString getColorFromTheme(const QString& themeClass, const QString& property,
                                      const QString& defaultColor = QString());
    virtual QIcon loadIcon(const QString& name);
    virtual int dpiScaled(const int& value);

Q_SIGNALS:
    // Emitted when the skin has changed. Read all values again.
    void signalsSkinChanged();
};
