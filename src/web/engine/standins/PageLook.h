#pragma once

#include <chrono>

class QColor;
class QWidget;

// How pages that stand in for a web page look: in the skin's colours, or, in the suite's shell and without a
// skin, in fixed ones.
namespace pagelook {

// Settled once a process.
bool isThemed();
// Covers what lies below the page, unless a themed window or its glass is to be seen through it.
void fillBackground(QWidget* page, const QColor& color);

// How long a page may load before people are told to wait.
std::chrono::milliseconds loadingDelay();
// Keeps it as the remote configuration has it, for pages that come later. GUI thread.
void followLoadingDelay();

} // namespace pagelook
