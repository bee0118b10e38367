#pragma once

#include "ui/popups/KFrameAction.h"

// A text between the buttons of a title bar.
class CORVANE_EXPORT KLabelAction : public KFrameAction
{
    Q_OBJECT

public:
    KLabelAction(QObject* parent, const QString& text);

    bool wordWrap() const;
    void setWordWrap(bool wrap);

protected:
    void initStyleOption(KStyleOptionFrameAction* option) const override;

private:
    bool m_wordWrap = false;
};
