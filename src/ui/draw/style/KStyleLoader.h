#pragma once

#include "platform/Export.h"

#include <QObject>

// Applies the application style that a skin names. Registers itself for all skins.
class CORVANE_EXPORT KStyleLoader : public QObject
{
public:
    explicit KStyleLoader(QObject* parent = nullptr);

    // Sets the application style. If the style is unknown, keeps the current one. Always returns true.
    bool switchStyle(const QString& styleName);
};
