namespace ZyrMobile.Engine.Interface;

/// <summary>A text being edited, with its caret and selection: what each key does to it.</summary>
public sealed class TextEdit
{
    string text = "";

    public string Text
    {
        get => text;
        set
        {
            text = value;
            (Caret, Anchor) = (Clamp(Caret), Clamp(Anchor));
        }
    }

    /// <summary>The place that typing goes to, between characters.</summary>
    public int Caret { get; private set; }

    /// <summary>Where the selection began; at the caret when nothing is selected.</summary>
    public int Anchor { get; private set; }

    public int Start => Math.Min(Caret, Anchor);
    public int End => Math.Max(Caret, Anchor);
    public string Selected => text[Start..End];

    /// <summary>Most UTF-16 units; 0 for no limit.</summary>
    public int Limit { get; set; }

    public bool IsMultiLine { get; set; }

    /// <summary>Gives the character to take for a typed one, from the text and the place it would go to; 0 refuses it.</summary>
    public Func<string, int, char, char>? Check { get; set; }

    public void MoveTo(int place, bool select = false)
    {
        Caret = Clamp(place);
        if (!select)
            Anchor = Caret;
    }

    public void SelectAll() => (Anchor, Caret) = (0, text.Length);

    public void SelectWord(int at)
    {
        at = Clamp(at);
        int start = at, end = at;
        while (start > 0 && IsWord(text[start - 1]))
            start--;
        while (end < text.Length && IsWord(text[end]))
            end++;
        (Anchor, Caret) = (start, end);
    }

    /// <summary>One step sideways; without selecting, a selection first collapses to its side.</summary>
    public void Step(bool forward, bool byWord, bool select)
    {
        if (!select && Caret != Anchor && !byWord)
            MoveTo(forward ? End : Start);
        else
            MoveTo(Next(Caret, forward, byWord), select);
    }

    /// <summary>Replaces the selection; true when something changed. What is refused leaves the selection alone.</summary>
    public bool Type(string typed)
    {
        var (whole, start, end) = (text, Start, End);
        // A full text can be overtyped, so the selection goes before the characters are judged.
        text = whole.Remove(start, end - start);
        var at = start;
        for (var i = 0; i < typed.Length; i++)
        {
            var isPair = i + 1 < typed.Length && char.IsSurrogatePair(typed[i], typed[i + 1]);
            var length = isPair ? 2 : 1;
            if (Limit > 0 && text.Length + length > Limit)
                break;
            if (isPair)
            {
                if (Accepted(typed[i], at) == typed[i] && Accepted(typed[i + 1], at) == typed[i + 1])
                {
                    text = text.Insert(at, typed.Substring(i, 2));
                    at += 2;
                }
                i++;
                continue;
            }
            var taken = typed[i] == '\r' ? '\n' : typed[i];
            if (typed[i] == '\n' && i > 0 && typed[i - 1] == '\r' || char.IsControl(taken) && !(taken == '\n' && IsMultiLine))
                continue;
            taken = Accepted(taken, at);
            if (taken != 0)
                text = text.Insert(at++, taken.ToString());
        }
        if (at == start && typed.Length > 0)
        {
            text = whole;
            return false;
        }
        Caret = Anchor = at;
        return text != whole;
    }

    /// <summary>Removes the selection or what lies beside the caret; true when something changed.</summary>
    public bool Erase(bool forward, bool byWord)
    {
        if (Caret == Anchor)
            Anchor = Next(Caret, forward, byWord);
        return Caret != Anchor && Type("");
    }

    /// <summary>The next place a caret may stand: never inside a pair or between a letter and its marks.</summary>
    int Next(int from, bool forward, bool byWord)
    {
        var at = Single(from, forward);
        if (!byWord)
            return at;
        if (forward)
        {
            while (at < text.Length && IsWord(text[at - 1]) && IsWord(text[at]))
                at++;
            while (at < text.Length && char.IsWhiteSpace(text[at]))
                at++;
            return at;
        }
        while (at > 0 && char.IsWhiteSpace(text[at]))
            at--;
        while (at > 0 && IsWord(text[at]) && IsWord(text[at - 1]))
            at--;
        return at;
    }

    int Single(int from, bool forward)
    {
        var step = forward ? 1 : -1;
        var at = Clamp(from + step);
        while (at > 0 && at < text.Length && IsInside(at))
            at += step;
        return at;
    }

    bool IsInside(int at) => char.IsSurrogatePair(text[at - 1], text[at]) ||
        char.GetUnicodeCategory(text[at]) is System.Globalization.UnicodeCategory.NonSpacingMark;

    char Accepted(char typed, int at) => Check?.Invoke(text, at, typed) ?? typed;

    int Clamp(int place) => Math.Clamp(place, 0, text.Length);

    static bool IsWord(char c) => char.IsLetterOrDigit(c) || c == '_' || char.IsSurrogate(c);
}
