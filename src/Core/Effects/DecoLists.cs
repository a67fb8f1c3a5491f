namespace ZyrMobile.Effects;

/// <summary>The phases whose rows a decoration plays at its start, as long as it lasts and at its end.</summary>
public static class DecoLists
{
    public static int Start(int creator) => IsCreator(creator) ? 3 : 6;
    public static int Loop(int creator) => IsCreator(creator) ? 4 : 7;
    public static int End(int creator) => IsCreator(creator) ? 5 : 8;

    static bool IsCreator(int creator) => (creator & 1) != 0;
}
