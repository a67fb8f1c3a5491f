/*
 * Runs the typing strip: Toggle flips IsOpen, and Update then slides the strip, grants a pending
 * wish for the keyboard and reads the special keys. A submitted line goes to the history and to
 * ZyrGmConsoleFeature, whose answers come back through Add. F1 to F4 open a ZyrGmConsolePopup,
 * which takes over until it closes and hands typing back. Sizes are desktop pixels, which the
 * layout calls multiply by scale.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The strip at the screen's upper edge in which a game master types. It slides in and out.</summary>
public sealed partial class ZyrGmConsoleHost : OpenWindow
{
    // Desktop pixels.
    const int Width = 600, Height = 112, Left = 5, ListY = 2, ListHeight = 94, RowHeight = 13, PromptHeight = 16, PromptGap = 2;

    /// <summary>Above all other windows.</summary>
    const int SortingOrder = 32050;

    const int MaxLines = 100, StartLines = 10, LineLimit = 512;
    const int CompletionKeys = 4;
    const string Prompt = "C:>";

    static readonly Vector4 promptColor = ZyrUi.Argb(0xFFFF80FF), dark = ZyrUi.Argb(0xC8000000), clear = default;

    /// <summary>
    /// This and the controls below are filled inside Build, so nothing may use a host that was
    /// added in another way.
    /// </summary>
    ZyrGmConsoleFeature feature = null!;
    InterfaceRegistry? layouts;
    PcTextList list = null!;
    PcEdit edit = null!;
    PcText ruler = null!;
    ZyrGmConsolePopup? popup;
    float scale, editX;
    bool wantsTyping;

    public bool IsOpen { get; private set; }

    protected internal override bool Asks => false;

    public static ZyrGmConsoleHost Build(UiRect hud, ZyrGmConsoleFeature feature, InterfaceRegistry? layouts, float scale)
    {
        // Starts exactly its own height above the edge, which matches shown being 0 in Slide.
        var root = PcLayoutBuilder.Place(hud, "CIFConsole", 0, -Height, Width, Height, scale);
        root.Owner.ActiveSelf = false;
        root.Owner.Add<Canvas>(static own => (own.OwnSorting, own.SortingOrder) = (true, SortingOrder));
        // Two layers, since one lets too much of a bright sky through.
        for (var i = 0; i < 2; i++)
            ZyrUi.Fill(ZyrUi.Rect(root, "Background")).Owner.Add<ZyrGradientQuad>(static quad => quad.TakesTouches = false).SetColors(dark, clear);
        return root.Owner.Add<ZyrGmConsoleHost>(host =>
        {
            (host.feature, host.layouts, host.scale) = (feature, layouts, scale);
            host.MakeList(root);
            host.MakeLine(root);
        });
    }

    /// <summary>
    /// When closing, the owner stays active because Slide still needs Update to move it; Slide
    /// switches it off once nothing shows.
    /// </summary>
    public void Toggle()
    {
        IsOpen = !IsOpen;
        if (!IsOpen)
        {
            // Closing the popup calls Focus through its callback. That wish does no harm, since
            // IsOpen is already false and Update drops it.
            popup?.Close();
            edit.Blur();
            return;
        }
        Owner.ActiveSelf = true;
        Focus();
    }

    /// <summary>
    /// Only notes the wish; the next Update fulfils it, after the strip has been activated.
    /// </summary>
    public void Focus() => wantsTyping = true;

    public void Add(string text, uint argb) => list.AddLine(text, ZyrUi.Argb(argb));

    protected internal override bool TakeEscape()
    {
        // Closes the strip only if this Escape also ended typing; otherwise the key is left to
        // others.
        if (!IsOpen || !OpenWindows.EscapeEndedTyping)
            return false;
        Toggle();
        return true;
    }

    protected override void Update()
    {
        Slide();
        if (wantsTyping && IsOpen)
            edit.FocusAtEnd();
        // Dropped even when the strip is closed, so an old wish can't seize the keyboard later.
        wantsTyping = false;
        if (edit.Field.IsTyping)
            TakeKeys();
    }

    void MakeList(UiRect root)
    {
        list = PcLayoutBuilder.AddTextList(root, "List", Left, ListY, Width, ListHeight, scale, Alignment.UpperLeft, RowHeight);
        (list.MaxLines, list.NoWrap, list.FollowBottom) = (MaxLines, true, true);
        // The world behind it can still be clicked.
        list.Owner.Get<Graphic>()!.TakesTouches = false;
        // Ten empty rows are more than the 94 pixels show at 13 each, so the first real line
        // appears at the bottom and pushes upwards.
        for (var i = 0; i < StartLines; i++)
            list.AddLine("");
    }

    void MakeLine(UiRect root)
    {
        const int y = Height - PromptHeight;
        var prompt = PcLayoutBuilder.AddText(root, Prompt, Left, y, Width, PromptHeight, Alignment.MiddleLeft, promptColor, scale, "Prompt");
        // Never seen: Complete puts text in it to learn how wide that text is drawn.
        ruler = PcLayoutBuilder.AddText(root, "", Left, y, Width, PromptHeight, Alignment.MiddleLeft, clear, scale, "Ruler");
        // The measured width is in screen pixels. A prompt 30 wide at scale 1.5 counts 20, so the
        // edit begins at 5 + 20 + 2 = 27.
        editX = Left + MathF.Round(prompt.PreferredWidth / scale) + PromptGap;
        edit = PcEdit.Create(PcLayoutBuilder.Place(root, "Edit", editX, y, Width, PromptHeight, scale), null, null, 0, Alignment.MiddleLeft, promptColor, scale)!;
        edit.Limit = LineLimit;
        edit.Submitted += Submit;
    }

    void Submit(string line)
    {
        // Stands before the check for an empty line, so that Enter on nothing keeps the player
        // typing too.
        Focus();
        if (line.Length == 0)
            return;
        edit.Text = "";
        feature.History.Add(line);
        feature.Enter(line);
    }

    void TakeKeys()
    {
        if (Input.Released(Key.Up))
            Recall(feature.History.Up());
        if (Input.Released(Key.Down))
            Recall(feature.History.Down());
        // Covers the completion keys and the macro keys in one run; the key's number is 1 for F1.
        for (var number = 1; number < GmConsoleMacros.FirstKey + GmConsoleMacros.Count; number++)
            if (Input.Released(Key.F1 + number - 1))
            {
                if (number <= CompletionKeys)
                {
                    Complete(number);
                    return; // the list has the keys now
                }
                // With Control the typed line is kept on the key, without it the kept line
                // replaces what is typed.
                if (Input.Held(Key.Control))
                    feature.KeepMacro(number, edit.Text);
                else
                    Recall(feature.Macros.Get(number));
            }
    }

    /// <summary>
    /// Null means there is nothing to recall, and the typed text stays.
    /// </summary>
    void Recall(string? line)
    {
        if (line == null)
            return;
        edit.Text = line;
        edit.FocusAtEnd();
    }

    /// <summary>Offers what the word before the caret could become.</summary>
    void Complete(int key)
    {
        // Both are kept for the callback below, which replaces the word as it stood when the popup
        // opened.
        var (text, caret) = (edit.Text, edit.Field.Caret);
        var start = GmConsolePopup.WordStart(text, caret, out var word);
        var rows = feature.PopupRows(key, Input.Held(Key.Control), word);
        ruler.Text = text[..start];
        // Puts the popup's text under the word. With editX 27 and 60 screen pixels before the word
        // at scale 1.5, x is 27 + 40 − 4 = 63, and the popup's own margin brings its text back to
        // 67.
        var x = editX + ruler.PreferredWidth / scale - ZyrGmConsolePopup.Margin;
        ruler.Text = "";
        // Ends typing, so TakeKeys stays quiet while the popup is open.
        edit.Blur();
        popup = ZyrGmConsolePopup.Open((UiRect)Transform, layouts, SortingOrder + 1, x, Height, rows, scale,
            row => edit.Text = GmConsolePopup.Picked(text, start, caret, row.Pick), () =>
            {
                popup = null;
                Focus();
            });
    }
}
