// Reports the address of the page's icon, and each new one. It is empty if there is none.
(() => {
    const longest = icon => icon.startsWith('data:') ? 1000000 : 8000;
    if (window.iconObserver)
        return;
    const sizeOf = ({sizes}) => parseInt(sizes) || 0;
    let last;
    const report = () => {
        const links = Array.from(document.querySelectorAll('link[rel~=icon i]')).filter(({href}) => href);
        const largest = links.reduce((a, b) => sizeOf(a) > sizeOf(b) ? a : b, {});
        const usual = location.protocol.startsWith('http') ? location.origin + '/favicon.ico' : '';
        const icon = largest.href || usual;
        if (icon !== last)
            console.debug('$KEY$icon ' + (icon.length <= longest(icon) ? icon : ''));
        last = icon;
    };
    window.iconObserver = new MutationObserver(report);
    if (document.head)
        window.iconObserver.observe(document.head, {childList: true, subtree: true, attributeFilter: ['href', 'rel', 'sizes']});
    report();
})();
