using System.Globalization;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The best of both teams, below the scores.</summary>
sealed class ArenaRankWindow
{
    const string File = "arena_game_rank.2dt";

    // The cells come again in each row.
    const int FirstRow = 30, Place = 100, Team = 101, Player = 102, Score = 103;

    readonly PcWindow window;

    ArenaRankWindow(PcWindow window)
    {
        this.window = window;
        window.Root.Owner.Name = "Arena ranks";
    }

    public UiRect Root => window.Root;

    /// <summary>Down to the last row that shows.</summary>
    public float Height { get; private set; }

    /// <summary>Null when the game has no layout for it.</summary>
    public static ArenaRankWindow? Create(UiRect parent, Func<string, string?> text, float scale) =>
        ArenaUi.Build(parent, File, text, scale) is { } window ? new(window) : null;

    public void Draw(ArenaState state)
    {
        Height = 0;
        for (var i = 0; i < ArenaState.RankRows; i++)
        {
            var slot = window.ById.GetValueOrDefault(FirstRow + i);
            CommunityUi.Show(slot, i < state.RowsShown);
            if (slot != null && i < state.RowsShown)
                Height = slot.SizeDelta.Y - slot.AnchoredPosition.Y;
            var row = state.DrawnRow(i);
            Write(slot, Place, row == null ? "" : string.Create(CultureInfo.InvariantCulture, $"{i + 1}."));
            CommunityUi.SetPicture(CommunityUi.Child(slot, Team), row == null ? null : row.Value.Team == ArenaRankRow.DragonTeam ? ArenaUi.Dragon : ArenaUi.Tiger);
            Write(slot, Player, row?.Name ?? "");
            Write(slot, Score, row?.Score.ToString(CultureInfo.InvariantCulture) ?? "");
        }
        Root.Owner.ActiveSelf = state.RankShown;
    }

    // What players are called stands there as it is.
    static void Write(UiRect? slot, int cell, string text)
    {
        var label = CommunityUi.Child(slot, cell)?.Owner.GetBelow<PcText>(inactiveToo: true);
        label?.RichText = false;
        PageKit.Set(label, text);
    }
}
