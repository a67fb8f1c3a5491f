using ZyrMobile.Stage.Game.Audio;

namespace ZyrMobile.Stage.Game;

/// <summary>Plays the music of the zone that the player is in.</summary>
public sealed class ZoneMusic(GameData data, WorldLand land, Myself my)
{
    /// <summary>Seconds between two looks at the place.</summary>
    const double LookEvery = 0.5;

    readonly Dictionary<string, string?> musicOf = [];
    double nextLook;

    /// <summary>Once a frame. Where nothing is known to be played, the last music goes on.</summary>
    public void Tick()
    {
        if (my.Figure is not { Gone: false } me || Clock.Time < nextLook)
            return;
        nextLook = Clock.Time + LookEvery;
        var region = land.PlaceOf(me.Position, out var local);
        if (data.Zones.ZoneAt(region, local.X, local.Z)?.Name is { } zone && MusicOf(zone) is { } music)
            ZyrAudio.Instance.PlayMusic(music);
    }

    string? MusicOf(string zone)
    {
        if (musicOf.TryGetValue(zone, out var known) || EnvSounds.Loaded is not { } table)
            return known;
        var music = table.Zone(zone)?.Music;
        return musicOf[zone] = string.IsNullOrEmpty(music) || !ClientFiles.Files.Exists("Music", music) ? null : music;
    }
}
