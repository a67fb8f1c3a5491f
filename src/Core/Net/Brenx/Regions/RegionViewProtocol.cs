using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What a region changes about how the player sees others there.</summary>
public static class RegionViewProtocol
{
    public const ushort Opcode = 0xAA1A;

    /// <summary>Whose names stay visible where others' are hidden.</summary>
    public const byte ModeNone = 0, ModeSolo = 1, ModeParty = 2, ModeGuild = 3, ModeUnion = 4, ModeSameCape = 5;

    /// <summary>Colours of the capes that players put on to fight each other.</summary>
    public const byte CapeNone = 0, CapeRed = 1, CapeGray = 2, CapeBlue = 3, CapeWhite = 4, CapeYellow = 5;

    public const byte CameraFree = 0, CameraFixed = 1, CameraFixedHeight = 2;

    /// <summary>What stands in place of a hidden name.</summary>
    public const string HiddenNameSetting = "REGIONS_HIDDEN_NAMES_PLAYER_NAME", DefaultHiddenName = "Vzyrplus", PetName = "<Pet>";

    const int LeastBytes = 14;

    // Suits of the two sides.
    const byte NoSuit = 0, FirstSuit = 1, SecondSuit = 2, SuitsByCape = 5;

    // What everybody wears where the region hides others' equipment: women's and men's by degree, then shields and weapons.
    static readonly (uint Woman, uint Man)[] plainChArmour = [(1547, 791), (1619, 863), (1655, 899), (1691, 935), (1727, 971), (1763, 1007)];
    static readonly (uint Woman, uint Man)[] plainEuArmour = [(13651, 12139), (13723, 12211), (13759, 12247), (13795, 12283), (13831, 12319), (13867, 12355)];
    static readonly uint[] plainShield = [251, 11545];
    static readonly uint[] plainWeapon = [71, 107, 143, 179, 215, 10933, 10969, 11005, 11077, 11113, 11041, 10897, 11149, 11185];

    /// <summary>The rules of a region.</summary>
    /// <param name="HideNames">Hides names and guilds from those who are not on the same side.</param>
    /// <param name="HideNames2">Hides names only.</param>
    /// <param name="AfkHideMs">Not 0: others are out of sight while the player is away.</param>
    public readonly record struct View(ushort Region, ushort World, byte CombatMode, byte HideNames, byte HideNames2, byte Suits, byte OtherBuffsHide,
        byte OtherModelsHide, byte GuideOff, byte Camera, byte MacroOff, byte Last, uint AfkHideMs)
    {
        public byte NamesMode => HideNames != 0 ? HideNames : HideNames2;
        public bool NoSkillEffects => OtherBuffsHide != 0;
        public bool PlainModels => OtherModelsHide != 0;
        public bool GuidesHidden => GuideOff != 0;
        public bool MacroBlocked => MacroOff != 0;
        public byte CameraMode => Camera <= CameraFixedHeight ? Camera : CameraFree;
    }

    public static bool Read(Packet? packet, out View view)
    {
        view = default;
        if (packet == null || packet.RemainingRead() < LeastBytes)
            return false;
        view = new(packet.ReadUInt16(), packet.ReadUInt16(), packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8(),
            packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8(),
            packet.RemainingRead() >= sizeof(uint) ? packet.ReadUInt32() : 0);
        return true;
    }

    /// <summary>Whether somebody belongs to me under one of the modes.</summary>
    public static bool OnMySide(byte mode, bool inMyParty, bool sameGuild, bool inMyUnion, byte theirCape, byte myCape) => mode switch
    {
        ModeSolo => false,
        ModeParty => inMyParty,
        ModeGuild => sameGuild,
        ModeUnion => sameGuild || inMyUnion,
        ModeSameCape => theirCape != CapeYellow && theirCape == myCape,
        _ => true,
    };

    /// <summary>Which of two suits the region puts on somebody; 0 for his own clothes.</summary>
    public static byte SuitFor(byte suits, byte cape, bool ally) => suits switch
    {
        0 => NoSuit,
        < SuitsByCape => cape != CapeYellow ? NoSuit : ally ? FirstSuit : SecondSuit,
        SuitsByCape => cape switch { CapeRed => SecondSuit, CapeBlue => FirstSuit, _ => NoSuit },
        _ => NoSuit,
    };

    /// <summary>What shows in place of worn equipment; 0 for the thing itself.</summary>
    public static uint PlainItem(int typeId1, int typeId2, int typeId3, int typeId4, int itemClass, bool male)
    {
        const int equipment = 3, worn = 1, leastClass = 4;
        const int shield = 4, weapon = 6, firstWeapon = 2;

        if (typeId1 != equipment || typeId2 != worn || itemClass < leastClass)
            return 0;
        return typeId3 switch
        {
            >= 1 and <= 3 => Armour(plainChArmour),
            >= 9 and <= 11 => Armour(plainEuArmour),
            shield => plainShield.ElementAtOrDefault(typeId4 - 1),
            weapon => plainWeapon.ElementAtOrDefault(typeId4 - firstWeapon),
            _ => 0,
        };

        uint Armour((uint Woman, uint Man)[] rows) => rows.ElementAtOrDefault(typeId4 - 1) is var row && male ? row.Man : row.Woman;
    }
}
