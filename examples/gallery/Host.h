#pragma once

#include <QString>
#include <QStringList>

class KCoreApplication;

// Sets up the skin with the colours that a person has changed here. A shared one follows what the user picks
// in other programs of the suite, and tells them.
void setUpSkin(KCoreApplication& application, bool isShared);

// The shipped skins by name, the default one first.
QStringList skinNames();
QString skinTitle(const QString& name);
QString currentSkinName();
// Until the program ends; what the user picks goes to corvane::chooseSkin.
bool switchSkin(const QString& name);

// Keeps the colours that a person has changed for the next start, and shows everything in them.
void saveUserColors();
