#pragma once

// The trust in a page. The smaller the value, the more the page may do.
enum KxWebViewSecurityLevel { KxWebViewSecurity_Own = 0, KxWebViewSecurity_Foreign = 1 };
