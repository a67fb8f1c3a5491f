namespace ZyrMobile.Net;

/// <summary>What the player is told when his bag has no room.</summary>
public static class BagFullText
{
    /// <summary>Key of the line among the game's texts.</summary>
    public const string Key = "UIIT_MSG_STRGERR_INVENTORY_FULL";

    public const string Text = "The inventory is full";
}
