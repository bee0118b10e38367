#pragma once

class QString;
class QWidget;

// Reads the product's and the company's settings for protected windows. In networks with a document centre,
// the document centre determines who is signed in, and all users belong to the company.
namespace corvane {

bool isAntiScreenShotSupported();
bool isBlindWaterMarkSupported();
// Returns who decides on screenshots: 0 if documents don't, 1 if a document can forbid them, or 2 if a
// document must allow them.
int screenShotPolicy();

bool isUserLogined();
bool isCompanyAccount();
QString currentUserId();

// Returns the widget's window, or null for null.
QWidget* topLevelWidget(QWidget* widget);

} // namespace corvane
