using System.Globalization;
using System.Text;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What the panels of the interface show.
public sealed partial class ZyrWorld
{
    /// <summary>Seconds between two looks at what plays here.</summary>
    const double InfoEvery = 0.5;

    /// <summary>Who stands within so many units is in my crowd.</summary>
    const float CrowdNear = 100;

    static readonly string[] KindNames = [.. Enum.GetNames<SpawnKind>().Select(static name => name.ToLowerInvariant())];

    double nextInfo;

    void ShowMaxLevelIcon() => services.Buffs?.Board?.SetMaxLevelIcon(ServerConfig?.EnableMaxLevelBuff == true,
        string.Create(CultureInfo.InvariantCulture, $"Max level of the current server is {ServerConfig?.ServerMaxLevel ?? 0}."));

    readonly List<BuffViewerSlotInfo> targetBuffs = [], targetCurses = [];
    readonly Dictionary<string, string?> musicOfZone = [];

    void ShowTargetBuffs()
    {
        if (hud?.Target is not { } window)
            return;
        targetBuffs.Clear();
        targetCurses.Clear();
        if (target is { Gone: false, Kind: not SpawnKind.Item })
            services.Buffs?.ViewerSlots(target.UniqueId, targetBuffs, targetCurses, HudRules.ViewerCapacity(0, HudRules.BuffsPerRow));
        window.SetBuffSlots(targetBuffs, targetCurses);
    }

    void OnBuffsChanged(uint owner)
    {
        if (target?.UniqueId == owner)
            ShowTargetBuffs();
    }

    /// <summary>Whoever is hit sees the world again.</summary>
    void OnHitShown(ZyrEntity? entity)
    {
        if (entity != null && entity == services.Target)
            hud?.ShowTarget(entity);
        if (entity != null && entity == player && ZyrCharacterSightFeature.HideObjectOn)
            ZyrCharacterSightFeature.SetHideObject(false);
    }

    void UpdateInfo()
    {
        if (!player.Lives() || Clock.Time < nextInfo)
            return;
        nextInfo = Clock.Time + InfoEvery;
        UpdateMusic(PlaceOf(player.Position, out var local), local);
    }

    /// <summary>Where nothing is known to be played, the last music goes on.</summary>
    void UpdateMusic(int region, Vector3 local)
    {
        if (data.Zones.ZoneAt(region, local.X, local.Z)?.Name is { } zone && MusicOf(zone) is { } music)
            ZyrAudio.Instance.PlayMusic(music);
    }

    string? MusicOf(string zone)
    {
        if (musicOfZone.TryGetValue(zone, out var known) || EnvSounds.Loaded is not { } table)
            return known;
        var music = table.Zone(zone)?.Music;
        return musicOfZone[zone] = string.IsNullOrEmpty(music) || !ClientFiles.Files.Exists("Music", music) ? null : music;
    }

    /// <summary>What is around, for the frame probe.</summary>
    public string CrowdLine()
    {
        Span<int> kinds = stackalloc int[KindNames.Length];
        var (near, nearPlayers, dead, inactive) = (0, 0, 0, 0);
        foreach (var entity in entities.All)
        {
            if (!entity.Lives())
                continue;
            kinds[(int)entity.Kind]++;
            dead += entity.Dead ? 1 : 0;
            inactive += entity.Owner.IsActive ? 0 : 1;
            if (!player.Lives() || Vector3.DistanceSquared(entity.Position, player.Position) > CrowdNear * CrowdNear)
                continue;
            near++;
            nearPlayers += entity.Kind == SpawnKind.Player ? 1 : 0;
        }
        var line = new StringBuilder($"entities {entities.All.Count}:");
        for (var kind = 0; kind < kinds.Length; kind++)
            if (kinds[kind] > 0)
                line.Append(CultureInfo.InvariantCulture, $" {KindNames[kind]} {kinds[kind]}");
        return line.Append(CultureInfo.InvariantCulture, $"; within {CrowdNear} of me {near} (players {nearPlayers}); dead {dead}, inactive {inactive}; ")
            .Append(CultureInfo.InvariantCulture, $"regions loaded {regions.LoadedCount}; models waiting {pendingModels.Count}").ToString();
    }

    /// <summary>Plus levels of what I wear.</summary>
    /// <returns>There are some.</returns>
    bool FillPluses(ZyrEntity entity)
    {
        entity.EquipmentPlus.Clear();
        for (byte slot = 0; slot < WornSlots; slot++)
            if (services.Inventory?.Slots.GetValueOrDefault(slot) is { DisplayPlus: not 0 } item)
                entity.EquipmentPlus[item.RefItemId] = item.DisplayPlus;
        return entity.EquipmentPlus.Count > 0;
    }
}
