// Reports which resources of the page have been loaded and which are missing. Sends them together when the
// page is idle.
(() => {
    const ask = window.prompt.bind(window);
    const news = [];
    const send = () => ask('$KEY$resources', JSON.stringify(news.splice(0)));
    const tell = (url, hasCome) => {
        if (news.push([url, hasCome]) === 1)
            requestIdleCallback(send, {timeout: 1000});
    };
    // The list also contains resources that weren't loaded, which have no response time. Resources of other
    // servers never have one, so the element's event decides for them.
    const isAnswer = ({responseStart}) => responseStart > 0;
    new PerformanceObserver(list => list.getEntries().filter(isAnswer).forEach(({name}) => tell(name, true)))
        .observe({type: 'resource', buffered: true});
    const listen = (event, hasCome) => document.addEventListener(event, ({target}) => {
        const url = target.currentSrc || target.src || target.href;
        const isFetched = typeof url === 'string' && !/^(data|blob):/.test(url);
        if (isFetched && !(hasCome && performance.getEntriesByName(url).some(isAnswer)))
            tell(url, hasCome);
    }, true);
    listen('load', true);
    listen('error', false);
})();
