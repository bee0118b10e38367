#pragma once

#include "ui/windows/KFrameDialog.h"

#include <memory>

class QLabel;

// A dialog that explains why a feature can't be used yet: it is being installed, needs a restart, or isn't
// part of the installation. Its owner can be a window of another program.
class CORVANE_EXPORT UpdateFullPacketMsgBox : public KFrameDialog
{
    Q_OBJECT

public:
    explicit UpdateFullPacketMsgBox(QWidget* parent = nullptr);
    ~UpdateFullPacketMsgBox() override;

    // Keeps the dialog in front of that window. Ignored if the dialog has a parent.
    void setOwnerWindow(WId owner);
    // Sets whether the feature is installed and only needs a restart.
    void setInstalledState(bool installed);
    // Shows that the feature isn't installed and won't be.
    void setMissing();

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QLabel* const m_text;
    std::unique_ptr<QWindow> m_foreignOwner;
};
