using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game.Audio;

/// <summary>The sounds of the world: its surroundings, what people do in it, and what happens to things.</summary>
public sealed class ZyrSoundFeature : WorldFeature
{
    const int WornEnd = InventoryProtocol.FirstBagSlot, LastSlot = 111;

    /// <summary>As the server told last: the bag learns of it later.</summary>
    readonly Dictionary<byte, uint> durabilities = [];

    MotionSounds? motions;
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
        var moving = motions = new(World, new GroundSounds());
        surroundings = new(World);
        if (World.HudRoot is { } hud)
            windows = new(hud);

        Listen(() => AudioHooks.MotionStarted += moving.OnMotion, () => AudioHooks.MotionStarted -= moving.OnMotion);
        Listen(() => StructureLooksPlayer.PlaySound = moving.Play, static () => StructureLooksPlayer.PlaySound = null);
        Listen(() => World.Despawned += moving.Forget, () => World.Despawned -= moving.Forget);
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
        (motions, surroundings, windows) = (null, null, null);
        ZyrAudio.Existing?.CloseWorldMusic();
    }

    // Whoever owns the packet tells about one that can't be read.
    void Watch(ushort opcode, Action<Packet> handler) => Observe(opcode, packet =>
    {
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
        if (!action.Success)
            return;
        if (action.IsBegin)
            motions!.NoteCast(action.CasterUid, action.SkillId);
        foreach (var hit in action.Hits)
            if (hit.Damage > 0)
                motions!.NoteHit(hit.TargetUid, hit.IsCritical);
    }

    void OnItemMoved(ItemAction answer)
    {
        const byte moved = 0, bought = 8;

        durabilities.Clear();
        // What is bought may fill several places.
        var to = answer.Op == bought && answer.Slots.Count > 0 ? answer.Slots[0] : answer.To;
        if (!answer.Success || answer.Op is not (moved or bought) || World.Inventory?.Get(to) is not { Ref: { } item } thing)
            return;
        if (answer.Op == moved && (answer.From > LastSlot || answer.To > LastSlot || answer.From < WornEnd && answer.To < WornEnd))
            return;
        // Jewels and suits never break.
        if (answer.Op == moved && answer.To < WornEnd && item.Type is { IsEquipment: true, T3: not (5 or 7 or 12) } && thing.Durability <= EquipStateRules.WornDurability)
            ZyrAudio.PlayUi(InterfaceSounds.NearlyBroken);
        PlayPut(item.Type);
    }

    /// <summary>An item comes to lie somewhere.</summary>
    internal static void PlayPut(TypeId type) =>
        ZyrAudio.Instance.PlayNamed(EffectSoundTable.Key(SoundWords.Item, InterfaceSounds.PutOn, SoundWords.None, SoundWords.ItemKind(type), SoundWords.None, SoundWords.None));

    static void OnItemUsed(Packet packet)
    {
        if (InventoryProtocol.ReadUse(packet) is { Success: true } use && new TypeId(use.TypeId) is { IsEtc: true, T3: 1 or 2 })
            ZyrAudio.PlayUi(InterfaceSounds.Potion);
    }

    void OnDurability(Packet packet)
    {
        var (slot, now) = InventoryProtocol.ReadDurability(packet);
        if (slot > LastSlot)
            return;
        var before = durabilities.TryGetValue(slot, out var told) ? told : World.Inventory?.Get(slot)?.Durability ?? now;
        durabilities[slot] = now;
        ZyrAudio.PlayUi((now, slot < WornEnd) switch
        {
            _ when before < now => before == 0 ? InterfaceSounds.Restored : InterfaceSounds.Repaired,
            (EquipStateRules.WornDurability, true) => InterfaceSounds.NearlyBroken,
            (0, true) => InterfaceSounds.Broken,
            _ => null,
        });
    }

    void OnSpawned(Packet packet)
    {
        if (World.Data is not { } data || SpawnReader.Read(packet, data, single: true) is not { Ref: { } thing } spawn)
            return;
        if (spawn.Kind == SpawnKind.Item)
            ZyrAudio.Instance.PlayNamed("ITEM:snd_dropitem:-:" + SoundWords.DropTail(thing.Type, spawn.Rarity));
        else if (spawn.Kind == SpawnKind.Cos && thing.Type.T4 is 3 or 4 && IsNew(packet))
            ZyrAudio.PlayUi(InterfaceSounds.PetCalled);

        // The last byte of such a record tells whether the pet was just called.
        static bool IsNew(Packet read)
        {
            read.SeekRead(-1, SeekOrigin.Current);
            return read.ReadUInt8() == 1;
        }
    }
}
