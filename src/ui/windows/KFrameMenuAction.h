#pragma once

#include "ui/popups/IKFrameButton.h"
#include "ui/popups/KAction.h"

#include <memory>

// An item of KFrameMenu, which can have a second text at its end.
class CORVANE_EXPORT KFrameMenuAction : public KAction, public IKFrameButton
{
    Q_OBJECT
    Q_INTERFACES(IKFrameButton)

public:
    explicit KFrameMenuAction(QObject* parent);
    KFrameMenuAction(const QString& text, QObject* parent);
    // Where the standard look doesn't fit, the theme has a light one.
    KFrameMenuAction(const QIcon& icon, const QString& text, QObject* parent, bool standardStyle = true);
    ~KFrameMenuAction() override;

    QIcon additionalIcon() const;
    void setAdditionalIcon(const QIcon& icon);
    QString additionalText() const;
    void setAdditionalText(const QString& text);
    // An item without any is a heading: it can't be chosen.
    Qt::ItemFlags flags() const;
    void setFlags(Qt::ItemFlags flags);

    virtual QSize sizeHint() const;
    void paint(QPainter* painter, const KStyleOptionAction* option) const override;

    // The same for an action of another class.
    static void paintItem(QPainter* painter, const KStyleOptionAction& option, const QAction& action);

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
