using static ZyrMobile.Data.BrenxPetFilter;

namespace ZyrMobile.Stage.Game;

/// <summary>What stands where on the pages of the pets' filter, in desktop pixels from the window's corner. Keys follow <see cref="KeyStart"/>.</summary>
static class PetFilterPages
{
    public const string KeyStart = "BRENX_UI_PET_FILTER_";

    const int Left = 33, Right = 198, Plain = 130, Wide = 140;
    const int PageGeneral = 0, PageEquipment = 1, PageAlchemy = 2, PageOthers = 3;
    const int InRow = 8, DegreeStepX = 42, DegreeStepY = 22, DegreeWidth = 22;

    public static IReadOnlyList<(string Key, string English)> Tabs { get; } =
        [("GENERAL_TEXT", "General"), ("EQUIPMENTS_TEXT", "Equipment"), ("ALCHEMY_TEXT", "Alchemy"), ("OTHERS_TEXT", "Others")];

    public static IReadOnlyList<Header> Headers { get; } =
    [
        new(PageEquipment, Left, 117, "HEADER_DEGREE_TEXT", "Degree"),
        new(PageEquipment, Left, 181, "HEADER_CHINESE_TEXT", "Chinese"),
        new(PageEquipment, Right, 181, "HEADER_EUROPEAN_TEXT", "European"),
        new(PageEquipment, Left, 307, "HEADER_GENDER_TEXT", "Gender"),
        new(PageAlchemy, Left, 73, "HEADER_DEGREE_TEXT", "Degree"),
        new(PageAlchemy, Left, 137, "HEADER_ELIXIRS_TEXT", "Elixirs"),
        new(PageAlchemy, Right, 137, "HEADER_TABLETS_TEXT", "Tablets"),
        new(PageAlchemy, Left, 241, "MATERIALS_TEXT", "Materials"),
        new(PageAlchemy, Right, 241, "HEADER_STONES_TEXT", "Stones"),
        new(PageOthers, Left, 73, "HEADER_POTIONS_TEXT", "Potions and pills"),
        new(PageOthers, Left, 175, "HEADER_GRAINS_TEXT", "Grains"),
        new(PageOthers, Right, 73, "HEADER_EXPENDABLES_TEXT", "Expendables"),
        new(PageOthers, Right, 155, "HEADER_SPECIAL_TEXT", "Special"),
        new(PageOthers, Right, 217, "HEADER_OTHER_ITEMS_TEXT", "Other items"),
    ];

    public static IReadOnlyList<Option> Options { get; } =
    [
        new(PageGeneral, 35, 85, Grab, "GRAB_FUNCTION_TEXT", "Auto-pickup", Plain, "DESC_AUTOPICK_TEXT", "The pet picks up items on its own"),
        new(PageGeneral, 35, 131, OthersItems, "AUTHORITIES_ALL_ITEMS_TEXT", "Pick others' items", Plain, "DESC_AUTHORITY_TEXT", "Also items dropped for other players"),
        new(PageGeneral, 35, 177, Gold, "GOLD_TEXT", "Gold", Plain, "DESC_GOLD_TEXT", "Picks up gold"),
        new(PageGeneral, 35, 223, Equipment, "EQUIPMENTS_TEXT", "Equipment", Plain, "DESC_EQUIPMENT_TEXT", "Uses the choices of the Equipment tab"),
        new(PageGeneral, 35, 269, BrenxPetFilter.Alchemy, "ALCHEMY_TEXT", "Alchemy", Plain, "DESC_ALCHEMY_TEXT", "Uses the choices of the Alchemy tab"),
        new(PageGeneral, 35, 315, Others, "OTHERS_TEXT", "Others", Plain, "DESC_OTHER_TEXT", "Uses the choices of the Others tab"),

        new(PageEquipment, Left, 73, Sox, "PICK_ONLY_SOX_TEXT", "Always pick Seal items", 180, "DESC_ONLYSOX_TEXT", "Any Seal item, whatever the choices below"),
        .. DegreesAt(PageEquipment, 133, EquipmentDegree),
        new(PageEquipment, Left, 197, ChWeapon, "WEAPONS_TEXT", "Weapon", Plain),
        new(PageEquipment, Left, 217, ChArmor, "ARMOR_TEXT", "Armor", Plain),
        new(PageEquipment, Left, 237, ChProtector, "PROTECTOR_TEXT", "Protector", Plain),
        new(PageEquipment, Left, 257, ChGarment, "GARMENT_TEXT", "Garment", Plain),
        new(PageEquipment, Left, 277, ChAccessory, "ACCESSORY_TEXT", "Accessory", Plain),
        new(PageEquipment, Right, 197, EuWeapon, "WEAPONS_TEXT", "Weapon", Plain),
        new(PageEquipment, Right, 217, EuHeavy, "HEAVY_ARMOR_TEXT", "Heavy Armor", Plain),
        new(PageEquipment, Right, 237, EuLight, "LIGHT_ARMOR_TEXT", "Light Armor", Plain),
        new(PageEquipment, Right, 257, EuRobe, "ROBE_TEXT", "Robe", Plain),
        new(PageEquipment, Right, 277, EuAccessory, "ACCESSORY_TEXT", "Accessory", Plain),
        new(PageEquipment, Left, 323, Female, "FEMALE_TEXT", "Female", Plain),
        new(PageEquipment, Right, 323, Male, "MALE_TEXT", "Male", Plain),

        .. DegreesAt(PageAlchemy, 89, AlchemyDegree),
        new(PageAlchemy, Left, 153, ElixirWeapon, "WEAPONS_TEXT", "Weapon", Plain),
        new(PageAlchemy, Left, 173, ElixirShield, "SHIELD_TEXT", "Shield", Plain),
        new(PageAlchemy, Left, 193, ElixirProtector, "PROTECTOR_TEXT", "Protector", Plain),
        new(PageAlchemy, Left, 213, ElixirAccessory, "ACCESSORY_TEXT", "Accessory", Plain),
        new(PageAlchemy, Right, 153, AttrTablets, "ATTR_TABLETS_TEXT", "Attribute Tablets", Wide),
        new(PageAlchemy, Right, 173, MagTablets, "MAG_TABLETS_TEXT", "Magic Tablets", Wide),
        new(PageAlchemy, Right, 193, PotionTablets, "POTION_TABLETS_TEXT", "Potion Tablets", Wide),
        new(PageAlchemy, Left, 257, Materials, "ALCHEMY_MATERIALS_TEXT", "Alchemy materials", Plain),
        new(PageAlchemy, Right, 257, AttrStones, "ATTR_STONES_TEXT", "Attribute Stones", Wide),
        new(PageAlchemy, Right, 277, MagStones, "MAG_STONES_TEXT", "Magic Stones", Wide),

        new(PageOthers, Left, 89, HpPotions, "HP_POTIONS_TEXT", "HP Potions", Plain),
        new(PageOthers, Left, 109, MpPotions, "MP_POTIONS_TEXT", "MP Potions", Plain),
        new(PageOthers, Left, 129, VigorPotions, "VIGOR_POTIONS_TEXT", "Vigor Potions", Plain),
        new(PageOthers, Left, 149, UniversalPills, "UNIVERSAL_PILLS_TEXT", "Universal Pills", Plain),
        new(PageOthers, Left, 191, HpGrains, "HP_GRAINS_TEXT", "HP Grains", Plain),
        new(PageOthers, Left, 211, MpGrains, "MP_GRAINS_TEXT", "MP Grains", Plain),
        new(PageOthers, Left, 231, VigorGrains, "VIGOR_GRAINS_TEXT", "Vigor Grains", Plain),
        new(PageOthers, Right, 89, ReturnScrolls, "RETURN_SCROLLS_TEXT", "Return Scrolls", Wide),
        new(PageOthers, Right, 109, Arrows, "ARROWS_TEXT", "Arrows", Wide),
        new(PageOthers, Right, 129, Bolts, "BOLTS_TEXT", "Bolts", Wide),
        new(PageOthers, Right, 171, VivezAda, "VIVEZ_ADA_TEXT", "Vivez ADA", Wide),
        new(PageOthers, Right, 191, Coins, "COINS_TEXT", "Coins", Wide),
        new(PageOthers, Right, 233, QuestItems, "QUEST_ITEMS_TEXT", "Quest items", Wide),
        new(PageOthers, Right, 253, Keys, "KEYS_TEXT", "Keys", Wide),
        new(PageOthers, Right, 273, OtherItems, "EVERYTHING_ELSE_TEXT", "Everything else", Wide),
    ];

    /// <summary>A box to tick for each degree, in two rows.</summary>
    static IEnumerable<Option> DegreesAt(int page, int y, int before) => Enumerable.Range(1, Degrees).Select(degree =>
        new Option(page, Left + (degree - 1) % InRow * DegreeStepX, y + (degree - 1) / InRow * DegreeStepY, before + degree, $"DEGREE_{degree:00}_TEXT", $"{degree:00}",
            DegreeWidth, Degree: degree));

    /// <param name="Box">Of the filter.</param>
    /// <param name="Degree">0 for boxes that are no degree's.</param>
    public sealed record Option(int Page, int X, int Y, int Box, string Key, string English, int Width, string? AboutKey = null, string? About = null, int Degree = 0);

    public sealed record Header(int Page, int X, int Y, string Key, string English);
}
