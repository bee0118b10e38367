#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

class KThemeLoader;
class QGradient;

// Handles "common.skin", which returns the skin's colours, icons and names to pages and notifies them when
// the skin changes. A page can have a theme file of its own, which takes precedence. The file's path is the
// property "skinConfigPath" of the page's KxWebViewAsynJSObject.
class CORVANE_EXPORT KxJSApiSkinHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiSkinHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiSkinHandler() override;

public Q_SLOTS:
    // Returns the colours of theme classes and properties. The page passes default values for those that
    // the skin lacks.
    virtual void getSkinColorConfig(KxWebViewJSContext& context);
    // Returns gradients in the same way as getSkinColorConfig().
    virtual void getSkinGradientConfig(KxWebViewJSContext& context);
    // Returns numbers in the same way as getSkinColorConfig().
    virtual void getSkinHintConfig(KxWebViewJSContext& context);
    // Returns colours, gradients and numbers in the same way as getSkinColorConfig(). The kind of the
    // default value decides which one.
    virtual void getSkinConfig(KxWebViewJSContext& context);

    virtual void getCurrentSkinName(KxWebViewJSContext& context);
    virtual void isDarkSkin(KxWebViewJSContext& context);
    // Returns the icons of file types.
    virtual void getFileTypeIconInfo(KxWebViewJSContext& context);
    // Returns the addresses of icons.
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
    // Returns the theme of the page's own file, or null if it has none.
    KThemeLoader* _ensureSkinConfig();
    QColor _getColor(const QString& themeClass, const QString& property);
    // Returns a gradient of the page's own file, or QGradient::NoGradient if the file has none.
    QGradient _getGradient(const QString& themeClass, const QString& property, bool* isFound = nullptr);
    // Returns the gradient as JSON. A gradient without stops gets black and white, as in QGradient.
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
