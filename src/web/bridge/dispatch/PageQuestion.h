#pragma once

#include "platform/Export.h"

#include <QMessageBox>

namespace corvane {

// A message box with a question that a page causes. The caller adds the buttons. They are disabled until the
// user has paused for half a second, so that nobody agrees to anything while typing or clicking in the page.
class CORVANE_EXPORT PageQuestion : public QMessageBox
{
public:
    PageQuestion(const QString& title, const QString& text, QWidget* parent);

protected:
    void showEvent(QShowEvent* event) override;
};

} // namespace corvane
