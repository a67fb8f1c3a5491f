namespace ZyrMobile.IO;

/// <summary>The pictures of the game's mouse cursors, by cursor id.</summary>
public static class ClientCursors
{
    public const int DefaultId = 149, RepairId = 150, HostileId = 151, NpcTalkId = 152, ItemId = 153, ItemHeldId = 154,
        PkTargetId = 160, GateId = 161, StallId = 163, PickId = 166, SocketPunchId = 174, SocketRemoveId = 175;

    /// <summary>Side of the pointer pictures that are made from them, in pixels.</summary>
    public const int SystemSize = 32;

    /// <summary>Every id but the default one, which only desktops draw.</summary>
    public static readonly IReadOnlyList<int> Ids =
        [RepairId, HostileId, NpcTalkId, ItemId, ItemHeldId, PkTargetId, GateId, StallId, PickId, SocketPunchId, SocketRemoveId];

    public static WinCursor Pick => Decode(PickId);
    public static WinCursor NpcTalk => Decode(NpcTalkId);

    public static bool Drawn(int id) => Ids.Contains(id);

    /// <summary>A cursor as a Windows cursor resource, or null.</summary>
    public static byte[]? Bytes(int id) => Drawn(id) ? Read(id) : null;

    public static WinCursor Decode(int id) =>
        WinCursor.Decode(Bytes(id) ?? throw new ArgumentOutOfRangeException(nameof(id), "no such client cursor kept"));

    /// <summary>The same with the default cursor; null for other ids.</summary>
    public static WinCursor? DesktopDecode(int id) => id == DefaultId || Drawn(id) ? WinCursor.Decode(Read(id)) : null;

    static byte[] Read(int id)
    {
        using var stream = typeof(ClientCursors).Assembly.GetManifestResourceStream($"Cursors/{id}.cursor")!;
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }
}
