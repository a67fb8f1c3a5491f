using Line = ZyrMobile.Stage.Game.Updater.ZyrUpdaterView.Line;

namespace ZyrMobile.Stage.Game.Updater;

// The servers are down, and the gateway says so.
public sealed partial class ZyrUpdateScreen
{
    const float MaintenanceWidth = 860;

    /// <summary>The player tries again when he wants to.</summary>
    void TellMaintenance()
    {
        View.SetStatus("Checking for updates…");
        Fail(false, MaintenanceWidth, new Line("Servers are offline ."), new Line("Please visit our homepage to check when they are back."), Line.Gap(10),
            new Line("The game is being updated now. Please try again in a few minutes.", 22, ZyrUpdaterView.Gold));
    }
}
