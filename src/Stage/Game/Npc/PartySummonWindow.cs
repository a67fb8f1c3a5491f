/*
 * Lists party members in fixed rows, lets the player pick one and sends the request to summon that
 * one. SummonWindowState holds the rows, the pick and all timing; this class feeds it taps and the
 * clock, and redraws when it reports a change. Show hands over the rows before opening, Built
 * binds the controls, and Redraw copies the state into them. Tick has to be called regularly, as
 * it advances the state and keeps the tooltip beside the window.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The party members whom the player can call to himself, one at a time.</summary>
/// <param name="nameOf">A member's name by his id.</param>
public sealed class PartySummonWindow(WindowContext context, Func<uint, string> nameOf) : GameWindow(context)
{
    public const string File = "nifsummonpartyuserwnd.2dt";

    // Numbers of the control file's controls; the cells come again in each row.
    const int SummonButtonId = 7, SummonNameId = 14, SummonStateId = 15, SummonLevelId = 16, SummonTimeId = 17;

    /// <summary>
    /// One control per row, five numbers apart: row 0 is 13, row 2 is 13 + 2 * 5 = 23. Built
    /// indexes this by row, so it needs at least SummonSlots entries.
    /// </summary>
    static readonly int[] summonSlotIds = [13, 18, 23, 28, 33, 38, 43, 48];

    readonly SummonWindowState state = new();
    /// <summary>
    /// An entry stays null where the layout lacks that row's control; Redraw and PlaceTip skip it.
    /// </summary>
    readonly UiRect?[] bars = new UiRect?[SummonWindowState.SummonSlots];
    Button? button;
    HelpBubble? tip;

    protected override bool Asks => true;

    protected override WindowFit? Centred => null;

    public void Show(IReadOnlyList<SummonRow> rows)
    {
        state.SetRows(rows);
        Open();
        Changed();
    }

    public void Tick()
    {
        if (state.Tick(Clock.Real))
            Changed();
        // It goes with the window.
        PlaceTip();
    }

    public override void Dispose()
    {
        base.Dispose();
        // The tooltip hangs on Context.Root and not on the window, so it has to be destroyed
        // separately.
        tip?.Root.Owner.Destroy();
    }

    protected override PcWindow Build()
    {
        var records = CommunityUi.LoadNif(File) ?? throw new FileNotFoundException(File);
        // The first record's key serves as the title. It is blanked in the layout below, or the
        // title would appear twice.
        var title = records[0].TextKey;
        // The frame shows the title.
        var window = PcLayoutBuilder.BuildNif(Context.Root, records, key => key == title ? "" : Context.Text(key), Context.Scale);
        window.Name = window.Root.Owner.Name = "Summon Party member";
        CommunityUi.DecorateFrame(window, Context.Say(title, "Summon Party member"), Context.Scale);
        return window;
    }

    protected override void Built(PcWindow window)
    {
        tip = new(Context.Root, "Summon Impossible tooltip", Context.Scale);
        button = window.ButtonById(SummonButtonId);
        button?.Clicked += Summon;
        for (var i = 0; i < bars.Length; i++)
        {
            if (CommunityUi.Control(window.Root, summonSlotIds[i]) is not { } bar)
                continue;
            // The handler needs its own copy: i is shared by all the handlers and equals
            // bars.Length after the loop.
            var at = i;
            bars[i] = bar;
            PageKit.Tap(bar, () =>
            {
                if (state.Pick(at, Clock.Real))
                    Changed();
            });
        }
    }

    protected override void Redraw(PcWindow window)
    {
        for (var i = 0; i < bars.Length; i++)
        {
            if (bars[i] is not { } bar)
                continue;
            CommunityUi.Bar(bar, state.PickShown && state.Picked == i ? CommunityUi.BarSelected : CommunityUi.BarNormal, Context.Scale);
            SummonRow? row = state.HasRow(i) ? state.Rows[i] : null;
            // A row without a state key still shows the member's name, but its state, level and
            // time stay empty.
            var known = row?.StateKey != null;
            Write(bar, SummonNameId, row is { } named ? nameOf(named.MemberId) : "", PartyUi.White);
            Write(bar, SummonStateId, known ? Context.Say(row!.Value.StateKey, "") : "", row?.StateColor ?? PartyUi.White);
            Write(bar, SummonLevelId, known ? row!.Value.Level.ToString() : "", PartyUi.White);
            Write(bar, SummonTimeId, known ? $"{row!.Value.Minutes} {Context.Say("UIIT_STT_MINUTE", "Minutes")}" : "", PartyUi.White);
        }
        CommunityUi.Enable(button, state.ButtonEnabled);
        // Without a text for the reason there is no tooltip, even if the state asks for one.
        if (state.ImpossibleTipShown && Context.Say("UIIT_STT_PARTY_SUMMON_IMPOSSILBE", "") is { Length: > 0 } why)
            tip!.Show([new(why, PartyUi.White)]);
        else
            tip!.Hide();
        PlaceTip();
    }

    protected override void Closed() => tip?.Hide();

    void Summon()
    {
        // Null means that nobody can be summoned now, and nothing is sent. The redraw follows
        // either way, since the attempt may have changed the state.
        if (state.Summon(Clock.Real) is { } member)
            Context.Send(NpcTravelProtocol.Summon(member));
        Changed();
    }

    /// <summary>Beside the window, level with the row that is meant.</summary>
    void PlaceTip()
    {
        if (tip is not { IsOpen: true } || bars[state.Picked] is not { } bar)
            return;
        // Corners 0 and 2 keep the window's X but take the row's Y. If the row has them at 220 and
        // 240, the tooltip is placed beside the window at that height, not by the window's full
        // extent.
        Span<Vector2> corners = stackalloc Vector2[4], row = stackalloc Vector2[4];
        Window!.Root.Corners(corners);
        bar.Corners(row);
        (corners[0].Y, corners[2].Y) = (row[0].Y, row[2].Y);
        tip.PlaceBeside(corners, dropPx: 0);
    }

    static void Write(UiRect bar, int cell, string text, uint color) => PartyUi.Set(PartyUi.Label(CommunityUi.Child(bar, cell)), text, color);
}
