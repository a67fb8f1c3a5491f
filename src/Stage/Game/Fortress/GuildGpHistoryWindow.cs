using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Who spent how many of the guild's points, on what and when.</summary>
sealed class GuildGpHistoryWindow(WindowContext context) : GameWindow(context)
{
    public void Show(IReadOnlyList<GpHistoryRow> rows)
    {
    }

    protected override void Built(PcWindow window)
    {
    }
}
