namespace ZyrMobile.Stage.Game.Options;

// What the player reads when the camera's view changed.
public sealed partial class ZyrOptionFeature
{
    /// <summary>Tells the player which view the camera has now.</summary>
    public static void ShowViewChanged(int view) => current?.TellView(view);

    void TellView(int view)
    {
        if ((uint)view >= OptionSet.ViewChanged.Count)
            return;
        var text = Text(OptionSet.ViewChanged[view].Key, OptionSet.ViewChanged[view].Text);
        World.Notice(text);
        World.Warn(text);
    }
}
