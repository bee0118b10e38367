#pragma once

#include "platform/Export.h"

#include <QString>

class KSkin;

// The look that all programs of the suite share.
namespace corvane {

// Shows the program in the skin that the user has chosen, and follows when they choose another one, here or
// in another program of the suite. Called once, after the application object and before the first widget. A
// skin can have looks for one program, in "<application name>.kuip"; every other program takes those of the
// suite. The application object owns the skin. Widgets and icons follow a change of the skin automatically;
// for colours that the program has set itself, connect to the skin's skinChanged().
CORVANE_EXPORT KSkin* startSkin();
// The same with a skin of the program's own class.
CORVANE_EXPORT void startSkin(KSkin& skin);

// How much larger or smaller than usual the user's desktop writes; 1 where it doesn't tell. A skin starts
// with that scale, unless it has been given one of its own.
CORVANE_EXPORT double desktopTextScale();

// Shows the skin that the user has chosen now, after the next start and in the suite's other programs. The
// shipped skins are KSkin::getDefaultLightSkinName() and getDefaultDarkSkinName(). If there is no such skin,
// returns false and changes nothing.
CORVANE_EXPORT bool chooseSkin(const QString& name);

} // namespace corvane
