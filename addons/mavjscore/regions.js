// Tells by which parts of the page its window can be moved: those that a style marks with -webkit-app-region.
(() => {
    const ask = window.prompt.bind(window);
    let last = '[[],[]]';
    let isPlanned = false;

    // Only elements that a rule or a style of their own can mean are looked at.
    const selectors = rules => Array.from(rules).flatMap(rule =>
        rule.cssRules ? selectors(rule.cssRules)
            : rule.style && rule.style.webkitAppRegion ? [rule.selectorText] : []);
    const allSelectors = () => Array.from(document.styleSheets).flatMap(sheet => {
        try {
            return selectors(sheet.cssRules);
        } catch (error) {
            return []; // of another server, which doesn't let it be read
        }
    });
    const tell = () => {
        isPlanned = false;
        const areas = [[], []];
        const marked = document.querySelectorAll([...allSelectors(), '[style*="app-region"]'].join());
        for (const element of marked) {
            const kind = ['drag', 'no-drag'].indexOf(getComputedStyle(element).webkitAppRegion);
            const {x, y, width, height} = element.getBoundingClientRect();
            if (kind >= 0 && width > 0 && height > 0)
                areas[kind].push([x, y, width, height]);
        }
        const text = JSON.stringify(areas);
        if (text !== last)
            ask('$KEY$regions', last = text);
    };
    const plan = () => {
        if (!isPlanned)
            requestAnimationFrame(tell);
        isPlanned = true;
    };
    const start = () => {
        new MutationObserver(plan).observe(document, {subtree: true, childList: true, attributes: true});
        for (const event of ['resize', 'scroll', 'load'])
            addEventListener(event, plan, {capture: true, passive: true});
        plan();
    };
    if (document.readyState === 'loading')
        addEventListener('DOMContentLoaded', start);
    else
        start();
})();
