// Runs before the scripts of every page, and adds window.cefQuery and the native objects.
(() => {
    'use strict';
    // Stored now, because the page can replace them.
    const {stringify: write, parse} = JSON;
    const {defineProperty, deleteProperty, getOwnPropertyDescriptor} = Reflect;
    const {CustomEvent, MouseEvent, queueMicrotask} = window;
    const arrays = Array.prototype;
    // The object by which this script and door.js find each other. Unlike the document and the window, it
    // keeps its listeners after document.open().
    const meetingPoint = performance;
    const dispatch = meetingPoint.dispatchEvent.bind(meetingPoint);
    const forget = meetingPoint.removeEventListener.bind(meetingPoint);
    const askForDoor = console.debug.bind(console, '$DOOR$');
    // An element outside the page, which neither the page's scripts nor document.open() can reach.
    const door = document.createElement('i');
    const pass = door.dispatchEvent.bind(door);
    let answer;
    door.addEventListener('answer', event => { answer = event.detail });
    // The engine runs both scripts in any order, and the second one finds the first one. Without native
    // objects, door.js is loaded only for the page's first query or error, or when the page has been read,
    // because its world delays the first painting.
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
    // Some old libraries add toJSON() to all arrays, which makes strings of them.
    const stringify = (data, replacer) => {
        const added = getOwnPropertyDescriptor(arrays, 'toJSON');
        deleteProperty(arrays, 'toJSON');
        try {
            return write(data, replacer);
        } finally {
            if (added)
                defineProperty(arrays, 'toJSON', added);
        }
    };
    const call = (what, data, replacer) => {
        pass(new CustomEvent('ask', {detail: [what, stringify(data, replacer)]}));
        return answer;
    };
    // Sends a message without a result, so the page doesn't wait.
    const early = [];
    const tell = (what, data) => isOpen
        ? pass(new CustomEvent('tell', {detail: [what, stringify(data)]}))
        : early.push([what, data]);

    document.addEventListener('DOMContentLoaded', () => tell('ready'));
    window.addEventListener('error', ({message, filename, lineno, colno}) => {
        tell('exception', [message, filename, lineno, colno]);
        // The page can be closed before it has been read.
        if (!isOpen)
            askForDoor();
    });

    // Messages and queries can overtake each other, so both contain the document's ID.
    const documentId = Math.random();

    // The queries of one turn are sent together, and so are their answers.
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
            queueMicrotask(sendQuestions);
        return id;
    };
    window.cefQueryCancel = id => {
        const isSent = questions.every(([number]) => number !== id);
        questions = questions.filter(([number]) => number !== id);
        if (waiting.delete(id) && isSent)
            call('cancel', id);
    };
    const takeAnswers = (page, answers) => {
        if (page !== documentId)
            return;
        for (const [id, code, text] of answers) {
            const query = waiting.get(id);
            if (!query)
                continue;
            if (!query.persistent || code !== 0)
                waiting.delete(id);
            // An exception in one callback mustn't keep the others from being called.
            try {
                if (code === 0 && query.onSuccess)
                    query.onSuccess(text);
                else if (code !== 0 && query.onFailure)
                    query.onFailure(code, text);
            } catch (error) {
                setTimeout(() => { throw error });
            }
        }
    };
    Object.defineProperty(window, '$ANSWERS$', {value: takeAnswers});

    if (!$HAS_OBJECTS$) {
        whenOpen(() => {
            tell('begin', documentId);
            for (const [what, data] of early)
                tell(what, data);
            sendQuestions();
        });
        return;
    }

    // The functions that were passed to native objects, keyed by number, with how often each was sent.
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
    // Most calls have no functions or objects.
    const replacerFor = values =>
        values.some(value => typeof value === 'function' || typeof value === 'object') ? numberFunctions : undefined;
    // Calls a function if news is a string with the arguments. If news is a number, native code has released
    // the function and received it that many times.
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

    // Native objects have a number while the page uses them.
    const classes = new Map();
    const gone = [];
    const registry = new FinalizationRegistry(number => {
        if (gone.push(number) === 1)
            setTimeout(() => call('release', gone.splice(0)));
    });
    const numbers = new WeakMap();

    const revive = (key, value) => value && value.$native ? wrap(value.$native) : value;
    // Returns the value in an answer. Its first character is the kind: a plain value, a value with objects,
    // or an error.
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
            // A namespace always has the same objects. Other objects can return a new one each time.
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
