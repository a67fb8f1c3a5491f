/*
 * Shows up to seven party members as buttons and hands the tapped name to a callback. Open stores
 * the callback and the level lookup, copies the names, opens the window through the base class and
 * then fits its height to the number of names. Build makes all the row buttons once; Redraw only
 * fills, shows or hides them. Choose closes the window before it calls back.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Brenx.Reverse;

/// <summary>Lists the members of the party to whom a scroll can lead.</summary>
public sealed class ReversePartyWindow(WindowContext context) : GameWindow(context)
{
    public const int Width = 300, RowsTop = 70, MaxRows = 7;
    public const string FrameDdj = @"interface\frame\mframe_wnd_";

    const int RowStep = SavedPlaceBox.RowStep, RoomAround = 90;

    readonly Button[] rows = new Button[MaxRows];
    readonly List<string> names = new(MaxRows);
    UiRect tile = null!;
    PcText line = null!;
    Action<string>? pick;
    Func<string, int> level = static _ => 0;

    /// <param name="pick">Gets the chosen name, once the window is closed.</param>
    public void Open(IReadOnlyList<string> members, Action<string> pick, Func<string, int> level)
    {
        (this.pick, this.level) = (pick, level);
        names.Clear();
        // A copy, so later changes to the caller's list don't reach the rows. Names past MaxRows
        // are dropped, as there is no button for them.
        names.AddRange(members.Take(MaxRows));
        var wasOpen = IsOpen;
        Open();
        if (Window is not { Root: var root })
            return;
        // An empty list still gets the height of one row. With three names the window is 3 *
        // RowStep + 90 high before scaling.
        var shown = RowStep * Math.Max(1, names.Count);
        root.SizeDelta = PcLayoutBuilder.Snap(new System.Numerics.Vector2(Width, shown + RoomAround) * Context.Scale);
        PcLayoutBuilder.Move(tile, 12, 42, 276, shown + 36, Context.Scale);
        // A window that was already open is resized but not centred again.
        if (!wasOpen)
            BrenxUi.Centre(root);
    }

    protected override PcWindow Build()
    {
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "CIFReverseExtraWnd", FrameDdj, Width, RoomAround + RowStep * MaxRows,
            Context.Say("BRENX_UI_REVERSE_PARTY_MEMBERS_CAPTION_TEXT", "Movement of Party Members"), Context.Scale);
        var content = PcLayoutBuilder.Place(frame.Root, "Content", 0, 0, Width, RoomAround, Context.Scale);
        tile = PcLayoutBuilder.Place(content, "Tile", 12, 42, 276, RoomAround, Context.Scale);
        PcLayoutBuilder.Tile(tile, PcLayoutBuilder.GroundTile, Context.Scale);
        line = PcLayoutBuilder.AddText(content, "", 20, 46, 260, 18, Alignment.UpperCenter, System.Numerics.Vector4.One, Context.Scale);
        for (var i = 0; i < MaxRows; i++)
        {
            // The handler captures this copy. All handlers would share i itself, which is 7 once
            // the loop ends, and so point past the names.
            var row = i;
            rows[i] = PcLayoutBuilder.PictureButton(content, $"Row {i}", ReverseReturnBox.ButtonDdj, 24, RowsTop + RowStep * i, 252, 24, Context.Scale);
            PcLayoutBuilder.AddText((UiRect)rows[i].Transform, "", 0, 0, 252, 24, Alignment.MiddleCenter, BoxFrame.Pale, Context.Scale);
            rows[i].Clicked += () => Choose(row);
        }
        PcLayoutBuilder.OverFrame(frame, content);
        return frame;
    }

    protected override void Redraw(PcWindow window)
    {
        for (var i = 0; i < MaxRows; i++)
        {
            rows[i].Owner.ActiveSelf = i < names.Count;
            if (i < names.Count)
                BrenxUi.Set(rows[i].Owner.GetBelow<PcText>(inactiveToo: true), $"{names[i]} (Lv. {level(names[i])})");
        }
        line.Text = names.Count == 0
            ? Context.Say("BRENX_UI_REVERSE_PARTY_MEMBERS_NONE_TEXT", "You have no party member to move to.")
            : Context.Say("BRENX_UI_REVERSE_PARTY_MEMBERS_DESC_TEXT", "Choose the party member to move to.");
    }

    /// <summary>
    /// Drops the callback and whatever it captured, so that it lives no longer than the window is
    /// open.
    /// </summary>
    protected override void Closed() => pick = null;

    void Choose(int row)
    {
        if (row >= names.Count)
            return;
        // Both are read before Close, because Closed sets pick to null, and because the callback
        // may open the window again with other names.
        var (chosen, name) = (pick, names[row]);
        Close();
        chosen?.Invoke(name);
    }
}
