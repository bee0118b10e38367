#pragma once

#include "web/engine/addresses/KJSLocalUrlResourceHandler.h"

namespace corvane {

// Returns whether the page may read local files. Pages of other sites may not, because they could send the
// files to a server. If `page` is empty, the program itself asks.
bool mayReadFiles(const QUrl& page);

} // namespace corvane

// The categories of local URLs, which are the first part of the path.

// "common/...": the files that all pages of the suite share. They are also on the web.
class KJSLocalUrlBizCommonResourceHandler : public KJSLocalUrlFileResourceHandler
{
protected:
    LocalUrl _ParseLocalUrl(const QStringList& segments) override;
    QString _GetRemoteBaseUrl() override;
};

// Any other path: a file that all pages of the suite share. Only for URLs of localUrlHost().
class KJSLocalUrlGlobalCommonResourceHandler : public KJSLocalUrlBizCommonResourceHandler
{
protected:
    LocalUrl _ParseLocalUrl(const QStringList& segments) override;
};

// "addons/<plug-in>/...": a plug-in's files.
class KJSLocalUrlAddonsResourceHandler : public KJSLocalUrlFileResourceHandler
{
protected:
    LocalUrl _ParseLocalUrl(const QStringList& segments) override;
};

// "path/<folder, encoded>/...": any file of the user. Only for the suite's own pages, and only if the product
// allows it.
class KJSLocalUrlPathResourceHandler : public KJSLocalUrlFileResourceHandler
{
protected:
    bool _PreCheck() override;
    LocalUrl _ParseLocalUrl(const QStringList& segments) override;
};

// "icons/.../<name>": an icon of the suite.
class KJSLocalUrlIconResourceHandler : public KJSLocalUrlDataResourceHandler
{
protected:
    LocalUrl _ParseLocalUrl(const QStringList& segments) override;
    QString _GetRemoteBaseUrl() override;
};

// "appicons/.../<file>": an app's icon that has been downloaded.
class KJSLocalUrlAppIconResourceHandler : public KJSLocalUrlFileResourceHandler
{
protected:
    bool _PreCheck() override;
    LocalUrl _ParseLocalUrl(const QStringList& segments) override;
};

// "imgpath/<token>": an image whose token a program has created with ImagePathToken.
class KJSLocalUrlImgPathResourceHandler : public KJSLocalUrlFileResourceHandler
{
public:
    KJSLocalUrlImgPathResourceHandler()
        : KJSLocalUrlFileResourceHandler(true)
    {}

protected:
    bool _PreCheck() override;
    LocalUrl _ParseLocalUrl(const QStringList& segments) override;
    bool _CheckFile() override { return _CheckFileType(); }

private:
    bool _CheckFileType();
};
