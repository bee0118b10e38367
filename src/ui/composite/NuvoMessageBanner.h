/*
 * Lets a view configure a notice through setters or, with the same effect, through Qt properties.
 * The type, the texts and the close button can be set in any order, before or after the banner is
 * shown. The widget at the end must be set before its visibility, which isn't remembered for a
 * later widget. The child widgets and the state are in Private.
 */
#pragma once

#include "ui/controls/NuvoWidget.h"

class NuvoLabel;

// A notice inside a view: an icon, a title, a text, and a button or another widget at the end. Its type
// determines the colour.
class CORVANE_EXPORT NuvoMessageBanner : public NuvoWidget
{
    Q_OBJECT
    Q_PROPERTY(MessageType messageType READ messageType WRITE setMessageType)
    Q_PROPERTY(QString title READ title WRITE setTitle)
    Q_PROPERTY(QString content READ content WRITE setContent)
    Q_PROPERTY(bool closeButtonVisible READ isCloseButtonVisible WRITE setCloseButtonVisible)
    Q_PROPERTY(bool suffixElementVisible READ isSuffixElementVisible WRITE setSuffixElementVisible)

public:
    // The values from Info to Success index a table in the source file, so their order must match
    // its rows.
    enum MessageType {
        MessageType_None,
        MessageType_Info,
        MessageType_Error,
        MessageType_Warning,
        MessageType_Success
    };
    Q_ENUM(MessageType)
    enum EmbededElementType {
        EmbededElementType_None,
        EmbededElementType_PushButton,
        EmbededElementType_Custom
    };
    Q_ENUM(EmbededElementType)

    explicit NuvoMessageBanner(QWidget* parent = nullptr, Qt::WindowFlags flags = Qt::WindowFlags());
    // Defined in the source file, because unique_ptr needs the complete Private to delete it.
    ~NuvoMessageBanner() override;

    MessageType messageType() const;
    void setMessageType(MessageType type);
    QString title() const;
    void setTitle(const QString& title);
    QString content() const;
    void setContent(const QString& content);
    // Returns false while the banner itself isn't visible, as isSuffixElementVisible() does.
    bool isCloseButtonVisible() const;
    void setCloseButtonVisible(bool visible);

    // Returns the widget at the end, which the banner owns. Setting another one deletes it.
    QWidget* suffixWidget() const;
    void setSuffixWidget(EmbededElementType type);
    // Null removes the present widget.
    void setSuffixWidget(QWidget* widget);
    bool isSuffixElementVisible() const;
    void setSuffixElementVisible(bool visible);

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void showEvent(QShowEvent* event) override;

private:
    NuvoLabel* createLabel(const char* prefix);
    void showText(NuvoLabel* label, const QString& text);
    void replaceSuffix(EmbededElementType type, QWidget* widget);
    void updateIcon();
    void updateIconFixedHeight();
    void updateCloseButtonPosition();

    class Private;
    const std::unique_ptr<Private> d;
};
