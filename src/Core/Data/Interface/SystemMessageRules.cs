namespace ZyrMobile.Data;

/// <summary>Which system messages the player wants to see.</summary>
public static partial class SystemMessageRules
{
    public enum Filter { None, Acquisition, Combat, Status, Party, Game }
}
