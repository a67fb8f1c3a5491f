/*
 * Decodes what follows the object id for players, creatures and buildings, and fills the
 * SpawnedObject it is given. ReadObject picks the method by the row's type; each one reaches
 * ReadCreature, directly or through ReadTalker, for place, movement, speeds and buffs. All of them
 * advance one shared packet cursor, so the order of reads is the wire format: a field skipped or
 * moved shifts whatever comes after, up to the next records of a group. Values without a use are
 * still read for that reason.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// Players, monsters, people, pets, guards and the buildings of fortresses.
static partial class SpawnReader
{
    const byte Rides = 1, KeepsStall = 4;
    const int Transport = 2, AttackPet = 3, PickupPet = 4, Mercenary = 5, CapturedMonster = 6, Horse = 1;
    const int Headquarters = 5;

    /// <param name="own">The player's own buffs carry the time left.</param>
    public static void ReadBuffs(Packet packet, GameData data, List<Buff> buffs, bool own)
    {
        for (int left = packet.ReadUInt8(); left > 0; left--)
        {
            var id = packet.ReadUInt32();
            // The row tells which fields follow the id, so an unknown skill ends the record here.
            var skill = data.Skills?.Get(id) ?? throw new FormatException($"Unknown buff skill {id}");
            var isActive = skill.Activity != 0;
            // Arguments are evaluated in written order, which is the wire order. An active skill
            // takes 8 bytes, or 12 when own, and one more with HasAtfe; an inactive one without it
            // takes only the 4 of its id.
            buffs.Add(new(id,
                Token: isActive ? packet.ReadUInt32() : 0,
                Duration: isActive && own ? packet.ReadUInt32() : 0,
                IsCreator: skill.HasAtfe && packet.ReadUInt8() == 1));
        }
    }

    static void ReadPlayer(Packet packet, GameData data, SpawnedObject spawn)
    {
        spawn.Scale = packet.ReadUInt8();
        spawn.VuveLevel = packet.ReadUInt8();
        spawn.PvpCape = packet.ReadUInt8();
        spawn.MarkFlags = packet.ReadUInt8();
        packet.ReadUInt8();
        // Must run before the guild part below, which depends on the JobState that a worn suit
        // sets here.
        ReadWorn(packet, data, spawn);
        packet.ReadUInt8();
        ReadAvatars(packet, data, spawn);
        spawn.ModelChange = ModelChange.ReadSpawn(packet, data.GetObject);
        ReadCreature(packet, data, spawn);

        spawn.Name = packet.ReadName();
        spawn.JobType = packet.ReadUInt8();
        spawn.JobLevel = packet.ReadUInt8();
        spawn.PvpState = packet.ReadUInt8();
        var ride = packet.ReadUInt8();
        packet.ReadUInt8();
        // The mount's id is on the wire only for this value; otherwise RideUniqueId stays 0.
        if (ride == Rides)
            spawn.RideUniqueId = packet.ReadUInt32();
        packet.ReadUInt8();
        spawn.InteractMode = packet.ReadUInt8();
        packet.ReadUInt8();
        spawn.GuildName = packet.ReadName();
        // Whoever is at work hides more than the guild's name.
        if (!JobSuitRules.InJob(spawn.JobState))
        {
            // For a player in a job these fields are absent, not zero, so GuildWarFlag then keeps
            // its default of 1.
            spawn.GuildId = packet.ReadUInt32();
            spawn.GuildGrantName = packet.ReadName();
            packet.ReadUInt32Array(3);
            spawn.GuildWarFlag = packet.ReadUInt8();
            spawn.SiegePost = packet.ReadUInt8();
        }
        if (spawn.InteractMode == KeepsStall)
        {
            spawn.StallName = packet.ReadName();
            spawn.StallDecoration = packet.ReadUInt32();
        }
        spawn.ChangeSeconds = packet.ReadUInt8();
        spawn.PkFlag = packet.ReadUInt8();
    }

    static void ReadWorn(Packet packet, GameData data, SpawnedObject spawn)
    {
        for (int left = packet.ReadUInt8(); left > 0; left--)
        {
            var id = packet.ReadUInt32();
            var type = data.Items?.Get(id)?.Type ?? throw new FormatException($"Unknown equipped item {id}");
            spawn.Equipment.Add(id);
            // Anything but equipment has no plus byte.
            if (!type.IsEquipment)
                continue;
            // The byte is read before Kept is asked, so it is consumed even when the plus is not
            // stored. A plus of 0 adds no entry.
            if (packet.ReadUInt8() is > 0 and var plus && WornPlus.Kept(type))
                spawn.EquipmentPlus[id] = plus;
            // With more than one suit in the list, the last decides.
            if (JobSuitRules.IsSuit(type))
                spawn.JobState = JobSuitRules.FromSuit(type);
        }
    }

    static void ReadAvatars(Packet packet, GameData data, SpawnedObject spawn)
    {
        for (int left = packet.ReadUInt8(); left > 0; left--)
        {
            var id = packet.ReadUInt32();
            var type = data.Items?.Get(id)?.Type ?? throw new FormatException($"Unknown avatar item {id}");
            spawn.Avatars.Add(id);
            // Only these two kinds carry an extra byte; it is dropped to reach the next id.
            if (type is { IsEquipment: true, T3: 13 or 14 })
                packet.ReadUInt8();
        }
    }

    static void ReadMonster(Packet packet, GameData data, SpawnedObject spawn, TypeId type)
    {
        ReadTalker(packet, data, spawn);
        var rarity = packet.ReadUInt8();
        // One byte holds both: 0x35 gives Rarity 5 and MonsterMark 3.
        spawn.Rarity = (byte)(rarity & 15);
        spawn.MonsterMark = (byte)(rarity >> 4);
        if (type.T4 is 2 or 3)
            spawn.Appearance = packet.ReadUInt8();
    }

    static void ReadCos(Packet packet, GameData data, SpawnedObject spawn, int kind)
    {
        ReadCreature(packet, data, spawn);
        var flags = packet.ReadUInt8();
        if ((flags & 1) != 0)
            packet.ReadAscii();
        // The inner read takes the length, the outer one skips that many bytes.
        if ((flags & 2) != 0)
            packet.ReadUInt8Array(packet.ReadUInt8());
        // A horse's record ends here, so its owner fields keep their defaults.
        if (kind == Horse)
            return;
        // After the owner's name the kinds differ: a transport adds job and PvP state, a pickup
        // pet only job state, a mercenary both and 4 bytes more, a captured monster nothing. Kinds
        // outside 2 to 6 have just the owner's id.
        if (kind is >= Transport and <= CapturedMonster)
        {
            if (kind is AttackPet or PickupPet)
                spawn.Name = packet.ReadName();
            spawn.OwnerName = packet.ReadName();
            if (kind != CapturedMonster)
                spawn.OwnerJobState = packet.ReadUInt8();
            if (kind is not (CapturedMonster or PickupPet))
                spawn.PvpState = packet.ReadUInt8();
            if (kind == Mercenary)
                packet.ReadUInt32();
        }
        spawn.OwnerUniqueId = packet.ReadUInt32();
    }

    static void ReadGuard(Packet packet, GameData data, SpawnedObject spawn)
    {
        ReadTalker(packet, data, spawn);
        spawn.GuildId = packet.ReadUInt32();
        spawn.OwnerName = spawn.GuildName = packet.ReadName();
    }

    static void ReadStructure(Packet packet, GameData data, SpawnedObject spawn, TypeId type)
    {
        // Read ahead of the common part, whose health value, if there is one, replaces it in
        // ReadTalker.
        spawn.ShownHp = packet.ReadUInt32();
        spawn.StructureZone = packet.ReadUInt32();
        spawn.StructureState = packet.ReadUInt16();
        ReadTalker(packet, data, spawn);
        if (type.T4 != Headquarters)
            return;
        spawn.GuildId = packet.ReadUInt32();
        // Without a guild no name follows, and both names stay null.
        if (spawn.GuildId != 0)
            spawn.OwnerName = spawn.GuildName = packet.ReadName();
    }

    static void ReadCreature(Packet packet, GameData data, SpawnedObject spawn)
    {
        ReadPlace(packet, spawn);
        spawn.Movement = CharacterDataReader.ReadMovement(packet, withWalkFlag: true);
        spawn.LifeState = packet.ReadUInt8();
        packet.ReadUInt8();
        spawn.MotionState = packet.ReadUInt8();
        spawn.BodyState = packet.ReadUInt8();
        spawn.WalkSpeed = packet.ReadSingle();
        spawn.RunSpeed = packet.ReadSingle();
        spawn.SkillSpeedPercent = packet.ReadSingle();
        // Other creatures' buffs come without time left, so their Duration is 0.
        ReadBuffs(packet, data, spawn.Buffs, own: false);
    }

    /// <summary>A creature that one may talk to, with what it shows of itself.</summary>
    static void ReadTalker(Packet packet, GameData data, SpawnedObject spawn)
    {
        const byte form = 2, health = 1;

        ReadCreature(packet, data, spawn);
        var flags = packet.ReadUInt8();
        // Each bit announces its own part, in this order. Flags of 5 mean a name, no byte array,
        // then the 5 bytes of kind and value.
        if ((flags & 1) != 0)
            spawn.Name = packet.ReadName();
        if ((flags & 2) != 0)
            packet.ReadUInt8Array(packet.ReadUInt8());
        if ((flags & 4) == 0)
            return;
        var kind = packet.ReadUInt8();
        // Read whatever the kind is, so that an unknown one is passed over without shifting the
        // rest.
        var value = packet.ReadUInt32();
        if (kind == form)
            spawn.Form = ModelChange.FormOf((int)value);
        else if (kind == health)
            spawn.ShownHp = value;
    }
}
