#pragma once

#include <QString>
#include <QStringList>

class KCoreApplication;

// What every program of the suite does after it has constructed its application object and before its first
// widget: it sets up the animations and the skin.
void setUpSkin(KCoreApplication& application);

// The shipped skins by name, the default one first.
QStringList skinNames();
QString skinTitle(const QString& name);
QString currentSkinName();
bool switchSkin(const QString& name);

// Keeps the colours that a person has changed for the next start.
void saveUserColors();
