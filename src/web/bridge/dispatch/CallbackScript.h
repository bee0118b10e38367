#pragma once

#include <QString>

// The script that calls a function of the page with an argument, which has to be written as scripts write it.
// Pages name the function, some for another page: whatever is no name, or names with dots between them, could
// run code there and gives an empty script.
QString callbackScript(const QString& function, const QString& argument);

// The same for a function that another page names, which isn't to speak with this page's rights: it has to be one
// that the page has made itself, unlike eval, and no other object's.
QString strangersCallbackScript(const QString& function, const QString& argument);
