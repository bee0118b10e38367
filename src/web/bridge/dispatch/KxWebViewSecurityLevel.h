#pragma once

// How far a page may go: the smaller, the more it is trusted.
enum KxWebViewSecurityLevel { KxWebViewSecurity_Own = 0, KxWebViewSecurity_Foreign = 1 };
