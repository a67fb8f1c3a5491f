namespace ZyrMobile.Stage.UI;

/// <summary>
/// The arrow keys up and down choose one of some buttons, which then has a bright frame, and Enter presses it. Meanwhile they
/// do nothing else. Frame and pointer go together, so that whatever moves one of them next goes on from the same place.
/// </summary>
public sealed class ButtonKeys : Component
{
    /// <summary>Units.</summary>
    const float FrameWidth = 3;

    static readonly Vector4 frameColor = ZyrUi.Argb(0xFFFFD860);
    static int open;

    Button? chosen;

    /// <summary>What Enter would press.</summary>
    public Button? Chosen => chosen;

    UiRect? frame;

    /// <summary>Chosen row by row, as they stand on the screen; those that can't be used now are passed over.</summary>
    public List<Button> Buttons { get; set; } = [];

    /// <summary>What the frame stands around where a button is only a part of it.</summary>
    public Func<Button, UiRect?>? WholeOf { get; set; }

    /// <summary>Arrow keys belong to buttons now, and nobody walks by them.</summary>
    public static bool HoldArrows => open > 0;

    /// <summary>Presses the chosen button; false when there is none.</summary>
    public bool Press()
    {
        if (chosen is not { IsUsable: true } button)
            return false;
        button.Click();
        return true;
    }

    /// <summary>The player turns to something else, and Enter means that.</summary>
    public void Leave() => Choose(null);

    /// <summary>Chooses the next one that can be used.</summary>
    /// <param name="from">Where the player comes from, if none is chosen; without it, the first or the last one is next.</param>
    public void Step(int by, Component? from = null)
    {
        Buttons.Sort(static (a, b) => Place(a).CompareTo(Place(b)));
        var before = from == null ? by > 0 ? 0 : Buttons.Count : Buttons.Count(button => Place(button).CompareTo(Place(from)) < 0);
        var at = chosen != null ? Buttons.IndexOf(chosen) : by > 0 ? before - 1 : before;
        for (var i = 0; i < Buttons.Count; i++)
        {
            at = (at + by + Buttons.Count) % Buttons.Count;
            if (!Buttons[at].IsUsable)
                continue;
            Choose(Buttons[at]);
            if (ZyrPlatform.IsDesktop)
                UiInput.PointAt(((UiRect)Buttons[at].Transform).ScreenArea.Center);
            return;
        }
    }

    protected override void Enabled() => open++;

    protected override void Disabled()
    {
        open--;
        Choose(null);
    }

    protected override void Update()
    {
        if (chosen is { IsUsable: false })
            Choose(null);
        if (!ZyrPlatform.IsDesktop || SoftKeyboardLift.AnyBoxTyping)
            return;
        foreach (ref readonly var done in Input.Events)
            if (done is { Kind: InputKind.Key, IsUsed: false, Key.Key: Key.Down or Key.Up })
                Step(done.Key.Key == Key.Down ? 1 : -1);
            else if (done is { Kind: InputKind.PointerMove, Pointer: Input.MousePointer })
                Follow(done.Point, done.ByKey);
    }

    /// <summary>Keys that point choose, too. A mouse only takes along a frame that shows: otherwise Enter would press whatever it rests on.</summary>
    void Follow(Vector2 point, bool byKey)
    {
        if (!byKey && chosen == null)
            return;
        var under = UiInput.TopAt(point)?.Object;
        var next = Buttons.Find(button => button.IsUsable && under?.IsBelow(button.Owner) == true);
        if (next != chosen && (byKey || next != null))
            Choose(next);
    }

    void Choose(Button? next)
    {
        if (frame?.Owner is { Gone: false } last)
            last.Destroy();
        (chosen, frame) = (next, next == null ? null : Frame(WholeOf?.Invoke(next) ?? (UiRect)next.Transform));
    }

    static (float Row, float X) Place(Component button)
    {
        var at = ((UiRect)button.Transform).ScreenArea.Center;
        return (-MathF.Round(at.Y), at.X);
    }

    static UiRect Frame(UiRect chosen)
    {
        const float w = FrameWidth;
        var frame = ZyrUi.Fill(ZyrUi.Ignore(ZyrUi.Rect(chosen, "Chosen by key")));
        Side(new(0, 1), new(1, 1), new(-w, 0), new(w, w));
        Side(new(0, 0), new(1, 0), new(-w, -w), new(w, 0));
        Side(new(0, 0), new(0, 1), new(-w, 0), new(0, 0));
        Side(new(1, 0), new(1, 1), new(0, 0), new(w, 0));
        return frame;

        void Side(Vector2 anchorMin, Vector2 anchorMax, Vector2 offsetMin, Vector2 offsetMax) =>
            ZyrUi.Anchor(ZyrUi.Rect(frame, "Side"), anchorMin, anchorMax, offsetMin, offsetMax).Owner
                .Add<Picture>(static side => (side.Color, side.TakesTouches) = (frameColor, false));
    }
}
