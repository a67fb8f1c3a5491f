namespace ZyrMobile.Stage.Game;

// Texts, lines, banners and questions for the player. Empty texts show nothing.
public sealed partial class WorldServices
{
    public required Action<string>? ShowNotice { get; set; }
    public required Action<NotifyKind, string>? NotifySource { get; set; }
    public required Action<string>? TakeBackWarningSink { get; set; }
    public required Action<string, byte>? SystemLineSource { get; set; }
    public required Action<string, uint>? SystemLineArgbSource { get; set; }
    public required Action<byte, string, uint, int>? ChatLineSource { get; set; }
    public required Action<string>? AddChatLine { get; set; }
    public required Action? ClearChatLines { get; set; }
    public required Action<string>? WhisperSource { get; set; }
    public required Action<string, Action<bool>?>? AskQuestion { get; set; }
    public required Action<string, Action<bool>?>? AskNumberedQuestion { get; set; }
    public required Action<int, string, Action<bool>?>? AskNumberedBoxQuestion { get; set; }
    public required Action<string?, IEnumerable<(string? Text, uint Argb)>?, Action<bool>?>? AskSimpleSink { get; set; }
    public required Func<Action<bool>?, bool>? CloseSimpleSink { get; set; }
    public required Action<string, string?, int, bool, Action<string?>?>? AskForText { get; set; }
    public required Action<string>? NoteBoxSink { get; set; }
    public required Func<string?, string, Action?, bool>? TitledNoteBoxSink { get; set; }

    /// <summary>Knows whose lines the player hides; null while that feature isn't there, as with the next two.</summary>
    public ZyrCommunityFeature? Community { get; set; }

    /// <summary>Colours lines and links things in them.</summary>
    public ZyrChatAdvancedFeature? ChatStyles { get; set; }

    public ZyrGmConsoleFeature? GmConsole { get; set; }

    /// <summary>A game text, else a quest text, else the fallback, else the key.</summary>
    public string? Text(string? key, string? fallback = null)
    {
        if (key == null)
            return fallback;
        var text = Data?.Names?.Get(key);
        if (string.IsNullOrEmpty(text))
            text = QuestText(key);
        return !string.IsNullOrEmpty(text) ? text : fallback ?? key;
    }

    /// <summary>A line in the system messages.</summary>
    public void Notice(string? text)
    {
        if (!string.IsNullOrEmpty(text))
            ShowNotice?.Invoke(text);
    }

    /// <summary>A banner in the middle of the screen.</summary>
    public void Notify(NotifyKind kind, string? text)
    {
        if (!string.IsNullOrEmpty(text))
            NotifySource?.Invoke(kind, text);
    }

    public void Warn(string? text) => Notify(NotifyKind.Warning, text);

    /// <summary>A warning isn't true any more: its banner goes, unless another one has taken its place.</summary>
    public void TakeBackWarning(string? text)
    {
        if (!string.IsNullOrEmpty(text))
            TakeBackWarningSink?.Invoke(text);
    }

    /// <summary>A system message that the player's filter for its type may hide.</summary>
    public void SystemLine(string? text, byte type)
    {
        if (!string.IsNullOrEmpty(text))
            SystemLineSource?.Invoke(text, type);
    }

    /// <param name="argb">0xAARRGGBB</param>
    public void SystemLine(string? text, uint argb)
    {
        if (!string.IsNullOrEmpty(text))
            SystemLineArgbSource?.Invoke(text, argb);
    }

    /// <summary>Tells the player a result code of the server.</summary>
    public void ServerMessage(int type, ushort code)
    {
        var state = MessageStateSource?.Invoke() ?? MessageState.None;
        if (Me != null && Data?.GetObject(Me.RefObjId)?.Country == 1)
            state |= MessageState.European;
        var text = ServerMessages.Message(type, code, Data?.Names is { } names ? names.Get : null, state);
        if (string.IsNullOrEmpty(text))
            return;
        var display = ServerMessages.Display(type, code, state);
        if (display.HasFlag(MessageDisplay.Warning))
            Warn(text);
        if (display.HasFlag(MessageDisplay.SystemLine))
            SystemLine(text, ServerMessages.LineType(type));
    }

    /// <param name="link">Of the item that a tap on the line explains; 0 for none.</param>
    public void ChatLine(byte type, string? text, uint argb, int link = 0)
    {
        if (!string.IsNullOrEmpty(text))
            ChatLineSource?.Invoke(type, text, argb, link);
    }

    /// <param name="richText">With colour tags.</param>
    public void Chat(string? richText)
    {
        if (!string.IsNullOrEmpty(richText))
            AddChatLine?.Invoke(richText);
    }

    public void ClearChat() => ClearChatLines?.Invoke();

    /// <summary>Opens the chat input for a whisper.</summary>
    public void WhisperTo(string? name)
    {
        if (!string.IsNullOrEmpty(name))
            WhisperSource?.Invoke(name);
    }

    /// <summary>Asks yes or no.</summary>
    public void Ask(string text, Action<bool>? answer) => AskQuestion?.Invoke(text, answer);
    public void AskNumbered(string text, Action<bool>? answer) => AskNumberedQuestion?.Invoke(text, answer);

    /// <param name="box">One question for each number: while it is open, another is dropped.</param>
    public void AskNumbered(int box, string text, Action<bool>? answer)
    {
        if (AskNumberedBoxQuestion != null)
            AskNumberedBoxQuestion(box, text, answer);
        else
            AskNumbered(text, answer);
    }

    /// <summary>The same for what another player asks: the server waits for the answer to the latest question only, so that takes the place of the old one.</summary>
    public void AskLatest(int box, string text, Action<bool>? answer)
    {
        if (MessageBox?.AskAgain(box, text, answer) == true)
            return;
        MessageBox?.CloseNumbered(box);
        AskNumbered(box, text, answer);
    }

    /// <summary>Asks yes or no below coloured lines.</summary>
    public void AskSimple(string? title, IEnumerable<(string? Text, uint Argb)>? lines, Action<bool>? answer)
    {
        if (AskSimpleSink != null)
            AskSimpleSink(title, lines, answer);
        else
            Ask(string.Join('\n', (lines ?? []).Select(line => line.Text)), answer);
    }

    /// <summary>Takes such a question away without an answer.</summary>
    /// <param name="answer">The one that it was asked with.</param>
    public void CloseSimple(Action<bool>? answer) => CloseSimpleSink?.Invoke(answer);

    /// <param name="done">Gets null when the player cancels.</param>
    public void AskText(string prompt, string? initial, int limit, bool numeric, Action<string?>? done) =>
        AskForText?.Invoke(prompt, initial, limit, numeric, done);

    /// <summary>A note with one button.</summary>
    public void NoteBox(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return;
        if (NoteBoxSink != null)
            NoteBoxSink(text);
        else
            Notice(text);
    }

    /// <returns>True when it shows.</returns>
    public bool NoteBox(string? title, string? text, Action? closed) =>
        !string.IsNullOrEmpty(text) && TitledNoteBoxSink?.Invoke(title, text, closed) == true;

    string? QuestText(string key)
    {
        try
        {
            return QuestTextSource?.Invoke(key);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] looking for a quest text", failure);
            return null;
        }
    }
}
