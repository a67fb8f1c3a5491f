using ZyrMobile.Formats;

namespace ZyrMobile.Data;

/// <summary>Colours of monsters.</summary>
public static class MonsterLooks
{
    const int ChampionSet = 2;

    /// <param name="textureType">From the monster's reference row; 3 and 4 are the same for every rarity.</param>
    public static int MaterialSetId(int textureType, byte rarity) =>
        textureType is 3 or 4 ? textureType : MonsterRarity.Kind(rarity) == MonsterRarity.Champion ? ChampionSet : textureType == 1 ? 1 : 0;

    /// <summary>The place of a material set among a model's; the first one when there is none of that id.</summary>
    public static int SetIndex(List<BsrMaterialSet>? sets, int id) => id <= 0 ? 0 : Math.Max(0, sets?.FindIndex(set => set.Id == id) ?? 0);
}
