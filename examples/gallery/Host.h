#pragma once

#include <QString>
#include <QStringList>

class KCoreApplication;

// What every program of the suite does after it has constructed its application object and before its first
// widget: it sets up the animations and the skin. A shared skin follows what the user picks in other programs
// of the suite, and tells them.
void setUpSkin(KCoreApplication& application, bool isShared);

// The shipped skins by name, the default one first.
QStringList skinNames();
QString skinTitle(const QString& name);
QString currentSkinName();
bool switchSkin(const QString& name);
// What happens when the user picks a skin.
void chooseSkin(const QString& name);

// Keeps the colours that a person has changed for the next start.
void saveUserColors();
