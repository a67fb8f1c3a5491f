/*
 * Feeds the interface and the ear with what goes on around the player: zone music, the max level
 * icon, my vitals and a line of crowd figures for the frame probe. UpdateInfo finds the player's
 * region twice a second and hands it to UpdateMusic, which asks MusicOf for a track and leaves the
 * music alone when there is none. MusicOf remembers its answers in musicOfZone.
 */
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

    /// <summary>
    /// CrowdLine uses a kind's number as index into these names, so the values of SpawnKind have to
    /// run from 0 without gaps or repeats.
    /// </summary>
    static readonly string[] KindNames = [.. Enum.GetNames<SpawnKind>().Select(static name => name.ToLowerInvariant())];

    double nextInfo;

    void ShowMaxLevelIcon() => services.Buffs?.Board?.SetMaxLevelIcon(ServerConfig?.EnableMaxLevelBuff == true,
        string.Create(CultureInfo.InvariantCulture, $"Max level of the current server is {ServerConfig?.ServerMaxLevel ?? 0}."));

    /// <summary>
    /// A null value means that the zone was looked up and has nothing to play, so the file is not
    /// searched for again.
    /// </summary>
    readonly Dictionary<string, string?> musicOfZone = [];

    /// <summary>Whoever is hit sees the world again.</summary>
    void OnHitShown(ZyrEntity? entity)
    {
        targeting.ShowAgain(entity);
        // Only a hit on myself switches the hiding of objects off.
        if (entity != null && entity == player && ZyrCharacterSightFeature.HideObjectOn)
            ZyrCharacterSightFeature.SetHideObject(false);
    }

    void UpdateInfo()
    {
        if (!player.Lives() || Clock.Time < nextInfo)
            return;
        nextInfo = Clock.Time + InfoEvery;
        UpdateMusic(land.PlaceOf(player.Position, out var local), local);
    }

    /// <summary>Where nothing is known to be played, the last music goes on.</summary>
    void UpdateMusic(int region, Vector3 local)
    {
        if (data.Zones.ZoneAt(region, local.X, local.Z)?.Name is { } zone && MusicOf(zone) is { } music)
            ZyrAudio.Instance.PlayMusic(music);
    }

    string? MusicOf(string zone)
    {
        // While the sound table is not loaded, null is returned but not remembered, so the zone is
        // asked for again later.
        if (musicOfZone.TryGetValue(zone, out var known) || EnvSounds.Loaded is not { } table)
            return known;
        var music = table.Zone(zone)?.Music;
        // A track whose file is missing counts as no music.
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
            // Compares squares to spare the root: someone 60 and 80 units away on two axes gives
            // 3600 + 6400 = 10000, which is not above 100 * 100, so he still counts as near.
            // Without a living player nobody does.
            if (!player.Lives() || Vector3.DistanceSquared(entity.Position, player.Position) > CrowdNear * CrowdNear)
                continue;
            near++;
            nearPlayers += entity.Kind == SpawnKind.Player ? 1 : 0;
        }
        var text = new StringBuilder($"entities {entities.All.Count}:");
        // Kinds with no entity are left out of the line.
        for (var kind = 0; kind < kinds.Length; kind++)
            if (kinds[kind] > 0)
                text.Append(CultureInfo.InvariantCulture, $" {KindNames[kind]} {kinds[kind]}");
        var (average, longest) = people.TakeModelWaits();
        return text.Append(CultureInfo.InvariantCulture, $"; within {CrowdNear} of me {near} (players {nearPlayers}); dead {dead}, inactive {inactive}; ")
            .Append(CultureInfo.InvariantCulture, $"regions loaded {land.Regions.LoadedCount}; models waiting {people.ModelsAwaited}, ")
            .Append(CultureInfo.InvariantCulture, $"waited {average:F2} s on average, {longest:F2} s at most").ToString();
    }

    void ShowVitals()
    {
        // Does nothing until the interface exists. The numbers come from my, while UpdateVitals
        // writes the same bars from the fields of this class.
        if (hud == null)
            return;
        if (hud.Title is { } name)
            name.Text = me.Name ?? "";
        if (hud.Level is { } level)
            level.Text = $"{me.Level}";
        hud.MyHp?.Set(my.Hp, my.MaxHp, showNumbers: true);
        hud.MyMp?.Set(my.Mp, my.MaxMp, showNumbers: true);
        hud.PlayerInfo?.SetVitals(my.Hp, my.MaxHp, my.Mp, my.MaxMp);
    }
}
