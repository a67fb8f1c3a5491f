/*
 * Plays the background sounds of the player's zone, with separate sets for day and night. Tick
 * drives it: it follows the volume setting, looks for a new zone every half second and plays the
 * sounds that are due. Enter starts a zone's sounds; Silence ends them and forgets the zone, so
 * the next look enters it anew. Leave and Arrive enclose a teleport, and Clear ends the work of
 * this object.
 */
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.Game.Audio;

/// <summary>The sounds of the place where the player is: some go on and on, others come again after a while.</summary>
public sealed class EnvSounds
{
    const double LookEvery = 0.5;

    readonly WorldServices world;
    /// <summary>
    /// Handles from StartLoop; 0 means that no loop began and is not kept.
    /// </summary>
    readonly List<int> loops = new(8);
    /// <summary>
    /// Next is the unscaled time at which the sound is due.
    /// </summary>
    readonly List<(EnvSound Sound, double Next)> others = new(16);

    /// <summary>What is heard now; null when that has to be found out.</summary>
    (string? Zone, bool Night)? entered;
    int volume;
    double lookAt;
    bool isAway, hasLeft;

    public EnvSounds(WorldServices world)
    {
        this.world = world;
        ReadTable();
    }

    /// <summary>Null until it is loaded.</summary>
    public static EnvSoundTable? Loaded { get; private set; }

    public void Tick()
    {
        if (Loaded == null || isAway)
            return;
        // Comes before the look for a zone, since Enter starts its loops at this volume.
        SetVolume(ZyrAudio.EnvironmentVolume);
        var now = Clock.UnscaledTime;
        if (now >= lookAt)
        {
            lookAt = now + LookEvery;
            // While the zone isn't known, the current sounds go on. A known place without a name
            // counts as a zone of its own, with the name null.
            if (Zone() is var (isKnown, zone) && isKnown && entered != (zone, ZyrEffect.Night))
                Enter(zone, ZyrEffect.Night, now);
        }
        if (volume <= PcSoundMix.Silent)
            return;
        // Entries are replaced during the loop, which a foreach over the list would not allow.
        for (var i = 0; i < others.Count; i++)
            if (others[i] is var (sound, next) && now >= next)
            {
                ZyrAudio.Instance.PlayFlat(sound.File, volume);
                // Counted from now and not from when it was due, so a long pause is not followed
                // by a burst of repeats.
                others[i] = (sound, now + EnvSoundTable.NextWait(sound, ZyrAudio.Instance.Random));
            }
    }

    /// <summary>A teleport begins.</summary>
    public void Leave()
    {
        Silence();
        isAway = true;
    }

    /// <summary>
    /// A look time of 0 makes the next Tick search for the zone at once.
    /// </summary>
    public void Arrive() => (isAway, lookAt) = (false, 0);

    public void Clear()
    {
        Silence();
        hasLeft = true;
    }

    async void ReadTable()
    {
        try
        {
            var files = ClientFiles.Files;
            var table = await ZyrLoads.Run("env sound table", () => EnvSoundTable.Load(files));
            // A table that arrives after Clear is dropped.
            if (!hasLeft)
                Loaded = table;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] effectenvsnd.txt: {failure.Message}");
        }
    }

    void SetVolume(int now)
    {
        if (now == volume)
            return;
        // Loops that were silent have ended.
        if (now <= PcSoundMix.Silent || volume <= PcSoundMix.Silent)
            Silence();
        // If sound was just switched on or off, Silence has emptied the list and the next look
        // starts the zone again. Between two audible volumes the running loops are only adjusted.
        volume = now;
        foreach (var loop in loops)
            ZyrAudio.Instance.SetLoopVolume(loop, volume);
    }

    (bool IsKnown, string? Name) Zone()
    {
        if (world is not { Me: not null, Player: { } player, Data.Zones: { } zones })
            return default;
        var region = world.RegionOf(player.Position, out var local);
        return region > 0 ? (true, zones.ZoneAt(region, local.X, local.Z)?.Name) : default;
    }

    void Enter(string? zone, bool night, double now)
    {
        Silence();
        // Stored even if the zone has no sounds, or each look would enter it again.
        entered = (zone, night);
        if (volume <= PcSoundMix.Silent || Loaded!.Zone(zone) is not { } sounds)
            return;
        // A sound that repeats first waits its minimum: with a Min of 10 it is due at now + 10.
        // Only later waits come from NextWait.
        foreach (var sound in sounds.Blocks[night ? EnvSoundTable.Night : EnvSoundTable.Day])
            if (!sound.Loops)
                others.Add((sound, now + sound.Min));
            else if (ZyrAudio.Instance.StartLoop(sound.File, volume) is not 0 and var loop)
                loops.Add(loop);
    }

    void Silence()
    {
        foreach (var loop in loops)
            ZyrAudio.Existing?.StopLoop(loop);
        loops.Clear();
        others.Clear();
        entered = null;
    }
}
