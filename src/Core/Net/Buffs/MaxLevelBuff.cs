using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>The icon that tells the server's highest level; it stands before all buffs.</summary>
public static class MaxLevelBuff
{
    public const string Picture = @"interface\outer\server_max_level.ddj";
    public const int Size = 20;

    public static bool Shown(ServerClientConfig? config) => config?.EnableMaxLevelBuff == true;

    public static string Tooltip(int level) => string.Create(CultureInfo.InvariantCulture, $"Max level of the current server is {level}.");

    /// <summary>The cell of a buff in the upper row.</summary>
    public static int BuffCellIndex(int index, bool shown) => index < 0 ? 0 : index + (shown ? 1 : 0);

    public static int UpperCells(int count, bool shown) => Math.Max(0, count) + (shown ? 1 : 0);
}
