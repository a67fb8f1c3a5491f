using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Who spent how many of the guild's points, on what and when.</summary>
sealed class GuildGpHistoryWindow(WindowContext context) : GameWindow(context)
{
    const string File = "guild_gp.2dt";
    const int ScrollBar = 953, ConfirmButton = 954, List = 955;

    // In desktop pixels.
    const int RowHeight = 20;

    // Each use of points has an empty line below it.
    const int MaxLines = 200;

    PcTextList? list;

    public void Show(IReadOnlyList<GpHistoryRow> rows)
    {
        Open();
        list?.Clear();
        foreach (var row in rows)
        {
            list?.AddLine(GuildKeeperProtocol.GpRow(Context.Text("UIIT_MSG_GUILD_GP_HISTORY"), row, GuildKeeperProtocol.GpUseKey(row.Use) is { } use ? Context.Say(use, use) : ""), Vector4.One);
            list?.AddLine("", Vector4.One);
        }
        list?.ScrollTo(0);
    }

    protected override PcWindow Build() => CommunityUi.Build(Context, File, "UIIT_STT_GUILD_GP_HISTORY", "GP history");

    protected override void Built(PcWindow window)
    {
        window.Root.Owner.Name = "GP history";
        list = window.GetById<PcTextList>(List);
        list?.LineHeight = RowHeight;
        list?.MaxLines = MaxLines;
        if (list != null)
            window.ScrollById(ScrollBar)?.Bind(list);
        if (window.ButtonById(ConfirmButton) is not { } confirm)
            return;
        CommunityUi.ButtonLabel(confirm, Context.Scale).Text = Context.Say("UIIS_CTL_CONFIRM", "Confirm");
        confirm.Clicked += Close;
    }

    protected override void Closed() => list?.Clear();
}
