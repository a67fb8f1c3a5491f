using ZyrMobile.Data;

namespace ZyrMobile.Stage.World;

/// <summary>The mark above a head.</summary>
public static class ZyrHeadMark
{
    /// <summary>Shows no swords over fighting players.</summary>
    public static bool HidePvpSwords { get; set; }
    /// <summary>Another effect for a mark, by what somebody wears.</summary>
    public static Func<ZyrEntity, uint, string?>? SuitOf { get; set; }

    /// <param name="id">0 for none.</param>
    public static void Put(ZyrEntity? entity, uint id, GameData? data) { }

    /// <summary>Shows an effect in place of the mark; null brings the mark back.</summary>
    public static void PutOverlay(ZyrEntity? entity, string? set, GameData? data) { }

    public static void Refresh(ZyrEntity? entity) { }
}
