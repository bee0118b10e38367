#pragma once

#include "ui/popups/IKFrameButton.h"
#include "ui/popups/KAction.h"

#include <memory>

// An item of KFrameMenu, which can have an additional text and icon at its end.
class CORVANE_EXPORT KFrameMenuAction : public KAction, public IKFrameButton
{
    Q_OBJECT
    Q_INTERFACES(IKFrameButton)

public:
    explicit KFrameMenuAction(QObject* parent);
    KFrameMenuAction(const QString& text, QObject* parent);
    // If standardStyle is false, the item uses the theme's light look.
    KFrameMenuAction(const QIcon& icon, const QString& text, QObject* parent, bool standardStyle = true);
    ~KFrameMenuAction() override;

    QIcon additionalIcon() const;
    void setAdditionalIcon(const QIcon& icon);
    QString additionalText() const;
    void setAdditionalText(const QString& text);
    // Returns the item's flags. An item without flags is a heading, which can't be chosen.
    Qt::ItemFlags flags() const;
    void setFlags(Qt::ItemFlags flags);

    virtual QSize sizeHint() const;
    void paint(QPainter* painter, const KStyleOptionAction* option) const override;

    // Paints an item for an action of any class.
    static void paintItem(QPainter* painter, const KStyleOptionAction& option, const QAction& action);

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
