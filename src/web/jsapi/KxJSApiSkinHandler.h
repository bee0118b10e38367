#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

class KThemeLoader;
class QGradient;

// "common.skin": gives pages the colours, icons and names with which the program looks as it does, and tells
// them when the skin changes. A page may have a theme file of its own (the property "skinConfigPath" of its
// bridge object), which counts first.
class CORVANE_EXPORT KxJSApiSkinHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiSkinHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiSkinHandler() override;

public Q_SLOTS:
    // Each names theme classes with their properties and what counts when the skin lacks one.
    virtual void getSkinColorConfig(KxWebViewJSContext& context);
    virtual void getSkinGradientConfig(KxWebViewJSContext& context);
    virtual void getSkinHintConfig(KxWebViewJSContext& context);
    // The given value tells what kind of property it is.
    virtual void getSkinConfig(KxWebViewJSContext& context);

    virtual void getCurrentSkinName(KxWebViewJSContext& context);
    virtual void isDarkSkin(KxWebViewJSContext& context);
    // Which icons files have, and where pages find icons.
    virtual void getFileTypeIconInfo(KxWebViewJSContext& context);
    virtual void getSkinIconPathInfo(KxWebViewJSContext& context);

private:
    enum KJsSkinConfigType {
        KJsSkinConfigUnknown = -1,
        KJsSkinConfigColor = 0,
        KJsSkinConfigHint = 1,
        KJsSkinConfigGradient = 2,
    };

    void onSkinChanged();
    static KJsSkinConfigType _getPropType(const QVariant& value);
    // The page's own file; null when it has none.
    KThemeLoader* _ensureSkinConfig();
    QColor _getColor(const QString& themeClass, const QString& property);
    // Of the page's own file; none where that has none.
    QGradient _getGradient(const QString& themeClass, const QString& property, bool* isFound = nullptr);
    // Whether it has stops can't be seen: without any, QGradient answers black and white.
    static QString _convertGradientToString(const QGradient& gradient);
    QString colorOrGradient(const QString& themeClass, const QString& property, const QVariant& fallback);
    QString gradientConfig(const QString& themeClass, const QString& property, const QVariant& fallback);
    int _getHint(const QString& themeClass, const QString& property, int fallback);
    QString _getSkinConfig(const QString& themeClass, const QString& property, KJsSkinConfigType type,
                           const QVariant& fallback);
    using TypeOf = KJsSkinConfigType (*)(const QVariant&);
    void answerConfig(KxWebViewJSContext& context, TypeOf typeOf);

    struct Private;
    const std::unique_ptr<Private> d;
};
