namespace ZyrMobile.Data;

/// <summary>Marks on the minimap for those who stand on the ground.</summary>
public enum MapSign { Monster, Unique, Npc, Player, Party, Animal }

/// <summary>Who has which mark on the minimap.</summary>
public static class MapSigns
{
    /// <summary>Null for who has none.</summary>
    /// <param name="rarity">Of a monster.</param>
    public static MapSign? Of(SpawnKind kind, byte rarity, bool inMyParty) => kind switch
    {
        SpawnKind.Player => inMyParty ? MapSign.Party : MapSign.Player,
        SpawnKind.Monster => MonsterRarity.Kind(rarity) is MonsterRarity.Unique or MonsterRarity.Unique2 ? MapSign.Unique : MapSign.Monster,
        SpawnKind.Npc or SpawnKind.Guard => MapSign.Npc,
        SpawnKind.Cos => MapSign.Animal,
        _ => null,
    };
}
