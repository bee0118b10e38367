#pragma once

#include <QString>
#include <QStringList>

class KCoreApplication;

// Shows the program in the user's skin, with the colours that the user has changed in the gallery. If
// isShared is set, the skin follows the choice in other programs of the suite, and they follow it here.
void setUpSkin(KCoreApplication& application, bool isShared);

// Returns the names of the shipped skins, the default one first.
QStringList skinNames();
QString skinTitle(const QString& name);
QString currentSkinName();
// Shows a skin until the program ends. The user's choice goes to corvane::chooseSkin() instead.
bool switchSkin(const QString& name);

// Saves the colours that the user has changed for the next start, and shows all windows in them.
void saveUserColors();
