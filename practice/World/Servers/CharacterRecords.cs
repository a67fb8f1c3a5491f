/*
 * Writes characters and their things into packets, for the lobby and for the world. List gives the
 * lobby an entry for each character of an account; SendWorld cuts the long block that World builds
 * into pieces, and Stats holds values reckoned from clothes, blessings and skills. The other
 * writers add their part to a packet that the caller has begun. Fields carry no names, so their
 * order and width are the agreement with the reader: one left out or added shifts all that
 * follows. Optional parts are announced by a count, flag or mark, or follow from the item's type.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Characters as the lobby lists them and as the world describes them to their player.</summary>
public static class CharacterRecords
{
    /// <summary>
    /// Masteries and skills have no count: each entry begins with 1, and this byte in the place of
    /// the next 1 ends the list.
    /// </summary>
    const byte EndOfList = 2;
    const byte AvatarSlots = 5;

    /// <summary>How long a spirit helps: it is rested whenever its owner comes.</summary>
    const uint SpiritSeconds = 24 * 60 * 60;

    // At first, everybody has learned the same.
    internal static readonly uint[] Masteries = [Names.Masteries.Blades, Names.Masteries.Mending, Names.Masteries.Bows, Names.Masteries.Embers, Names.Masteries.Staves];

    internal static readonly uint[] Skills =
    [
        Names.Skills.Slash, Names.Skills.Whirl, Names.Skills.Arrow, Names.Skills.Ember, Names.Skills.Guard, Names.Skills.Mend, Names.Skills.Haste, Names.Skills.Stride,
    ];

    public static Packet List(PracticeAccount account)
    {
        var answer = new Packet(0xB007);
        answer.WriteUInt8Array([2, 1]);
        answer.WriteUInt8(account.Characters.Count);
        foreach (var character in account.Characters)
        {
            answer.WriteUInt32(character.Body);
            answer.WriteAscii(character.Name);
            answer.WriteUInt8(character.Scale);
            answer.WriteUInt8(character.Level);
            answer.WriteUInt64(character.Experience);
            answer.WriteUInt16(character.Strength);
            answer.WriteUInt16(character.Intellect);
            answer.WriteUInt16(character.FreePoints);
            answer.WriteUInt32(character.Health);
            answer.WriteUInt32(character.Mana);
            // The flag says whether the minutes follow; without it, they would be read as the next
            // fields.
            answer.WriteUInt8(character.DeletedAt is not null);
            if (character.DeletedAt is not null)
                answer.WriteUInt32(character.MinutesLeft);
            answer.WriteUInt8(0); // rank in a guild
            answer.WriteUInt8(character.GuildToRename is not null);
            if (character.GuildToRename is { } guild)
                answer.WriteAscii(guild);
            answer.WriteUInt8(0); // rank in an academy
            WriteWorn(answer, character, inLobby: true);
            WriteCostumes(answer, character);
        }
        return answer;
    }

    /// <summary>Describes a character who enters the world, in several packets.</summary>
    public static void SendWorld(ServerClient client, PracticeCharacter character)
    {
        // The block is cut without regard to its fields, so a number can lie across two pieces,
        // and only all pieces between begin and end, in order, give it back. 1,230 bytes go as
        // 500, 500 and 230.
        const int pieceBytes = 500;

        client.Send(WorldProtocol.CharacterDataBegin);
        foreach (var piece in World(character).Chunk(pieceBytes))
            client.Send(WorldProtocol.CharacterData, piece);
        client.Send(WorldProtocol.CharacterDataEnd);
    }

    /// <summary>A character's description in one piece. Most of it is nothing yet.</summary>
    public static byte[] World(PracticeCharacter character)
    {
        var block = new Packet(0x3013);
        block.WriteUInt32(PackedNow());
        block.WriteUInt32(character.Body);
        block.WriteUInt8Array([character.Scale, character.Level, character.Level]);
        block.WriteUInt64(character.Experience);
        block.WriteUInt32(character.SkillExperience);
        block.WriteUInt64(character.Belongings.Gold);
        block.WriteUInt32(character.SkillPoints);
        block.WriteUInt16(character.FreePoints);
        block.WriteUInt8(character.Anger);
        block.WriteUInt32(0);
        block.WriteUInt32(character.Health);
        block.WriteUInt32(character.Mana);
        block.WriteUInt8(character.Marks);
        block.WriteUInt8Array(new byte[8]); // murders, titles
        block.WriteUInt8(character.Cape);

        // The size of the bag, then the number of places written; each thing comes with its slot,
        // as its position in the list doesn't tell it.
        block.WriteUInt8(Belongings.Size);
        block.WriteUInt8(character.Belongings.Places.Count);
        foreach (var (slot, goods) in character.Belongings.Places)
        {
            block.WriteUInt8(slot);
            WriteGoods(block, goods);
        }
        block.WriteUInt8Array([AvatarSlots, (byte)character.Belongings.Avatars.Count]);
        foreach (var (slot, goods) in character.Belongings.Avatars)
        {
            block.WriteUInt8(slot);
            WriteGoods(block, goods);
        }

        // After this byte, two masteries become 1, id, level, 1, id, level, 2; somebody without
        // any gets just the 2.
        block.WriteUInt8(0);
        foreach (var (mastery, level) in character.Masteries)
        {
            block.WriteUInt8(1);
            block.WriteUInt32(mastery);
            block.WriteUInt8(level);
        }
        block.WriteUInt8Array([EndOfList, 0]);
        foreach (var skill in character.Skills)
        {
            block.WriteUInt8(1);
            block.WriteUInt32(skill);
            block.WriteUInt8(1);
        }
        block.WriteUInt8(EndOfList);
        // Both write their own part into the same block, so they have to come exactly here,
        // between the skills and the character's id.
        character.Errands.Write(block);
        KeepsakeAnswers.Write(block, character);

        block.WriteUInt32(character.Id);
        var place = character.Walk.Place;
        block.WriteUInt16(place.Region);
        block.WriteSingleArray<float>([place.X, place.Y, place.Z]);
        block.WriteUInt16(character.Walk.Angle);
        block.WriteUInt8Array([0, 1, 0]); // stands: no destination, walk flag, angle
        block.WriteUInt16(character.Walk.Angle);
        block.WriteUInt8Array([character.IsDead ? (byte)2 : (byte)1, 0, 0, character.Rages ? (byte)1 : (byte)0]);
        block.WriteSingleArray<float>([character.Walk.WalkSpeed, character.Walk.RunSpeed, 100]); // speeds; the last in percent, of casting
        WriteBlessings(block, character, own: true);

        block.WriteAscii(character.Name);
        block.WriteAscii(character.Work.Alias);
        block.WriteUInt8Array([character.Work.Job, character.Work.Now.Level]);
        block.WriteUInt32Array<uint>([character.Work.Now.Experience, 0, character.Work.Reward]);
        // The middle byte announces the mount's id, which follows only for a rider.
        block.WriteUInt8Array([0, character.Rides == null ? (byte)0 : (byte)1, 0]); // fights nobody
        if (character.Rides is { } mount)
            block.WriteUInt32(mount.Id);
        block.WriteUInt8(character.Team);
        block.WriteUInt64(character.GuidePages);
        block.WriteUInt32(1); // account
        block.WriteUInt8(character.IsGameMaster);
        character.QuickPlaces.Write(block);
        // Goes out without a length, unlike the blocked names after it, so its number of bytes
        // must not change.
        block.WriteUInt8Array(character.AutoPotion);
        block.WriteUInt8(character.Known.Blocked.Count);
        foreach (var name in character.Known.Blocked)
            block.WriteAscii(name);
        block.WriteUInt32(MyCharacter.MainWorld);
        block.WriteUInt8(0); // events
        return block.GetBytes();
    }

    public static Packet Stats(PracticeCharacter character)
    {
        var stats = new Packet(0x303D);
        // Each blessing's skill is traced back with First to recognise Guard at whatever level it
        // was given. Without one, FirstOrDefault gives 0, and the defences below get no addition.
        var guard = character.Blessings.Keys.Where(static skill => Names.Skills.First(skill) == Names.Skills.Guard).Select(Names.Skills.LevelOf).FirstOrDefault();
        stats.WriteUInt32Array<int>([Sum(ItemStat.PhyAttackMin), Sum(ItemStat.PhyAttackMax), Sum(ItemStat.MagAttackMin), Sum(ItemStat.MagAttackMax)]);
        stats.WriteUInt16Array<int>([Sum(ItemStat.PhyDefense) + (guard > 0 ? SkillTables.GuardDefence(guard) : 0), Sum(ItemStat.MagDefense) + (guard > 0 ? SkillTables.GuardMagicDefence(guard) : 0),
            Sum(ItemStat.AttackRate) + SkillTables.EyeHits * character.LevelOf(Names.Skills.Eye), Sum(ItemStat.Parry) + SkillTables.FootingParries * character.LevelOf(Names.Skills.Footing)]);
        stats.WriteUInt32Array<uint>([character.MostHealth, character.MostMana]);
        stats.WriteUInt16Array<int>([character.FullStrength, character.FullIntellect]);
        return stats;

        // Adds up first and rounds once: three pieces with 0.4 each give 1, where rounding each
        // would give 0. An exact half goes to the even number, 12.5 to 12.
        int Sum(ItemStat stat) => (int)MathF.Round(character.Belongings.Worn.Sum(each => each.Value.Stats is { } has ? has[stat] : 0));
    }

    /// <summary>The clothes and weapons that others see, with their plus. In the lobby arrows have one, too.</summary>
    public static void WriteWorn(Packet packet, PracticeCharacter character, bool inLobby = false)
    {
        packet.WriteUInt8(character.Belongings.Worn.Count());
        foreach (var (_, goods) in character.Belongings.Worn)
        {
            packet.WriteUInt32(goods.Item);
            // Outside the lobby, arrows are counted above but written as the item alone; a plus
            // behind them would be read as the start of the next item.
            if (inLobby || goods.Type.IsEquipment)
                packet.WriteUInt8(goods.Plus);
        }
    }

    static void WriteCostumes(Packet packet, PracticeCharacter character)
    {
        packet.WriteUInt8(character.Belongings.Avatars.Count);
        foreach (var (_, goods) in character.Belongings.Avatars)
        {
            packet.WriteUInt32(goods.Item);
            packet.WriteUInt8(goods.Plus);
        }
    }

    /// <summary>The blessings that he has; only he himself learns how long they last.</summary>
    public static void WriteBlessings(Packet packet, PracticeCharacter character, bool own)
    {
        packet.WriteUInt8(character.Blessings.Count);
        foreach (var (skill, (token, ends)) in character.Blessings)
        {
            packet.WriteUInt32Array<uint>([skill, token]);
            // A blessing that has ended but is still listed would give a negative time; it is told
            // as 1 millisecond instead.
            if (own)
                packet.WriteUInt32((uint)Math.Max(1, (ends - ServerTime.UtcNow).TotalMilliseconds));
            if (skill == Names.Skills.Bond)
                packet.WriteUInt8(0); // somebody else gave it
        }
    }

    /// <summary>Things as a bag holds them.</summary>
    public static void WriteGoods(Packet packet, Goods goods)
    {
        // The item's type decides the layout after these two numbers: cos items, then things with
        // a count, then equipment. The first two end with a return, since the next layout would
        // otherwise be written behind them.
        packet.WriteUInt32(0); // not rented
        packet.WriteUInt32(goods.Item);
        if (goods.Type.IsCosItem)
        {
            // The cube counts as a cos item too and is sorted out before the pet's fields. An
            // empty one is told as uint.MaxValue.
            if (goods.Item == Names.Objects.ElixirCube)
            {
                packet.WriteUInt32(goods.Inside ?? uint.MaxValue);
                return;
            }
            if (goods.Pet == 0)
            {
                packet.WriteUInt8(1); // nobody has called it yet
                return;
            }
            packet.WriteUInt8(goods.Pet);
            packet.WriteUInt32(goods.Item == Names.Objects.Acorns ? Names.Objects.Piglet : Names.Objects.TameWolf);
            packet.WriteAscii("");
            if (goods.Item == Names.Objects.Acorns)
                packet.WriteUInt32((uint)PetAnswers.RentLasts.TotalSeconds);
            packet.WriteUInt8(0); // knows nothing beside
            return;
        }
        if (!goods.Type.IsEquipment)
        {
            packet.WriteUInt16(goods.Count);
            // These three checks don't exclude each other: each adds its own bytes behind the
            // count, in this order.
            if (ReinforceRules.IsAttributeStone(goods.Type) || goods.Type is { T3: 11, T4: 1 })
                packet.WriteUInt8(0); // changes nothing beside
            if (GachaRules.IsResultCard(goods.Type))
                WriteOptions(packet, goods);
            if (SpecialtyTrade.IsTradeGood(goods.Type))
                packet.WriteAscii(""); // nobody's in particular
            return;
        }
        packet.WriteUInt8(goods.Plus);
        packet.WriteUInt64(goods.Make);
        // A spirit has seconds in the place of durability: 24 * 60 * 60 = 86,400 while its wear is
        // 0, and otherwise 0.
        packet.WriteUInt32(ItemSlotRules.IsDevilSpirit(goods.Type) ? goods.Wear == 0 ? SpiritSeconds : 0 : goods.Durability);
        WriteOptions(packet, goods);
        // Null is an empty socket, while 0 is a filled one. Only filled ones are counted and
        // written, each with its number: if the first of two is empty, the count is 1 and the
        // socket's number is 1, as Index starts at 0.
        packet.WriteUInt8Array([ItemBinding.Socket, (byte)goods.Sockets.Count(static stone => stone != null)]);
        foreach (var (socket, stone) in goods.Sockets.Index().Where(static socket => socket.Item != null))
        {
            packet.WriteUInt8(socket);
            // A stone of 0 goes out as two zeros, any other as Guard with the stone's value.
            packet.WriteUInt32Array([stone == 0 ? 0 : Names.Skills.Guard, stone!.Value]);
        }
        packet.WriteUInt8Array([ItemBinding.AdvancedElixir, goods.HighElixir != 0 ? (byte)1 : (byte)0]);
        if (goods.HighElixir != 0)
        {
            packet.WriteUInt8(0);
            packet.WriteUInt32Array([goods.HighElixir, AlchemyAnswers.HighPlus]);
        }
    }

    /// <summary>
    /// Missing options and an empty list look the same to the reader: a count of 0 and nothing
    /// behind it.
    /// </summary>
    public static void WriteOptions(Packet packet, Goods goods)
    {
        packet.WriteUInt8(goods.Options?.Count ?? 0);
        foreach (var (option, value) in goods.Options ?? new Dictionary<uint, uint>())
            packet.WriteUInt32Array([option, value]);
    }

    // From the lowest bit: years since 2000 (6), month (4), day (5), hour (5), minute (6), second (6).
    public static uint PackedNow()
    {
        // Only the seconds need the cast before the shift: 32 << 26 = 2,147,483,648 is already
        // past int's range, while the largest minute, 59 << 20, fits. Six bits hold years up to
        // 63, so 2063 is the last.
        var now = DateTime.Now;
        return (uint)(now.Year - 2000 | now.Month << 6 | now.Day << 10 | now.Hour << 15 | now.Minute << 20) | (uint)now.Second << 26;
    }
}
