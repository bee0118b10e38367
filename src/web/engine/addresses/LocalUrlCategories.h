#pragma once

#include "web/engine/addresses/KJSLocalUrlResourceHandler.h"

// What the first part of a local address may be, a class for each.

// "common/...": the files that all pages of the suite share. They are on the net, too.
class KJSLocalUrlBizCommonResourceHandler : public KJSLocalUrlFileResourceHandler
{
protected:
    LocalUrl _ParseLocalUrl(const QStringList& segments) override;
    QString _GetRemoteBaseUrl() override;
};

// The same files without the first part, on the local host only.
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

// "path/<folder, encoded>/...": any file of the user, for the suite's own pages where that is switched on.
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

// "appicons/.../<file>": an app's icon from the net, once it has been fetched.
class KJSLocalUrlAppIconResourceHandler : public KJSLocalUrlFileResourceHandler
{
protected:
    LocalUrl _ParseLocalUrl(const QStringList& segments) override;
};

// "imgpath/<token>": an image that a program has given a name by ImagePathToken.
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
