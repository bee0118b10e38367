#pragma once

#include "platform/Export.h"

#include <QString>

class KSkin;

// The look that all programs of the suite share.
namespace corvane {

// Shows the program in the skin that the user has chosen, and follows later changes in this or another
// program of the suite. Call it once, after creating the application object and before the first widget. A
// skin can define values for one program in "<application name>.kuip". All others use those of the suite.
// A program with the name of another file of the skin, such as "web" or "menus", wouldn't have the suite's
// look. Widgets and icons follow a change of the skin automatically. For colours that the program has set
// itself, connect to the skin's skinChanged(). The skin is owned by the application object.
//
// The skin replaces the desktop's style and palette, also if the desktop changes them later. A style that the
// program has set before is used for what the skin's style doesn't draw. A QProxyStyle, for example one that
// changes a hint, is removed from it. To keep one, set it after this function and after each skinChanged(),
// while the application has no style sheet:
// QApplication::setStyle(new MyStyle(QApplication::style()));
//
// The skin also replaces the application's font. A program that sets its own must do so after this function
// and after each skinChanged().
//
// Calendars name months and days in the language of the library's texts. A program that is translated into
// another language calls setLocale(QLocale()) for its calendars.
//
// If a translator of the program also contains the library's texts, install it after this function.
// Otherwise, some of these texts stay English.
CORVANE_EXPORT KSkin* startSkin();
// Starts a skin of the program's own class, like startSkin(). If the skin has the property
// "UnSetApplicationStyle", the application's style stays.
CORVANE_EXPORT void startSkin(KSkin& skin);

// Returns the text size of the user's desktop relative to the usual one, or 1 if it is unknown. It is the
// initial scale of a skin's fonts.
CORVANE_EXPORT double desktopTextScale();

// Shows another skin and stores the choice, also for the suite's other programs. The shipped skins are
// KSkin::getDefaultLightSkinName() and getDefaultDarkSkinName(). The name of any other skin must begin with a
// year from 2023, such as "2026mine". If there is no such skin, returns false and changes nothing.
CORVANE_EXPORT bool chooseSkin(const QString& name);

} // namespace corvane
