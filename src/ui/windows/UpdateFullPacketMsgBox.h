#pragma once

#include "ui/windows/KFrameDialog.h"

#include <memory>

class QLabel;

// Says that a feature which somebody wants to use is still being installed, or that it works after the next
// start. It can belong to a window of another program.
class CORVANE_EXPORT UpdateFullPacketMsgBox : public KFrameDialog
{
    Q_OBJECT

public:
    explicit UpdateFullPacketMsgBox(QWidget* parent = nullptr);
    ~UpdateFullPacketMsgBox() override;

    // The notice stays in front of that window. Counts only without a parent.
    void setOwnerWindow(WId owner);
    // Whether the feature is installed and waits for the next start.
    void setInstalledState(bool installed);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QLabel* const m_text;
    std::unique_ptr<QWindow> m_foreignOwner;
};
