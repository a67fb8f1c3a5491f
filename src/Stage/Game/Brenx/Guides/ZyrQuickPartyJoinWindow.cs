using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Asks for the number of a party on the board.</summary>
/// <param name="join">Gets what was typed, and tells whether it was a number.</param>
public sealed class ZyrQuickPartyJoinWindow(WindowContext context, Func<string, bool> join) : GameWindow(context)
{
    public const int Width = 360, Height = 148;

    const string Common = @"interface\ifcommon\";

    PcEdit edit = null!;

    protected override WindowFit? Centred => WindowPlacement.BrenxFit;

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "Quick party join", @"interface\messagebox\msgbox2_window_", Width, Height,
            Context.Say("BRENX_UI_QUICK_PARTY_JOIN_TITLE", "Quick Party Join"), scale);
        var body = PcLayoutBuilder.Place(frame.Root, "Body", 0, 0, Width, Height, scale);
        BrenxTitleUi.Tile(body, "Tile", PcLayoutBuilder.GroundTile, 16, 40, 328, 92, scale);
        BrenxTitleUi.Text(body, Context.Say("BRENX_UI_QUICK_PARTY_JOIN_DESCRIPTION", "Enter the # of the party you wish to join."), Alignment.UpperCenter, 16, 46, 328, 16, Vector4.One, scale);
        BrenxTitleUi.Frame(body, "Square", Common + "com_blacksquare_", 48, 72, 264, 26, scale);
        BrenxTitleUi.Tile(body, "Square tile", Common + @"bg_tile\com_bg_tile_e.ddj", 52, 76, 256, 18, scale);
        edit = PcLayoutBuilder.AddEdit(body, "Edit", 52, 74, 256, 20, scale, QuickPartyJoin.MaxDigits, numeric: true);
        edit.Label.Alignment = Alignment.MiddleCenter;
        BrenxTitleUi.TextButton(body, "Join", @"interface\vuve\com_mid_button02.ddj", 124, 106, 112, 24, Context.Say("BRENX_UI_QUICK_PARTY_JOIN_BUTTON", "Join Party"), scale, Join);
        edit.Submitted += _ => Join();
        PcLayoutBuilder.OverFrame(frame, body);
        return frame;
    }

    void Join()
    {
        if (join(edit.Text))
        {
            Close();
            return;
        }
        edit.Text = "";
        edit.TypeOn();
    }
}
