namespace ZyrMobile.Data;

/// <summary>What the panels of the HUD show, and where.</summary>
public static partial class HudRules
{
    /// <summary>Tabs that the chat's lines are kept in.</summary>
    public enum ChatTab { All, Party, Guild, Union, Academy }
}
