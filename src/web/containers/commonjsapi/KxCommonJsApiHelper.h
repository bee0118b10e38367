#pragma once

#include "platform/Export.h"

#include <QPointer>

#include <vector>

class KxWebViewJSContext;

namespace corvane {

class KxCommonJsApi;

// The base class of hosts whose pages send messages to each other. The host adds the pages' JavaScript
// objects.
class CORVANE_EXPORT KxCommonJsApiHelper
{
public:
    // Adds an object, unless it is already added.
    void addApi(KxCommonJsApi* api);
    void removeApi(KxCommonJsApi* api);
    int count() const;
    // Returns the object, or null if there is none at this index.
    KxCommonJsApi* item(int index) const;
    // Calls a function, which the sender's page has named, in all other pages.
    void boardcastCustomMessage(KxCommonJsApi* sender, KxWebViewJSContext& context);

protected:
    KxCommonJsApiHelper();
    ~KxCommonJsApiHelper();
    KxCommonJsApiHelper(const KxCommonJsApiHelper&);
    KxCommonJsApiHelper& operator=(const KxCommonJsApiHelper&);

private:
    // Each pointer is null after the object's web view has been deleted.
    std::vector<QPointer<KxCommonJsApi>> m_apis;
};

} // namespace corvane
