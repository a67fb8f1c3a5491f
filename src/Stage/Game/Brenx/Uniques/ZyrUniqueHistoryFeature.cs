using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>When great monsters came and who killed them: in a window, and on the large map.</summary>
public sealed class ZyrUniqueHistoryFeature(Func<ZyrWorldMapFeature?> map, Func<ZyrDamageCounterFeature?> damage) : WorldFeature
{
    ZyrUniqueHistoryWindow? window;
    ZyrUniqueMapOverlay? overlay;

    public UniqueHistoryBook Book { get; } = new();

    public bool IsOn => World.ServerConfig != null;

    public void Open()
    {
        window ??= World.Windows() is { } context ? new(context, Book, MonsterName) { DamagePressed = OnDamage, WorldPressed = OnWorld } : null;
        window?.Toggle();
    }

    protected override void Attached()
    {
        Keep(BrenxMenu.Register(BrenxMenu.UniqueHistory, Open, () => IsOn));
        On(UniqueHistoryProtocol.Opcode, OnPacket);
        overlay = new(World, Book, MonsterName);
        Keep(map()?.AddOverlay(overlay));
    }

    protected override void Detached()
    {
        window?.Dispose();
        window = null;
    }

    void OnPacket(Packet packet) => Book.Read(packet, Clock.Real);

    string MonsterName(uint refObjId) => World.Data is { } data ? data.DisplayName(data.GetObject(refObjId)) ?? "" : "";

    void OnDamage(UniqueHistoryEntry entry)
    {
        if (entry.Kill.Count > 0)
            damage()?.ShowKill(entry.Kill);
    }

    void OnWorld(UniqueHistoryEntry entry)
    {
        if (!entry.Dead || map() is not { } shown)
            return;
        shown.ShowFieldPlace(entry.Region, entry.X, entry.Z, window is { IsOpen: true } ? window.Root : null);
        overlay?.ShowPlace(entry.Region, entry.X, entry.Z);
    }
}
