#pragma once

#include "platform/Export.h"

#include <QObject>

// Puts the application style that a skin names over the platform's. Registers itself for all skins.
class CORVANE_EXPORT KStyleLoader : public QObject
{
public:
    explicit KStyleLoader(QObject* parent = nullptr);

    // Always true: a skin with an unknown style keeps the one that is installed.
    bool switchStyle(const QString& styleName);
};
