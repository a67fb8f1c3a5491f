namespace ZyrMobile.Data;

// Amounts of gold are coloured by their size, as 0xAARRGGBB: the larger, the further from white. Whether the player has so much doesn't matter.
public static partial class GoldText
{
    const ulong FirstBand = 10_000;

    // One more digit, one colour further.
    static readonly uint[] Colors =
        [0xFFFFFFFF, 0xFFFFFA85, 0xFFFFD348, 0xFFFFAD5C, 0xFFFF9AA1, 0xFFEBA1FF, 0xFFB8BBFF, 0xFF95DEFF, 0xFF8BFFE5];

    public static uint Color(ulong gold)
    {
        var band = 0;
        for (var least = FirstBand; band < Colors.Length - 1 && gold >= least; least *= 10)
            band++;
        return Colors[band];
    }

    public static uint Color(long gold) => Color(gold < 0 ? 0 - (ulong)gold : (ulong)gold);
}
