namespace ZyrMobile.Data;

/// <summary>The actions that a player can do or put on a bar, such as sitting down.</summary>
public sealed partial class ActionTable;
