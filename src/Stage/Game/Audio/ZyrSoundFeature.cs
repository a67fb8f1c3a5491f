/*
 * Turns events of the running world into sounds and music. Attached builds the helpers and ties
 * them to world events and watched packets; the handlers then pass what happened to a helper or
 * play a sound themselves. Tick drives the helpers for motions and surroundings, and Detached
 * clears them, drops them and closes the world music. A teleport comes as a pair: its start holds
 * the music, its end releases it.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Audio;

/// <summary>The sounds of the world: its surroundings, what people do in it, and what happens to things.</summary>
public sealed partial class ZyrSoundFeature : WorldFeature
{
    MotionSounds? motions;
    MotionWords? words;
    EnvSounds? surroundings;
    WindowSounds? windows;

    public override void Tick(float deltaTime)
    {
        motions?.Tick();
        surroundings?.Tick();
    }

    protected override void Attached()
    {
        ZyrAudio.EnsureTable();
        ZyrAudio.Instance.OpenWorldMusic();
        // The handlers below capture these locals rather than the fields, so each one removed is
        // the one that was added, even when Detached has already set the fields to null.
        var said = words = new(World, new GroundSounds());
        var moving = motions = new(World, said);
        surroundings = new(World);
        if (World.HudRoot is { } hud)
            windows = new(hud);

        Listen(() => AudioHooks.MotionStarted += moving.OnMotion, () => AudioHooks.MotionStarted -= moving.OnMotion);
        // A single assigned delegate, not an event: whoever assigns it last plays the sounds of
        // structures, and null takes it away.
        Listen(() => StructureLooksPlayer.PlaySound = moving.Play, static () => StructureLooksPlayer.PlaySound = null);
        Listen(() => World.Despawned += said.Forget, () => World.Despawned -= said.Forget);
        Listen(() => World.TeleportStarted += OnTeleportStarted, () => World.TeleportStarted -= OnTeleportStarted);
        Listen(() => World.Teleported += OnTeleported, () => World.Teleported -= OnTeleported);
        Listen(() => World.BagMoveAnswered += OnItemMoved, () => World.BagMoveAnswered -= OnItemMoved);
        Watch(CombatProtocol.SkillBegin, packet => NoteSkill(CombatProtocol.ReadSkillBegin(packet, null)));
        Watch(CombatProtocol.SkillEnd, packet => NoteSkill(CombatProtocol.ReadSkillEnd(packet)));
        Watch(InventoryProtocol.UseResponse, OnItemUsed);
        Watch(InventoryProtocol.DurabilityChange, OnDurability);
        Watch(SpawnReader.SingleSpawn, OnSpawned);
        Watch(QuestProtocol.RewardResponse, static packet =>
        {
            if (QuestProtocol.TryReadRewardResult(packet, out var accepted, out _) && accepted)
                ZyrAudio.PlayUi(InterfaceSounds.Quest);
        });
    }

    protected override void Detached()
    {
        motions?.Clear();
        surroundings?.Clear();
        windows?.Dispose();
        durabilities.Clear();
        (motions, words, surroundings, windows) = (null, null, null, null);
        // Existing may be null, and then nothing is closed.
        ZyrAudio.Existing?.CloseWorldMusic();
    }

    // Whoever owns the packet tells about one that can't be read.
    void Watch(ushort opcode, Action<Packet> handler) => Observe(opcode, packet =>
    {
        // Only these two failures end here; others pass on. What a handler did before the failed
        // read stays done.
        try
        {
            handler(packet);
        }
        catch (Exception damage) when (damage is EndOfStreamException or FormatException)
        {
        }
    });

    void OnTeleportStarted()
    {
        ZyrAudio.Instance.HoldMusic();
        // Relies on running between Attached and Detached, while the helpers are set.
        surroundings!.Leave();
        motions!.Leave(World.Player);
    }

    void OnTeleported()
    {
        durabilities.Clear();
        ZyrAudio.Instance.ReleaseMusic();
        surroundings!.Arrive();
        motions!.Arrive(World.Player);
    }

    void NoteSkill(SkillAction action)
    {
        // Serves both the begin and the end of a skill. A refused action makes no sound. The cast
        // is noted at the begin only, but hits are noted from both: a begin with hits of 120 and 0
        // damage notes one cast and one hit.
        if (!action.Success)
            return;
        if (action.IsBegin)
            words!.NoteCast(action.CasterUid, action.SkillId);
        foreach (var hit in action.Hits)
            if (hit.Damage > 0)
                words!.NoteHit(hit.TargetUid, hit.IsCritical);
    }

    void OnSpawned(Packet packet)
    {
        // Without loaded data, or for a thing without a Ref, the spawn stays silent.
        if (World.Data is not { } data || SpawnReader.Read(packet, data, single: true) is not { Ref: { } thing } spawn)
            return;
        if (spawn.Kind == SpawnKind.Item)
            ZyrAudio.Instance.PlayNamed("ITEM:snd_dropitem:-:" + SoundWords.DropTail(thing.Type, spawn.Rarity));
        else if (spawn.Kind == SpawnKind.Cos && thing.Type.T4 is 3 or 4 && IsNew(packet))
            ZyrAudio.PlayUi(InterfaceSounds.PetCalled);

        // The last byte of such a record tells whether the pet was just called.
        static bool IsNew(Packet read)
        {
            // Counts from where SpawnReader.Read stopped, so it must run after the record was
            // read.
            read.SeekRead(-1, SeekOrigin.Current);
            return read.ReadUInt8() == 1;
        }
    }
}
