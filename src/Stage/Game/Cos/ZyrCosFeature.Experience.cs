namespace ZyrMobile.Stage.Game;

// Telling what a pet has learned.
public sealed partial class ZyrCosFeature
{
    void TellExp(long change)
    {
        var text = change > 0
            ? World.Text("UIIT_MSG_COSPET_GAIN_EXP", "You have gained [%d]amount of pet experience.")!
            : World.Text("UIIT_MSG_COSPET_LOST_EXP", "You have lost [%d]amount of pet experience.")!;
        var amount = Int128.Abs(change).ToString(System.Globalization.CultureInfo.InvariantCulture);
        World.SystemLine(text.Contains("%d") ? text.Replace("%d", amount) : $"{text} {amount}", SystemLineKind.Acquisition);
    }
}
