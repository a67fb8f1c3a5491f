namespace ZyrMobile.Data;

/// <summary>How items on the ground look, and who dropped them. Which effects play over them, ZyrDropItem decides.</summary>
public static partial class DropVisuals
{
    public const float DisappearSeconds = 1.5f, MaxFallSeconds = 10;

    public const uint MotionType = 0;
    public const string MotionGroup = "default";
    public const string GoldFallModel = @"res\item\etc\drop_ch_money_ing.bsr";
    /// <summary>Stands in for a model that can't be built.</summary>
    public const string MissingModel = @"res\mob\china\mangnyang.bsr";

    const string ModelFile = ".bsr";
    const int ShortestPath = 5, LongestPath = 260;
    // Where a drop comes from: a monster that still has to fall, or one that does not.
    const byte FromMonster = 5, FromOther = 6;

    public static bool IsGold(TypeId type) => type is { IsItem: true, T2: 3, T3: 5 };
    /// <summary>Gold that tells its amount.</summary>
    public static bool IsGoldAmount(TypeId type) => IsGold(type) && type.T4 != 1;
    public static bool IsTradeGoods(TypeId type) => type is { IsItem: true, T2: 3, T3: 8 };

    /// <summary>Gold that was just dropped falls before it lies there.</summary>
    public static bool FallsFirst(TypeId type, bool singleSpawn) => singleSpawn && IsGold(type);

    /// <param name="read">The id that the spawn carries.</param>
    public static uint DropperOf(byte source, uint read) => source == FromMonster ? read : 0;
    public static bool SourceHasDropper(byte source) => source is FromMonster or FromOther;

    public static bool DropperHides(bool inView, bool isCharacter, bool alive) => inView && isCharacter && alive;

    /// <summary>The model's place in the archive; null when the item names none.</summary>
    public static string? ModelPath(string? dropModel)
    {
        var path = dropModel?.Trim().TrimStart('\\', '/');
        return path is { Length: >= ShortestPath and <= LongestPath } && path.EndsWith(ModelFile, StringComparison.OrdinalIgnoreCase)
            ? @"res\" + path.Replace('/', '\\')
            : null;
    }
}
