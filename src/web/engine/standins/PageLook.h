#pragma once

#include <chrono>

class QColor;
class QWidget;

// The look of pages that replace a web page: the skin's colours, or fixed ones in the suite's shell and
// without a skin.
namespace pagelook {

// Returns whether the pages use the skin's colours. Determined once for each process.
bool isThemed();
// Fills the page's background with `color`, unless the skin's colours are used or its parent has the glass
// effect.
void fillBackground(QWidget* page, const QColor& color);

// Returns how long a page may load before the spinner is shown.
std::chrono::milliseconds loadingDelay();
// Updates loadingDelay() when the remote configuration changes. GUI thread only.
void followLoadingDelay();

} // namespace pagelook
