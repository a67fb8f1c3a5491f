namespace ZyrMobile.Stage.Game.SystemMenu;

/// <summary>The menu that leads to the options, to the characters and out of the game.</summary>
public sealed class ZyrSystemFeature : WorldFeature
{
    /// <summary>Closes the menu; false when it wasn't open.</summary>
    public bool EscClose() => false;
}
