#pragma once

class QString;
class QWidget;

// Reads the product's and the company's settings for protected windows. In networks with a document centre,
// the document centre determines who is signed in, and all users belong to the company.
namespace corvane {

bool isAntiScreenShotSupported();
bool isBlindWaterMarkSupported();
// Returns 0 if documents don't determine whether screenshots are allowed, 1 if they are allowed unless the
// document forbids them, or 2 if they are forbidden unless the document allows them.
int screenShotPolicy();

bool isUserLogined();
bool isCompanyAccount();
QString currentUserId();

// Returns the widget's window, or null for null.
QWidget* topLevelWidget(QWidget* widget);

} // namespace corvane
