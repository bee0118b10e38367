#pragma once

// The web page in which users chat with the assistant about the text next to it. Its title changes when it
// has been drawn.
constexpr char AssistantChat[] = R"html(<!doctype html>
<html lang="en">
<meta charset="utf-8">
<style>
    * { box-sizing: border-box }
    [hidden] { display: none !important }
    body { margin: 0; height: 100vh; display: flex; flex-direction: column; font: 14px/20px sans-serif;
           background: var(--surface); color: var(--text) }
    header { display: flex; align-items: center; gap: 6px; min-height: 40px; padding: 4px 12px;
             border-bottom: 1px solid var(--line) }
    header b { flex: 1 }
    button { font: inherit; color: var(--text); background: var(--fill); border: 1px solid var(--border);
             border-radius: 4px; min-height: 24px; padding: 0 8px; font-size: 12px }
    button:hover { background: var(--fill-hover) }
    :focus { outline: none }
    button:focus-visible { box-shadow: 0 0 0 2px var(--zq-color-public-hover) }
    button:disabled, input:disabled { color: var(--text-disable) }
    #points { font-size: 12px; color: var(--text-soft) }
    #points[data-status="1"], #points[data-status="2"] { color: var(--text); font-weight: 600 }
    #notice { display: flex; align-items: center; gap: 6px; margin: 0; padding: 8px 12px;
              background: var(--accent-soft) }
    #notice span { flex: 1 }
    #log { flex: 1; overflow-y: auto; padding: 12px }
    #log p { margin: 0 0 12px; max-width: 90%; width: fit-content; overflow-wrap: anywhere }
    #log p.mine { margin-left: auto; padding: 6px 12px; background: var(--accent-soft); border-radius: 8px }
    #log p.problem { color: var(--danger) }
    #ideas { display: flex; flex-wrap: wrap; gap: 6px; padding: 0 12px 8px }
    form { display: flex; gap: 6px; padding: 0 12px 12px }
    input { flex: 1; min-width: 0; height: 32px; padding: 0 8px; font: inherit; color: var(--text);
            background: var(--surface); border: 1px solid var(--border-strong); border-radius: 6px }
    input:focus { border-color: var(--zq-color-public-hover) }
    ::placeholder { color: var(--text-soft) }
    ::-webkit-scrollbar { width: 8px }
    ::-webkit-scrollbar-thumb { background: var(--border-strong); border-radius: 4px }
    form button { height: 32px; padding: 0 16px; font-size: 14px; border-radius: 6px }
</style>
<header><b id="brand">AI assistant</b><span id="points" hidden></span>
<button id="more" hidden onclick="pay()"></button></header>
<p id="notice" role="alert" hidden><span></span><button onclick="notice.hidden = true">Close</button></p>
<div id="log" role="log" tabindex="0" aria-label="Chat"></div>
<div id="ideas"></div>
<form><input id="question" aria-label="Your question" placeholder="Ask about the text"><button>Ask</button></form>
<script>
    for (const [name, value] of new URLSearchParams(location.search))
        document.documentElement.style.setProperty('--' + name, value)

    // The program calls the function that a request names: immediately with plain text, or later with base64.
    window.answers = {}
    let count = 0
    const parsed = text => JSON.parse(text[0] === '{' ? text : decodeURIComponent(escape(atob(text))))
    const send = (method, params, hear) => {
        const name = `f${++count}`
        answers[name] = text => hear(parsed(text))
        const request = JSON.stringify({method, params, callback: `answers.${name}`})
        cefQuery({request: `jsAsynCall("${request}")`})
    }
    // The program keeps a listener when the page is loaded again.
    const listen = (event, hear, namespace = 'common.event') => {
        const name = `f${++count}`
        answers[name] = text => hear(parsed(text))
        send(`${namespace}.removeEventListener`, {eventName: event}, () => {})
        send(`${namespace}.addEventListener`, {eventName: event, callbackName: `answers.${name}`}, () => {})
    }
    const ask = (method, data, hear) =>
        send(`common.copilotIpcClient.${method}`, {data: JSON.stringify(data), source: 'gallery'}, answer => {
            if (answer.errormsg)
                hear({error_code: 'refused', error_message: `The program says: ${answer.errormsg}`})
            else if (typeof answer.result === 'object')
                hear(answer.result)
        })

    let chat = ''
    const say = (text, kind) => {
        const line = Object.assign(document.createElement('p'), {textContent: text, className: kind || ''})
        log.append(line)
        log.scrollTop = log.scrollHeight
        return line
    }
    const suggest = list => ideas.replaceChildren(...list.map(text => {
        const idea = Object.assign(document.createElement('button'), {textContent: text})
        idea.onclick = () => askAssistant(text)
        return idea
    }))

    // The program shares the text until the response is complete.
    const waiting = {}
    let latest = ''
    const askAssistant = text => {
        say(text, 'mine')
        suggest([])
        const task = latest = `${Date.now()}.${++count}`
        const place = where => {
            const line = say('…')
            let answer = ''
            ask('sendCompletionMsg', {chat_id: chat, question: text, document: where}, part => {
                answer += part.data && part.data.text || ''
                line.textContent = answer || '…'
                if (part.error_code) {
                    if (!answer)
                        line.remove()
                    say(part.error_message || part.error_code, 'problem')
                }
                log.scrollTop = log.scrollHeight
                if (!part.error_code && !part.msg_finished)
                    return
                send('gallery.assistant.releaseDocument', {task}, () => {})
                if (!part.error_code)
                    ask('getGuessTplList', {question: text}, next =>
                        task === latest && suggest(next.data && next.data.list || []))
            })
        }
        waiting[task] = place
        send('gallery.assistant.getDocument', {task}, answer => answer.errormsg && place({}))
    }
    document.forms[0].onsubmit = event => {
        event.preventDefault()
        if (question.value.trim())
            askAssistant(question.value.trim())
        question.value = ''
    }

    const pay = () => send('common.aienergy.openCustomConfigDialog', {DlgType: 'payDlg'}, () => {})
    const showPoints = ({result}) => {
        points.hidden = !result || !result.showWidget
        more.hidden = points.hidden || !result.showBtn
        if (points.hidden)
            return
        points.textContent = `${result.energyRatio} of your points`
        points.title = result.show_tip && result.tips_text || ''
        points.dataset.status = result.energyStatus
        more.textContent = result.btnText
    }
    const hearOfPoints = answer => {
        showPoints(answer)
        if (answer.result.show_tip) {
            notice.firstChild.textContent = answer.result.tips_text
            notice.hidden = false
        }
    }
    const showEntry = isVisible => {
        for (const part of document.querySelectorAll('form *, #ideas button'))
            part.disabled = !isVisible
        question.placeholder = isVisible ? 'Ask about the text' : 'The assistant is switched off'
    }
    // The function that knows this may not be registered yet.
    const askEntry = () => send('common.copilotentry.getEntryVisible', {entryId: 'gallery'}, answer => {
        const {param} = JSON.parse(answer.result)
        param ? showEntry(param.visible) : setTimeout(askEntry, 1000)
    })
    const drawn = () => requestAnimationFrame(() => requestAnimationFrame(() => document.title = 'Drawn'))

    // Called by the program when the page can call it.
    const begin = () => {
        listen('gallery.document', ({task_id, data}) => {
            const document = data.business_info.biz_data
            if (document && waiting[task_id])
                waiting[task_id](document)
            if (document)
                delete waiting[task_id]
        })
        listen('gallery.history', ({data, error_code}) => {
            for (const message of data.msg_list || []) {
                const {reply_input, reply_bubble} = message.ext_bubble_info.reply_data
                say(reply_input.text, 'mine')
                say(reply_bubble.text)
            }
            if (error_code)
                say('What was said before can’t be shown now.', 'problem')
            drawn()
        })
        listen('event.copilotentry.change', ({bVisible}) => showEntry(bVisible))
        askEntry()
        listen('notityShowConsumeTip', hearOfPoints, 'common.aienergy')
        send('common.aienergy.getOrRinConfig', {show_position: 'ai_task_pane'}, answer =>
            answer.errormsg || send('common.aienergy.updatePrivilegeInfo', {requestType: 'query'}, showPoints))
        ask('getChatSession', {}, answer => {
            if (answer.error_code) {
                say(answer.error_message, 'problem')
                return drawn()
            }
            chat = answer.data.chat_id
            ask('getGuideContent', {}, guide => {
                say(guide.data.text)
                send('gallery.assistant.getHistory', {chat}, () => {})
            })
            ask('getPromptTplList', {}, prompts => suggest(prompts.data.list || []))
        })
    }
</script>
)html";
