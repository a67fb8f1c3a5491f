namespace ZyrMobile.Data;

/// <summary>What a system message is about, as the server numbers it: that decides by which filter the player hides it.</summary>
public static class SystemLineKind
{
    /// <summary>The first and the notice always show.</summary>
    public const byte Plain = 0, Acquisition = 1, Combat = 2, Status = 3, Party = 4, Game = 5, Notice = 6, Travel = 7;
}
