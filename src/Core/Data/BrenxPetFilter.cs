using System.Runtime.CompilerServices;

namespace ZyrMobile.Data;

/// <summary>What pets that pick things up may take: a box to tick for each kind of item.</summary>
public sealed class BrenxPetFilter
{
    public const int Count = 76, Degrees = 16, DefaultMaxDegree = 16;

    // Boxes of the first page. The pet picks up at all; also what was dropped for others; and whole groups.
    public const int Grab = 0, OthersItems = 1, Gold = 2, Equipment = 3, Alchemy = 4, Others = 5;

    /// <summary>Sealed equipment, whatever else is ticked.</summary>
    public const int Sox = 6;

    /// <summary>Add a degree from 1 on.</summary>
    public const int EquipmentDegree = 6, AlchemyDegree = 34;

    public const int ChWeapon = 23, ChArmor = 24, ChProtector = 25, ChGarment = 26, ChAccessory = 27,
        EuWeapon = 28, EuHeavy = 29, EuLight = 30, EuRobe = 31, EuAccessory = 32, Female = 33, Male = 34;

    public const int ElixirWeapon = 51, ElixirProtector = 52, ElixirAccessory = 53, ElixirShield = 54, Materials = 55,
        AttrTablets = 56, MagTablets = 57, PotionTablets = 58, AttrStones = 59, MagStones = 60;

    public const int HpPotions = 61, MpPotions = 62, VigorPotions = 63, HpGrains = 64, MpGrains = 65, VigorGrains = 66, UniversalPills = 67,
        ReturnScrolls = 68, Arrows = 69, Bolts = 70, OtherItems = 71, VivezAda = 72, Coins = 73, QuestItems = 74, Keys = 75;

    public const int FileSize = 100;

    // Older files lack some boxes, which these bytes tell.
    const int FileOurs = 98, FileMark = 99;
    const byte FileOursValue = 2;

    /// <summary>Which box each byte of the file holds.</summary>
    static ReadOnlySpan<byte> FileToBytes =>
    [
        0, 1, 2, 3, 5, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 23, 24, 25, 26, 27, 28, 29, 30, 31, 32, 33, 34, 35, 36, 37, 38, 39, 40, 41, 42, 43,
        44, 45, 46, 51, 52, 53, 54, 55, 56, 57, 59, 60, 61, 62, 63, 64, 65, 66, 67, 68, 69, 70, 71, 19, 20, 47, 48, 6, 21, 49, 22, 50, 58, 4, 72, 73, 74, 75,
    ];

    /// <summary>Kinds that only their names tell.</summary>
    static readonly (string Part, int Box)[] NamedKinds =
        [("_MALL_GACHA_CARD", VivezAda), ("_ETC_SD_TOKEN_", Coins), ("_QNO_", QuestItems), ("_TREASUREBOX_", Keys)];

    readonly byte[] boxes = new byte[Count];

    /// <summary>What to do with a drop; nothing is known of the first.</summary>
    public enum Verdict : byte { Unknown, Skip, Pick, PickNow }

    [IndexerName("Box")]
    public bool this[int box]
    {
        get => box is >= 0 and < Count && boxes[box] != 0;
        set
        {
            if (box is >= 0 and < Count)
                boxes[box] = value ? (byte)1 : (byte)0;
        }
    }

    /// <summary>Short files count as if zeros followed.</summary>
    public static BrenxPetFilter FromFile(ReadOnlySpan<byte> bytes)
    {
        var filter = new BrenxPetFilter();
        if (bytes.IsEmpty)
            return filter;
        Span<byte> file = stackalloc byte[FileSize];
        file.Clear();
        bytes[..Math.Min(bytes.Length, FileSize)].CopyTo(file);
        for (var i = 0; i < Count; i++)
            filter.boxes[FileToBytes[i]] = file[i];
        if (file[FileMark] == 0)
            filter.boxes[Alchemy] = filter.boxes[Others];
        if (file[FileOurs] != FileOursValue)
            filter.boxes.AsSpan(VivezAda, Count - VivezAda).Fill(filter.boxes[OtherItems]);
        return filter;
    }

    public byte[] ToFile()
    {
        var file = new byte[FileSize];
        for (var i = 0; i < Count; i++)
            file[i] = boxes[FileToBytes[i]];
        (file[FileOurs], file[FileMark]) = (FileOursValue, 1);
        return file;
    }

    /// <summary>The server's setting of the highest degree that there is.</summary>
    public static int MaxDegreeOf(int setting) => (byte)setting;

    public Verdict Judge(in Item item, int maxDegree)
    {
        const int equipment = 1, other = 3, questItem = 9;

        if (item.Tid2 == equipment)
            return JudgeEquipment(item, maxDegree);
        var box = NamedKind(item.NameStrId);
        if (box == null && item.Tid2 == other)
        {
            if (item.Tid3 == questItem)
                box = QuestItems;
            else if (!TryBoxOf(item, maxDegree, out box))
                return Verdict.Skip;
        }
        return this[box ?? OtherItems] && (box != null || this[Others]) ? Verdict.Pick : Verdict.Skip;
    }

    static int? NamedKind(string name)
    {
        foreach (var (part, box) in NamedKinds)
            if (name.Contains(part, StringComparison.Ordinal))
                return box;
        return null;
    }

    /// <param name="box">Null for what has no box of its own.</param>
    /// <returns>False for what stays where it is, whatever its box says.</returns>
    bool TryBoxOf(in Item item, int maxDegree, out int? box)
    {
        const int gold = 5, elixir = 10, alchemy = 11;

        box = item.Tid3 == gold ? Gold : null;
        if (box != null)
            return true;
        if (!this[item.Tid3 is elixir or alchemy ? Alchemy : Others])
            return false;
        if (item.Tid3 == alchemy)
            return TryAlchemyBox(item, maxDegree, out box);
        box = (item.Tid3, item.Tid4) switch
        {
            // What heals a share instead of a number is a grain.
            (1, 1) => item.Param1 > 0 ? HpPotions : HpGrains,
            (1, 2) => item.Param3 > 0 ? MpPotions : MpGrains,
            (1, 3) => item.Param1 > 0 || item.Param3 > 0 ? VigorPotions : VigorGrains,
            (2, 6) => UniversalPills,
            (3, 1) => ReturnScrolls,
            (4, 1) => Arrows,
            (4, 2) => Bolts,
            // Elixirs name in their first parameter what they are for.
            (elixir, 1) => item.Param1 switch { 0x6000000 => ElixirWeapon, 0x1020300 => ElixirProtector, 0x5000000 => ElixirAccessory, 0x4000000 => ElixirShield, _ => null },
            _ => null,
        };
        return item.Tid3 != elixir || box != null;
    }

    bool TryAlchemyBox(in Item item, int maxDegree, out int? box)
    {
        const int magicStone = 1, attributeStone = 2, tablet = 3, material = 4, otherStone = 7;

        box = item.Tid4 switch
        {
            magicStone or otherStone => MagStones,
            attributeStone => AttrStones,
            tablet => item.CodeName.Contains("MAGICTABLET", StringComparison.Ordinal) ? MagTablets
                : item.CodeName.Contains("ATTRTABLET", StringComparison.Ordinal) ? AttrTablets
                : item.CodeName.Contains("POTIONTABLET", StringComparison.Ordinal) ? PotionTablets : null,
            material => Materials,
            _ => null,
        };
        return item.Tid4 is not (magicStone or attributeStone or tablet or otherStone)
            || box != null && item.ItemClass is >= 1 and <= Degrees && item.ItemClass <= maxDegree && this[AlchemyDegree + item.ItemClass];
    }

    Verdict JudgeEquipment(in Item item, int maxDegree)
    {
        if (!this[Equipment] || !(item.Rarity != 0 && this[Sox] || IsTicked(item, maxDegree)))
            return Verdict.Skip;
        return item.Rarity is 2 or 6 ? Verdict.PickNow : Verdict.Pick;
    }

    /// <summary>Whether degree, kind and gender are ticked.</summary>
    bool IsTicked(in Item item, int maxDegree)
    {
        const int classesInDegree = 3, chineseShield = 1, europeanShield = 2;
        const int chinese = 0, european = 1, both = 3; // countries

        var degree = (item.ItemClass + classesInDegree - 1) / classesInDegree;
        if (degree is < 1 or > Degrees || degree > maxDegree || !this[EquipmentDegree + degree])
            return false;
        return item.Tid3 switch
        {
            1 => Fits(ChGarment, item),
            2 => Fits(ChProtector, item),
            3 => Fits(ChArmor, item),
            4 => item.Tid4 switch { chineseShield => this[ChWeapon], europeanShield => this[EuWeapon], _ => false },
            5 => this[ChAccessory],
            6 => this[ChWeapon] && item.Country is chinese or both || this[EuWeapon] && item.Country is european or both,
            9 => Fits(EuRobe, item),
            10 => Fits(EuLight, item),
            11 => Fits(EuHeavy, item),
            12 => this[EuAccessory],
            _ => false,
        };
    }

    /// <summary>Clothes for everybody need both genders.</summary>
    bool Fits(int box, in Item item)
    {
        const byte female = 0, male = 1;
        return this[box] && (this[Female] || item.ReqGender == male) && (this[Male] || item.ReqGender == female);
    }

    /// <summary>What the filter looks at.</summary>
    /// <param name="Tid2">Its type's second level; the next two follow.</param>
    public readonly record struct Item(int Tid2, int Tid3, int Tid4, byte ItemClass, byte Rarity, int Country, byte ReqGender, int Param1, int Param3, string CodeName, string NameStrId)
    {
        public static Item Of(RefObject? row, ItemInfo? item)
        {
            var type = row?.Type ?? default;
            return new(type.T2, type.T3, type.T4, (byte)(item?.ItemClass ?? 0), row?.Rarity ?? 0, row?.Country ?? 0, (byte)(item?.Gender ?? 0),
                item?.Params[0] ?? 0, item?.Params[2] ?? 0, row?.CodeName ?? "", row?.NameStrId ?? "");
        }
    }
}
