/*
 * Reads the packet block that fills a new MyCharacter, section by section in the order of the
 * wire. Fields are found only by reading what stands before them, so each section must consume
 * exactly its own bytes or all later ones go wrong. Items and buffs need the game data to know
 * their length. An unreadable item ends the reading, while unreadable buffs are skipped by
 * searching for the character's name. ReadMovement also serves callers that have only a movement
 * to read.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>
/// Reads the block that describes the player's character. Its length depends on the items and skills in the game files,
/// so files that are older than the server end in a <see cref="FormatException"/> that says so.
/// </summary>
public static class CharacterDataReader
{
    /// <summary>Further rows are read past.</summary>
    public const int CollectionBookMaxRows = 4096;

    /// <summary>
    /// A collection row is three 32-bit numbers. The other constant is the number of bytes that the
    /// search for the name skips for each announced buff.
    /// </summary>
    const int CollectionRowBytes = 12, LeastBuffBytes = 4;
    const byte ListEnd = 2, KnownHotkeyVersion = 7;

    /// <param name="expectedName">Finds the place to read on when a buff is unknown.</param>
    public static MyCharacter Read(Packet packet, GameData data, string? expectedName)
    {
        var me = new MyCharacter();
        // The order of these calls is the order of the packet and can't be changed. ReadOwnBuffs
        // in particular must stop right before the name, with which ReadStanding begins.
        ReadGrowth(packet, me);
        me.InventorySize = packet.ReadUInt8();
        ReadSlots(packet, data, me.Inventory, "inventory");
        me.AvatarSize = packet.ReadUInt8();
        ReadSlots(packet, data, me.Avatars, "avatar inventory");
        ReadMasteriesAndSkills(packet, me);
        ReadQuests(packet, me);
        ReadCollectionBook(packet, me);
        ReadPlace(packet, me);
        ReadOwnBuffs(packet, data, me, expectedName);
        ReadStanding(packet, me);
        ReadSettings(packet, me);
        return me;
    }

    /// <param name="withWalkFlag">Some packets leave the flag out.</param>
    public static Movement ReadMovement(Packet packet, bool withWalkFlag)
    {
        var movement = new Movement { HasDestination = packet.ReadUInt8() != 0 };
        if (withWalkFlag)
            movement.WalkFlag = packet.ReadUInt8();
        // Without a destination only the facing follows, and the destination fields keep their
        // zeros.
        if (!movement.HasDestination)
        {
            movement.AngleSource = packet.ReadUInt8();
            movement.Angle = packet.ReadUInt16();
            return movement;
        }
        movement.DestRegion = packet.ReadUInt16();
        // The region comes first because it decides the width of the coordinates: three 32-bit
        // numbers in a dungeon, 12 bytes, and three 16-bit ones elsewhere, 6 bytes.
        var isDungeon = (movement.DestRegion & Position.DungeonBit) != 0;
        movement.DestX = isDungeon ? packet.ReadInt32() : packet.ReadInt16();
        movement.DestY = isDungeon ? packet.ReadInt32() : packet.ReadInt16();
        movement.DestZ = isDungeon ? packet.ReadInt32() : packet.ReadInt16();
        return movement;
    }

    static void ReadGrowth(Packet packet, MyCharacter me)
    {
        me.ServerTime = packet.ReadUInt32();
        // Taken right beside the server's time, since MyCharacter.SecondsSince counts from this
        // moment.
        me.ServerTimeAt = ServerClock.Monotonic();
        me.RefObjId = packet.ReadUInt32();
        me.Scale = packet.ReadUInt8();
        me.Level = packet.ReadUInt8();
        me.MaxLevel = packet.ReadUInt8();
        me.Exp = packet.ReadUInt64();
        me.SkillExp = packet.ReadUInt32();
        me.Gold = packet.ReadUInt64();
        me.SkillPoints = packet.ReadUInt32();
        me.StatPoints = packet.ReadUInt16();
        me.VuveCount = packet.ReadUInt8();
        me.GatheredExp = packet.ReadUInt32();
        me.Hp = packet.ReadUInt32();
        me.Mp = packet.ReadUInt32();
        me.AutoInvestExp = packet.ReadUInt8();
        me.DailyPk = packet.ReadUInt8();
        me.TotalPk = packet.ReadUInt16();
        me.PkPenalty = packet.ReadUInt32();
        me.VuveLevel = packet.ReadUInt8();
        me.FreePvp = packet.ReadUInt8();
    }

    static void ReadSlots(Packet packet, GameData data, List<SlotItem> items, string what)
    {
        for (int left = packet.ReadUInt8(); left > 0; left--)
        {
            // Read outside the try, so that the message of a failure can name the slot.
            var slot = packet.ReadUInt8();
            try
            {
                items.Add(new(slot, ItemReader.Read(packet, data)));
            }
            catch (FormatException failure)
            {
                // Reading can't go on after a bad item, as its end is unknown. The new exception
                // adds which list and slot failed and keeps the first one as its cause.
                throw new FormatException($"{what} slot {slot}: {failure.Message}", failure);
            }
        }
    }

    static void ReadMasteriesAndSkills(Packet packet, MyCharacter me)
    {
        packet.ReadUInt8();
        // A byte stands before each entry, and only the value 2 ends the list; any other announces
        // one more. The id is read before the level, and an id that comes twice keeps the later
        // level.
        while (packet.ReadUInt8() != ListEnd)
            me.Masteries[packet.ReadUInt32()] = packet.ReadUInt8();
        packet.ReadUInt8();
        while (packet.ReadUInt8() != ListEnd)
        {
            me.Skills.Add(packet.ReadUInt32());
            packet.ReadUInt8();
        }
    }

    static void ReadQuests(Packet packet, MyCharacter me)
    {
        me.CompletedQuests.AddRange(packet.ReadUInt32Array(packet.ReadUInt16()));
        // The quest's id is read here and handed on, so ReadProgress starts behind it.
        for (int left = packet.ReadUInt8(); left > 0; left--)
            me.ActiveQuests.Add(QuestProtocol.ReadProgress(packet, packet.ReadUInt32()));
        for (int left = packet.ReadUInt8(); left > 0; left--)
            me.QuestMarks.Add(QuestProtocol.ReadMark(packet));
    }

    static void ReadCollectionBook(Packet packet, MyCharacter me)
    {
        var count = packet.ReadUInt32();
        // Checked before the loop, so that a nonsensical count fails at once. With 120 bytes left,
        // 10 rows pass and 11 throw. Dividing the rest avoids a product that might overflow.
        if (count > packet.RemainingRead() / CollectionRowBytes)
            throw new FormatException($"collection book of {count} rows");
        for (var i = 0; i < count; i++)
        {
            var row = (packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt32());
            // Rows beyond the limit are dropped only after they were read, which keeps the packet
            // in step for ReadPlace.
            if (i < CollectionBookMaxRows)
                me.CollectionSlots.Add(row);
        }
    }

    static void ReadPlace(Packet packet, MyCharacter me)
    {
        me.UniqueId = packet.ReadUInt32();
        me.Position = new(packet.ReadUInt16(), packet.ReadSingle(), packet.ReadSingle(), packet.ReadSingle());
        if (!me.Position.IsFinite)
            throw new FormatException("the character stands nowhere");
        me.Angle = packet.ReadUInt16();
        me.Movement = ReadMovement(packet, withWalkFlag: true);
        me.LifeState = packet.ReadUInt8();
        me.State627 = packet.ReadUInt8();
        me.MotionState = packet.ReadUInt8();
        me.State1136 = packet.ReadUInt8();
        me.WalkSpeed = packet.ReadSingle();
        me.RunSpeed = packet.ReadSingle();
        me.VuveSpeed = packet.ReadSingle();
    }

    /// <summary>Past buffs that the game files don't know, reading goes on at the character's name.</summary>
    static void ReadOwnBuffs(Packet packet, GameData data, MyCharacter me, string? expectedName)
    {
        // Moving by 0 only tells the position, to which a failed attempt returns.
        var start = packet.SeekRead(0, SeekOrigin.Current);
        try
        {
            SpawnReader.ReadBuffs(packet, data, me.Buffs, own: true);
            me.BuffCount = (byte)me.Buffs.Count;
            return;
        }
        catch (FormatException)
        {
            // The failed attempt may have added some buffs and moved on in the packet. Both are
            // undone before the count is read again.
            me.Buffs.Clear();
            packet.SeekRead(start, SeekOrigin.Begin);
        }
        me.BuffCount = packet.ReadUInt8();
        if (string.IsNullOrEmpty(expectedName))
            throw new FormatException("buffs present and no expected name to anchor on");

        var name = ZyrText.CodePage(ZyrText.PlayerTextCodePage).GetBytes(expectedName);
        // The name as it stands in the packet: its length in two bytes, low byte first, then its
        // bytes. A name of three bytes starts with 3, 0. The length makes a chance match within
        // the buffs less likely.
        byte[] anchor = [(byte)name.Length, (byte)(name.Length >> 8), .. name];
        var from = (int)packet.SeekRead(0, SeekOrigin.Current);
        var rest = packet.GetBytes().AsSpan(from);
        // With 3 buffs the search starts 12 bytes on. The limit keeps the slice within the packet
        // when the count promises more than is left.
        var least = Math.Min(me.BuffCount * LeastBuffBytes, rest.Length);
        var at = rest[least..].IndexOf(anchor);
        if (at < 0)
            throw new FormatException($"could not find the character name after {me.BuffCount} buffs");
        // Takes all bytes before the anchor, the skipped ones included, and leaves the reader at
        // the name's length.
        me.BuffBytes = packet.ReadUInt8Array(least + at);
    }

    static void ReadStanding(Packet packet, MyCharacter me)
    {
        me.Name = packet.ReadName();
        me.JobAlias = packet.ReadName();
        me.JobType = packet.ReadUInt8();
        me.JobLevel = packet.ReadUInt8();
        me.JobExp = packet.ReadUInt32();
        me.JobContribution = packet.ReadUInt32();
        me.JobReward = packet.ReadUInt32();
        me.PvpState = packet.ReadUInt8();
        me.TransportFlag = packet.ReadUInt8();
        me.InCombat = packet.ReadUInt8();
        // The id is in the packet only when the flag is exactly 1.
        if (me.TransportFlag == 1)
            me.TransportUniqueId = packet.ReadUInt32();
        me.PkFlag = packet.ReadUInt8();
    }

    static void ReadSettings(Packet packet, MyCharacter me)
    {
        me.GuideFlags = packet.ReadUInt64();
        me.AccountJid = packet.ReadUInt32();
        me.AccountFlags = packet.ReadUInt8();
        me.HotkeyVersion = packet.ReadUInt8();
        for (int left = packet.ReadUInt8(); left > 0; left--)
        {
            var hotkey = new Hotkey(packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt32());
            // Hotkeys of other versions are read and dropped, so that the settings behind them are
            // still found.
            if (me.HotkeyVersion == KnownHotkeyVersion)
                me.Hotkeys.Add(hotkey);
        }
        me.AutoPotion = AutoPotionProtocol.ReadCharacterBlock(packet);
        me.BlockedWhispers.AddRange(packet.ReadAsciiArray(packet.ReadUInt8()));
        me.WorldId = packet.ReadUInt32();
        me.Events.AddRange(packet.ReadUInt32Array(packet.ReadUInt8()));
        // Tail stays null when nothing is left over.
        if (packet.RemainingRead() > 0)
            me.Tail = packet.ReadUInt8Array(packet.RemainingRead());
    }
}
