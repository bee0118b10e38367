#pragma once

#include "platform/Export.h"

#include <QPointer>

#include <vector>

class KxWebViewJSContext;

namespace corvane {

class KxCommonJsApi;

// The JavaScript objects of pages that talk to each other; their host adds them. It derives from this class.
class CORVANE_EXPORT KxCommonJsApiHelper
{
public:
    // Each stands here once.
    void addApi(KxCommonJsApi* api);
    void removeApi(KxCommonJsApi* api);
    int count() const;
    // Null when there is none.
    KxCommonJsApi* item(int index) const;
    // Calls the function that the sender's page names in all other pages.
    void boardcastCustomMessage(KxCommonJsApi* sender, KxWebViewJSContext& context);

protected:
    KxCommonJsApiHelper();
    ~KxCommonJsApiHelper();
    KxCommonJsApiHelper(const KxCommonJsApiHelper&);
    KxCommonJsApiHelper& operator=(const KxCommonJsApiHelper&);

private:
    // They go with their web views.
    std::vector<QPointer<KxCommonJsApi>> m_apis;
};

} // namespace corvane
