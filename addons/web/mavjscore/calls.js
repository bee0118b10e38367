// Runs before the scripts of every page: gives them window.cefQuery and the native objects.
(() => {
    'use strict';
    // As they are now; the page may replace them.
    const {stringify, parse} = JSON;
    const {CustomEvent, MouseEvent} = window;
    // Where this script and the door's (door.js) meet. The document and the window lose their listeners with
    // document.open().
    const meetingPoint = performance;
    const dispatch = meetingPoint.dispatchEvent.bind(meetingPoint);
    const forget = meetingPoint.removeEventListener.bind(meetingPoint);
    const askForDoor = console.debug.bind(console, '$DOOR$');
    // An element that is no part of the page: neither its scripts nor document.open() reach it.
    const door = document.createElement('i');
    const pass = door.dispatchEvent.bind(door);
    let answer;
    door.addEventListener('answer', event => { answer = event.detail });
    // The engine runs both scripts in any order: who comes second finds the other. Where there are no native objects
    // the door only comes with the page's first question or fault, or when the page has been read: its world takes a
    // moment, in which nothing would be painted.
    let isOpen = false;
    const whenOpen = begin => {
        const knock = () => dispatch(new MouseEvent('$DOOR$', {__proto__: null, relatedTarget: door}));
        door.addEventListener('open', () => {
            forget('$DOOR$here', knock);
            isOpen = true;
            begin();
        }, {once: true});
        meetingPoint.addEventListener('$DOOR$here', knock, {once: true});
        knock();
    };
    const call = (what, data, replacer) => {
        pass(new CustomEvent('ask', {detail: [what, stringify(data, replacer)]}));
        return answer;
    };
    // What needs no answer: the page doesn't wait until it has been heard.
    const early = [];
    const tell = (what, data) => isOpen
        ? pass(new CustomEvent('tell', {detail: [what, stringify(data)]}))
        : early.push([what, data]);

    document.addEventListener('DOMContentLoaded', () => tell('ready'));
    window.addEventListener('error', ({message, filename, lineno, colno}) => {
        tell('exception', [message, filename, lineno, colno]);
        // The page may go before it has been read.
        if (!isOpen)
            askForDoor();
    });

    // News and questions may overtake each other, so both say whose they are.
    const documentId = Math.random();

    // Questions of one turn travel together, and so do their answers.
    const waiting = new Map();
    let lastQuery = 0;
    let questions = [];
    const sendQuestions = () => {
        if (!isOpen) {
            askForDoor();
            return;
        }
        const all = questions;
        questions = [];
        if (all.length > 0)
            call('queries', [documentId, all]);
    };
    window.cefQuery = ({request, persistent = false, onSuccess, onFailure}) => {
        const id = ++lastQuery;
        waiting.set(id, {persistent, onSuccess, onFailure});
        if (questions.push([id, String(request), Boolean(persistent)]) === 1)
            Promise.resolve().then(sendQuestions);
        return id;
    };
    window.cefQueryCancel = id => {
        const isSent = questions.every(([number]) => number !== id);
        questions = questions.filter(([number]) => number !== id);
        if (waiting.delete(id) && isSent)
            call('cancel', id);
    };
    Object.defineProperty(window, '$ANSWERS$', {value: (page, answers) => {
        if (page !== documentId)
            return;
        for (const [id, code, text] of answers) {
            const query = waiting.get(id);
            if (!query)
                continue;
            if (!query.persistent || code !== 0)
                waiting.delete(id);
            // One that throws must not keep the others from their answers.
            try {
                if (code === 0 && query.onSuccess)
                    query.onSuccess(text);
                else if (code !== 0 && query.onFailure)
                    query.onFailure(code, text);
            } catch (error) {
                setTimeout(() => { throw error });
            }
        }
    }});

    if (!$HAS_OBJECTS$) {
        whenOpen(() => {
            tell('begin', documentId);
            for (const [what, data] of early)
                tell(what, data);
            sendQuestions();
        });
        return;
    }

    // Functions that native objects have, by numbers, each with how often it was sent.
    const functions = new Map();
    const functionNumbers = new WeakMap();
    let lastFunction = 0;
    const numberFunctions = (key, value) => {
        if (typeof value !== 'function')
            return value;
        if (!functions.has(functionNumbers.get(value))) {
            functionNumbers.set(value, ++lastFunction);
            functions.set(lastFunction, {value, sent: 0});
        }
        const $function = functionNumbers.get(value);
        ++functions.get($function).sent;
        return {$function};
    };
    // Most calls have none.
    const replacerFor = values =>
        values.some(value => typeof value === 'function' || typeof value === 'object') ? numberFunctions : undefined;
    // A number says how often the function was heard of by those who don't need it any more.
    Object.defineProperty(window, '$FUNCTIONS$', {value: (page, number, news) => {
        const known = page === documentId && functions.get(number);
        if (!known)
            return;
        const {value} = known;
        if (typeof news === 'string')
            value(...read(news));
        else if ((known.sent -= news) <= 0)
            functions.delete(number);
    }});

    // Native objects are known by a number while the page has them.
    const classes = new Map();
    const gone = [];
    const registry = new FinalizationRegistry(number => {
        if (gone.push(number) === 1)
            setTimeout(() => call('release', gone.splice(0)));
    });
    const numbers = new WeakMap();

    const revive = (key, value) => value && value.$native ? wrap(value.$native) : value;
    // The first character says what follows: a plain value, one with objects in it, or an error.
    const read = answer => {
        if (!answer)
            return undefined;
        const text = answer.slice(1);
        if (answer[0] === 'e')
            throw new Error(text);
        return answer[0] === 'v' ? parse(text) : parse(text, revive);
    };
    const describe = (members, isNamespace) => {
        const properties = {toJSON: {value() { return {$native: numbers.get(this)} }}};
        members.forEach(([name, kind], index) => {
            if (kind === 0) {
                properties[name] = {enumerable: true, value(...values) {
                    return read(call('call', [numbers.get(this), index, values], replacerFor(values)));
                }};
                return;
            }
            // What a namespace holds stays the same. Other objects may return a new one each time.
            const known = new WeakMap();
            properties[name] = {enumerable: true, get() {
                if (known.has(this))
                    return known.get(this);
                const value = read(call('get', [numbers.get(this), index]));
                if (isNamespace && kind === 1 && numbers.has(value))
                    known.set(this, value);
                return value;
            }};
            if (kind === 2)
                properties[name].set = function (value) {
                    read(call('set', [numbers.get(this), index, [value]], replacerFor([value])));
                };
        });
        return Object.create(Object.prototype, properties);
    };
    const wrap = ({number, type, members}) => {
        if (members)
            classes.set(type, describe(members, type < 0)); // as PageObjects numbers them
        const object = Object.create(classes.get(type));
        numbers.set(object, number);
        registry.register(object, number);
        return object;
    };
    whenOpen(() => {
        for (const [name, native] of parse(call('begin', documentId) || '[]'))
            Object.defineProperty(window, name, {value: wrap(native), enumerable: true});
    });
})();
