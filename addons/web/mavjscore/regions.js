// Reports the areas by which the user can move the window: those with the style -webkit-app-region.
(() => {
    const ask = window.prompt.bind(window);
    let last = '[[],[]]';
    let isPlanned = false;
    // The selectors in all style sheets that set the style. Null after a sheet has been added or removed.
    let marks = null;

    const findMarks = rules => Array.from(rules).flatMap(rule =>
        rule.cssRules ? findMarks(rule.cssRules)
            : rule.style && rule.style.webkitAppRegion ? [rule.selectorText] : []);
    const allMarks = () => Array.from(document.styleSheets).flatMap(sheet => {
        try {
            return findMarks(sheet.cssRules);
        } catch (error) {
            return []; // the sheet is another server's and can't be read
        }
    });
    const tell = () => {
        isPlanned = false;
        marks = marks || [...allMarks(), '[style*="app-region"]'].join();
        const areas = [[], []];
        for (const element of document.querySelectorAll(marks)) {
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

    const isSheet = node => node.nodeName === 'STYLE' || node.nodeName === 'LINK' ||
        Boolean(node.firstElementChild && node.querySelector('style, link'));
    const changes = records => {
        if (records.some(({target, addedNodes, removedNodes}) =>
            target.nodeName === 'STYLE' || [...addedNodes, ...removedNodes].some(isSheet)))
            marks = null;
        plan();
    };
    const start = () => {
        new MutationObserver(changes).observe(document, {subtree: true, childList: true, attributes: true});
        addEventListener('load', () => {
            marks = null;
            plan();
        }, true);
        for (const event of ['resize', 'scroll'])
            addEventListener(event, plan, {capture: true, passive: true});
        plan();
    };
    if (document.readyState === 'loading')
        addEventListener('DOMContentLoaded', start);
    else
        start();
})();
