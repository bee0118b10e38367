#pragma once

class QString;
class QWidget;

// What the product and the user's company say of protected windows. Within the networks that have a document
// centre, it says who is signed in, and everybody there works for the company.
namespace corvane {

bool isAntiScreenShotSupported();
bool isBlindWaterMarkSupported();
// 0: documents don't say themselves whether the screen may be captured. 1: it may unless they forbid it. 2:
// it may not unless they allow it.
int screenShotPolicy();

bool isUserLogined();
bool isCompanyAccount();
QString currentUserId();

// Returns the widget's window, or null for null.
QWidget* topLevelWidget(QWidget* widget);

} // namespace corvane
