// Reports the address of the page's icon, and each new one.
(() => {
    const longest = 1000000;
    if (window.iconObserver || !document.head)
        return;
    let last;
    const report = () => {
        const icons = Array.from(document.querySelectorAll('link[rel~=icon i]'), ({href}) => href);
        const icon = icons.filter(Boolean).pop() || new URL('/favicon.ico', location).href;
        if (icon !== last && icon.length <= longest)
            console.debug('$KEY$icon ' + icon);
        last = icon;
    };
    window.iconObserver = new MutationObserver(report);
    window.iconObserver.observe(document.head, {childList: true, subtree: true, attributeFilter: ['href', 'rel']});
    report();
})();
