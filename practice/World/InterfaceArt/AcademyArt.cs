/*
 * Draws medals for honour levels, badges for grades, the shade of a missing face and one field,
 * and hands each out with its path. Draw is an iterator, so a picture is drawn when the caller
 * reaches it. Medal and Stripes lay their shapes on a Sketch from back to front, so the order of
 * the calls decides what covers what.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>Signs of honour and grades, and what stands for somebody who is away.</summary>
static class AcademyArt
{
    const int Honours = 5, Grades = 7;

    /// <summary>
    /// Indexed by honour level, so it needs Honours + 1 entries: level 0 takes Slate and level 5
    /// takes Candle.
    /// </summary>
    static readonly uint[] metals = [Ink.Slate, Ink.Brass, Ink.Honey, Ink.Steel, Ink.Cream, Ink.Candle];

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        for (var level = 0; level <= Honours; level++)
            yield return ($@"ifcommon\com_honor_level_{level}", Medal(metals[level]));
        for (var grade = 1; grade <= Grades; grade++)
            yield return ($@"ifcommon\com_icon_level_{grade}", Stripes(grade));
        // The shoulders are a rounded box that would reach y = 44; And cuts it off flat at 37,
        // inside the tile.
        yield return (@"party\pt_no_face", new Sketch(40, 40).Fill(Box(0, 0, 40, 40, 5), Ink.Night).Fill(Box(1.5f, 1.5f, 37, 37, 4), Ink.DeepCloth)
            .Fill(Disc(20, 15, 7).Or(Box(8, 24, 24, 20, 9).And(Box(0, 0, 40, 37))), Ink.Slate, 0.8f).Picture());
        yield return (@"guild\gil_windo02_off", Fields.Field(358, 28, Ink.Honey).Picture());
    }

    static RgbaImage Medal(uint metal)
    {
        var ribbon = Polygon(5, 1, 10, 1, 12, 9, 8, 9).Mirrored(10);
        var coin = Disc(10, 13, 5.6f);
        return new Sketch(20, 20, 2).Fill(ribbon.Grow(0.6f), Ink.Night).Fill(ribbon, Ink.Ember).Fill(coin.Grow(0.8f), Ink.Night).Fill(coin, metal).Emboss(coin, 2, 0.5f)
            .Fill(Hud.Star(10, 13, 3.2f), Ink.Night, 0.55f).Picture();
    }

    /// <summary>Up to four stripes; teachers have a star above theirs.</summary>
    static RgbaImage Stripes(int grade)
    {
        const int students = 4;

        var sketch = new Sketch(16, 16, 2).Fill(Box(0.5f, 0.5f, 15, 15, 3), Ink.Night).Fill(Box(1.5f, 1.5f, 13, 13, 2), grade > students ? 0x7C4A2Cu : 0x2C443Cu);
        // Teachers count anew: grade 6 gives 6 - 4 = 2 stripes. Stripes climb by 2.6 from y =
        // 12.5, and a fourth would run into the star.
        var stripes = grade > students ? grade - students : grade;
        for (var i = 0; i < stripes; i++)
            sketch.Fill(Line(1.3f, 4, 12.5f - i * 2.6f, 8, 10.8f - i * 2.6f, 12, 12.5f - i * 2.6f), Ink.Candle);
        if (grade > students)
            sketch.Fill(Hud.Star(8, 4.4f, 2.4f), Ink.Cream);
        return sketch.Picture();
    }
}
