#pragma once

#include "ui/windows/KFrameDialog.h"

#include <memory>

class QLabel;

// A dialog that says why a feature can't be used yet: it is still being installed, works after the next
// start, or isn't part of the installation. It can belong to a window of another program.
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
    // Says that the feature is missing and that nothing is going to install it.
    void setMissing();

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QLabel* const m_text;
    std::unique_ptr<QWindow> m_foreignOwner;
};
