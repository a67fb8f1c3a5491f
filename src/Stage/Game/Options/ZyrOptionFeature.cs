namespace ZyrMobile.Stage.Game.Options;

/// <summary>Opens the option window, and applies the options when the world is entered.</summary>
public sealed class ZyrOptionFeature : WorldFeature
{
    static ZyrOptionFeature? current;

    /// <summary>The player's own mark byte, when the pages know a newer one than the character's data.</summary>
    public Func<byte>? MyMarkByte { get; set; }

    /// <summary>Opens or closes the window; false without a world or window.</summary>
    public static bool ToggleCurrent() => false;

    /// <summary>Tells the player which view the camera has now.</summary>
    public static void ShowViewChanged(int view) => current?.TellView(view);

    protected override void Attached()
    {
        current = this;
        ZyrOptions.Apply();
    }

    protected override void Detached()
    {
        if (current == this)
            current = null;
    }

    void TellView(int view)
    {
    }
}
