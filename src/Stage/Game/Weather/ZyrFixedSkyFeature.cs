/*
 * Follows creatures as they spawn and despawn, and tells FixedSky and the music channel which of
 * them are near. Two collections by unique id remember what each one set off, so that it can be
 * taken back when it leaves, when a teleport starts or when the feature is detached. Tick passes
 * on the state of the war's music.
 */
using ZyrMobile.Effects;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Creatures that darken the sky or bring music do so as long as one of them is near.</summary>
/// <param name="fortressWar">The war's music is to be heard.</param>
public sealed class ZyrFixedSkyFeature(Func<bool> fortressWar) : WorldFeature
{
    // By unique id.
    readonly Dictionary<uint, int> fixing = [];
    /// <summary>
    /// Near creatures with music; the channel they share stops when the last one goes.
    /// </summary>
    readonly HashSet<uint> musicians = [];

    public override void Tick(float deltaTime)
    {
        // Leaves the music alone during a teleport, or it would undo the switching off in
        // ForgetAll.
        if (!World.IsTeleporting)
            ZyrAudio.Existing?.FortressWarMusic(fortressWar());
    }

    protected override void Attached()
    {
        ZyrAudio.Existing?.OpenWorldMusic();
        ZyrAudio.Existing?.FortressWarMusic(false);
        Listen(() => World.Spawned += OnSpawned, () => World.Spawned -= OnSpawned);
        Listen(() => World.Despawned += OnDespawned, () => World.Despawned -= OnDespawned);
        Listen(() => World.TeleportStarted += ForgetAll, () => World.TeleportStarted -= ForgetAll);
    }

    protected override void Detached()
    {
        ForgetAll();
        // The server's wish was for this world.
        FixedSky.Reset();
        ZyrAudio.Existing?.CloseWorldMusic();
    }

    void OnSpawned(ZyrEntity entity)
    {
        if (CombatPresenter.InfoOf(World.Data, entity) is not { } info)
            return;
        // TryAdd lets an id count once, so each Made has one Left. The flags are kept because a
        // despawn brings only the id.
        if (FixedSky.Sets(info.EnvironmentFlags) && fixing.TryAdd(entity.UniqueId, info.EnvironmentFlags))
            FixedSky.Made(info.EnvironmentFlags);
        if (info.Music == null)
            return;
        musicians.Add(entity.UniqueId);
        ZyrAudio.Existing?.PlayChannel(info.Music, MusicChannels.CharacterChannel);
    }

    void OnDespawned(uint uid)
    {
        if (fixing.Remove(uid, out var flags))
            FixedSky.Left(flags);
        // Remove comes first: a creature without music must not stop the channel when it leaves.
        if (musicians.Remove(uid) && musicians.Count == 0)
            ZyrAudio.Existing?.StopChannel(MusicChannels.CharacterChannel);
    }

    // They stay behind.
    void ForgetAll()
    {
        ZyrAudio.Existing?.FortressWarMusic(false);
        foreach (var flags in fixing.Values)
            FixedSky.Left(flags);
        fixing.Clear();
        if (musicians.Count > 0)
            ZyrAudio.Existing?.StopChannel(MusicChannels.CharacterChannel);
        musicians.Clear();
    }
}
