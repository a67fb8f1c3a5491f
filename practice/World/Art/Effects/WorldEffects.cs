/*
 * Builds particle effects as lists of nodes, anew at each call, with the helpers of Looks for
 * pictures, births and courses. The first node of a list draws nothing and only lives for a time;
 * the others name their parent by its place in the list, so inserting or moving nodes can mean
 * renumbering. Only Portal hangs a node on 1, its turned plane. Keys run from 0 at birth to 1 at
 * death, and colours are 0xAARRGGBB, so a course from alpha 00 to alpha 00 fades in and out. Pyre
 * reworks what Fire builds, and Fire's flames get their look from Burning.
 */
using ZyrMobile.Effects;
using static ZyrMobile.Practice.Art.Looks;

namespace ZyrMobile.Practice.Art;

/// <summary>What burns, drifts and glows in the world by itself. Each of them can be played as a loop.</summary>
static class WorldEffects
{
    /// <summary>A camp fire of a step across.</summary>
    public static EffFile Fire() => new()
    {
        Nodes =
        {
            new() { Name = "fire", LifeMs = 2000 },
            new()
            {
                Name = "ground", Parent = 0, LifeMs = 700, Births = Every(250), MovesWithParent = true,
                Render = Light(EffectPictures.Glow, EffectRender.NoView), Place = new(EffForm.Box, new(0, 0.35f, 0), default),
                Turn = new(new(90, 0, 0), default, default, default),
                Size = Sizes(0.15f, (0, 46)), Color = Colors(0.3f, (0, 0x00FF8030), (0.5f, 0x38FF8030), (1, 0x00FF8030)),
            },
            new()
            {
                Name = "glow", Parent = 0, LifeMs = 600, Births = Every(200), MovesWithParent = true,
                Render = Light(EffectPictures.Glow), Place = new(EffForm.Ball, new(0, 7, 0), new(0.5f, 0.5f, 0.5f)),
                Size = Sizes(0.1f, (0, 14)), Color = Colors(0.35f, (0, 0x00FF8A3C), (0.5f, 0x40FF8A3C), (1, 0x00FF8A3C)),
            },
            new()
            {
                Name = "bed", Parent = 0, LifeMs = 500, Births = Every(100), MovesWithParent = true,
                Render = Light(EffectPictures.Glow), Place = new(EffForm.Disc, new(0, 1.2f, 0), new(1.4f, 0.2f, 1.4f)),
                Size = Sizes(0.2f, (0, 7, 4)), Color = Colors(0.3f, (0, 0x00FF7828), (0.5f, 0x68FF7828), (1, 0x00FF5010)),
            },
            new()
            {
                Name = "flames", Parent = 0, LifeMs = 800, LifeSpread = 0.35f, Births = Every(50),
                Render = Burning(800), Place = new(EffForm.Disc, new(0, 2.6f, 0), new(1.7f, 0.3f, 1.7f)),
                Start = new(new(0, 1, 0), 8, 5, 9), Drift = new(new(0, 4, 0), 0.2f, 0, new(1.5f, 0, 1.5f), 1.3f),
                Size = Sizes(0.25f, (0, 4.4f, 4.4f), (0.3f, 6, 7.5f), (1, 3.6f, 7)),
                Color = Colors((0, 0x00FFC880), (0.15f, 0x78FFC880), (0.5f, 0x70FF9048), (1, 0x00C83810)),
            },
            new()
            {
                Name = "embers", Parent = 0, LifeMs = 1600, LifeSpread = 0.5f, Births = Every(130),
                Render = Light(EffectPictures.Glow), Place = new(EffForm.Disc, new(0, 3, 0), new(1.2f, 0.5f, 1.2f)),
                Start = new(new(0, 1, 0), 18, 8, 15), Drift = new(new(0, 2, 0), 0.4f, 0, new(5, 1, 5), 1.1f),
                Size = Sizes(0.4f, (0, 0.55f), (1, 0.25f)), Color = Colors((0, 0xFFFFD890), (0.6f, 0xFFFF8830), (1, 0x00C03008)),
            },
            new()
            {
                Name = "smoke", Parent = 0, LifeMs = 2600, LifeSpread = 0.2f, Births = Every(260),
                Render = Stuff(EffectPictures.Smoke), Place = new(EffForm.Disc, new(0, 7, 0), new(1, 0.5f, 1)),
                Start = new(new(0, 1, 0), 10, 6, 8), Drift = new(new(0.8f, 0, 0), 0.2f, 0, new(1, 0, 1), 0.5f),
                Size = Sizes(0.2f, (0, 3), (1, 9)), Turn = Rolls(40),
                Color = Colors(0.25f, (0, 0x00504840), (0.3f, 0x48585450), (1, 0x00706C68)),
            },
        },
    };

    /// <summary>The same for what skills leave behind, which is played above the ground.</summary>
    public static EffFile Pyre()
    {
        // How far the fire is sunk, in the same units as the places in Fire. It has to equal the
        // height above the ground at which the effect is played, for the two to cancel out: played
        // at 10, the glow on the ground ends up at 10 + 0.35 - 10 = 0.35, just where a plain Fire
        // on the ground has it. Played at another height, the whole fire would hang in the air or
        // sink into the earth by the difference.
        const float above = 10;

        // Fire makes a new file with new nodes at each call, so the nodes can be changed in place
        // below without touching a camp fire that someone else holds. If Fire ever handed out one
        // shared file, each call here would sink that same fire by another ten. Whatever is
        // changed in Fire, be it births, sizes, colours or lives, shows up here as well, since
        // nothing but the places is replaced.
        var fire = Fire();
        // The pattern passes over a node whose Place is null and otherwise takes out both the
        // whole place and its Middle. The copy made by "with" keeps the form and the extent, and
        // only the y of the middle changes, so discs and balls stay as wide as they were. The
        // placed nodes of Fire hang straight on node 0, which is given no place of its own, so
        // each is lowered once. Before adding a node beneath a placed one, check that it is not
        // lowered a second time through its parent.
        foreach (var node in fire.Nodes)
            if (node.Place is { Middle: var at } place)
                node.Place = place with { Middle = new(at.X, at.Y - above, at.Z) };
        // This is the very file that Fire made, now with lower places: the bed goes from 1.2 to
        // -8.8, the flames from 2.6 to -7.4, the embers from 3 to -7, and the glow and the smoke
        // from 7 to -3. Start and Drift are left alone, because they say how particles move and
        // not where they are born, so flames and smoke rise just as they do in a camp fire. The
        // first node also keeps its name "fire" and its life of 2000 ms.
        return fire;
    }

    /// <summary>Out of a house's chimney, a step across.</summary>
    public static EffFile Smoke() => new()
    {
        Nodes =
        {
            new() { Name = "smoke", LifeMs = 3200 },
            new()
            {
                Name = "puffs", Parent = 0, LifeMs = 7000, LifeSpread = 0.25f, Births = Every(320),
                Render = Stuff(EffectPictures.Smoke), Place = new(EffForm.Disc, default, new(4, 0.5f, 3)),
                Start = new(new(0, 1, 0), 6, 12, 15), Drift = new(new(1.5f, 0, 0.4f), 0.1f, 0, new(2, 0, 2), 0.3f),
                Size = Sizes(0.2f, (0, 9), (0.25f, 17), (1, 44)), Turn = Rolls(25),
                Color = Colors(0.15f, (0, 0x008C8884), (0.06f, 0x908C8884), (0.4f, 0x589C9A98), (1, 0x00A8A8A8)),
            },
        },
    };

    /// <summary>From a smith's blow.</summary>
    public static EffFile Sparks() => new()
    {
        Nodes =
        {
            new() { Name = "blow", LifeMs = 1200 },
            new()
            {
                Name = "flash", Parent = 0, LifeMs = 150, Births = Once(), Render = Light(EffectPictures.Glow),
                Size = Sizes(0, (0, 9), (1, 4)), Color = Colors((0, 0xD0FFD8A0), (1, 0x00FF9040)),
            },
            new()
            {
                Name = "sparks", Parent = 0, LifeMs = 750, LifeSpread = 0.5f, Births = Once(count: 26),
                Render = Needle(),
                Start = new(new(0, 1, 0), 70, 14, 34), Drift = new(new(0, -62, 0), 0.35f),
                Size = Sizes(0.4f, (0, 0.8f, 4), (1, 0.5f, 1.6f)), Color = Colors((0, 0xFFFFF4D0), (0.4f, 0xFFFFB850), (1, 0x00E04808)),
            },
        },
    };

    /// <summary>Under a tree's crown, which stands around the effect's place.</summary>
    public static EffFile Leaves() => new()
    {
        Nodes =
        {
            new() { Name = "crown", LifeMs = 4000 },
            new()
            {
                Name = "leaves", Parent = 0, LifeMs = 6500, LifeSpread = 0.2f, Births = Every(260),
                Render = Stuff(EffectPictures.Leaf, EffectRender.NoView), Place = new(EffForm.Disc, new(0, 26, 0), new(14, 4, 14)),
                Start = new(new(0, -1, 0), 20, 1, 2), Drift = new(new(1, -9, 0.3f), 0.88f, 0, new(5.5f, 1.2f, 5.5f), 0.42f),
                Size = Sizes(0.25f, (0, 2.2f)), Turn = new(default, new(90, 180, 180), new(0, 40, 0), new(110, 80, 60)),
                Color = Colors(0.3f, (0, 0x00B8C060), (0.05f, 0xFFB8C060), (0.9f, 0xFFC8A848), (1, 0x00C8A848)),
            },
        },
    };

    /// <summary>The shine around a lamp's flame.</summary>
    public static EffFile Lantern() => new()
    {
        Nodes =
        {
            new() { Name = "lantern", LifeMs = 2000 },
            new()
            {
                Name = "halo", Parent = 0, LifeMs = 900, LifeSpread = 0.2f, Births = Every(250), MovesWithParent = true,
                Render = Light(EffectPictures.Glow), Size = Sizes(0.12f, (0, 13)),
                Color = Colors(0.3f, (0, 0x00FFB860), (0.5f, 0x48FFB860), (1, 0x00FFB860)),
            },
            new()
            {
                Name = "flame", Parent = 0, LifeMs = 500, LifeSpread = 0.2f, Births = Every(150), MovesWithParent = true,
                Render = Light(EffectPictures.Glow), Place = new(EffForm.Ball, default, new(0.12f, 0.15f, 0.12f)),
                Size = Sizes(0.15f, (0, 2.2f, 3)), Color = Colors((0, 0x00FFE8B0), (0.4f, 0xA0FFE8B0), (1, 0x00FFC060)),
            },
        },
    };

    /// <summary>A sign that floats above a head and glows a little.</summary>
    public static EffFile Sign(string picture, uint color, float height = 11) => new()
    {
        Nodes =
        {
            new() { Name = "sign", LifeMs = 4000 },
            new()
            {
                Name = "picture", Parent = 0, LifeMs = 4000, Births = Once(), MovesWithParent = true, EndsWithParent = true,
                Render = Stuff(picture), Size = Sizes(0, (0, height / 2, height)), Color = Colors((0, color)),
            },
            new()
            {
                Name = "shine", Parent = 0, LifeMs = 4000, Births = Once(), MovesWithParent = true, EndsWithParent = true,
                Render = Light(EffectPictures.Glow), Size = Sizes(0, (0, height * 1.4f)), Color = Colors((0, color & 0x00FFFFFF | 0x30000000), (0.5f, color & 0x00FFFFFF | 0x70000000), (1, color & 0x00FFFFFF | 0x30000000)),
            },
        },
    };

    /// <summary>An upright gate to another place, seen along z.</summary>
    public static EffFile Portal() => new()
    {
        Nodes =
        {
            new() { Name = "gate", LifeMs = 6000 },
            // Its y axis points out of the gate, so that things can circle in it.
            new() { Name = "plane", Parent = 0, LifeMs = 6000, Births = Once(), MovesWithParent = true, EndsWithParent = true, Turn = new(new(90, 0, 0), default, default, default) },
            new()
            {
                Name = "depth", Parent = 0, LifeMs = 6000, Births = Once(), MovesWithParent = true, EndsWithParent = true,
                Render = Stuff(EffectPictures.Depth, EffectRender.NoView),
                Size = Sizes(0, (0, 18.4f)), Color = Colors((0, 0xF0101C48)),
            },
            new()
            {
                Name = "swirl", Parent = 0, LifeMs = 6000, Births = Once(), MovesWithParent = true, EndsWithParent = true,
                Render = Light(EffectPictures.Swirl, EffectRender.NoView), Turn = new(default, default, new(0, 0, 60), default),
                Size = Sizes(0, (0, 19)), Color = Colors((0, 0xD05890FF)),
            },
            new()
            {
                Name = "inner swirl", Parent = 0, LifeMs = 6000, Births = Once(), MovesWithParent = true, EndsWithParent = true,
                Render = Light(EffectPictures.Swirl, EffectRender.NoView), Turn = new(default, default, new(0, 0, 120), default),
                Size = Sizes(0, (0, 12)), Color = Colors((0, 0xB0A0C8FF)),
            },
            new()
            {
                Name = "drawn in", Parent = 1, LifeMs = 1800, LifeSpread = 0.3f, Births = Every(60), MovesWithParent = true,
                Render = Needle(), Place = new(EffForm.Disc, default, new(10.5f, 0.3f, 10.5f), 0.92f),
                Start = new(default, 0, -2.5f, -4.5f), Drift = new(default, 0, 0.32f),
                Size = Sizes(0.3f, (0, 0.7f, 3), (1, 0.35f, 1)), Color = Colors((0, 0x0080B0FF), (0.2f, 0xFFB8D4FF), (0.8f, 0xC0E0ECFF), (1, 0x00FFFFFF)),
            },
            new()
            {
                Name = "mist", Parent = 0, LifeMs = 2400, Births = Every(200),
                Render = Light(EffectPictures.Smoke), Place = new(EffForm.Disc, new(0, -9, 0), new(7, 0.5f, 2)),
                Start = new(default, 20, 1, 2.5f), Size = Sizes(0.2f, (0, 4), (1, 9)), Turn = Rolls(30),
                Color = Colors((0, 0x005078D0), (0.3f, 0x405078D0), (1, 0x005078D0)),
            },
        },
    };

    /// <summary>Where something heavy lands.</summary>
    public static EffFile Dust() => new()
    {
        Nodes =
        {
            new() { Name = "dust", LifeMs = 300 },
            new()
            {
                Name = "puffs", Parent = 0, LifeMs = 900, LifeSpread = 0.3f, Births = Once(count: 14),
                Render = Stuff(EffectPictures.Smoke), Place = new(EffForm.Disc, new(0, 0.8f, 0), new(2, 0.2f, 2), 0.5f),
                Start = new(default, 12, 6, 12), Drift = new(new(0, 2.5f, 0), 0.94f),
                Size = Sizes(0.25f, (0, 2), (0.4f, 5), (1, 7)), Turn = Rolls(60),
                Color = Colors(0.15f, (0, 0x00D8C8AC), (0.1f, 0xF0D8C8AC), (0.5f, 0x90DCCCB4), (1, 0x00E0D4C0)),
            },
            new()
            {
                Name = "grit", Parent = 0, LifeMs = 550, LifeSpread = 0.3f, Births = Once(count: 10),
                Render = Stuff(EffectPictures.Glow), Place = new(EffForm.Disc, new(0, 0.3f, 0), new(1.5f, 0.1f, 1.5f)),
                Start = new(new(0, 1, 0), 50, 8, 16), Drift = new(new(0, -60, 0)),
                Size = Sizes(0.4f, (0, 0.5f)), Color = Colors(0.3f, (0, 0xFF6E5C44), (0.8f, 0xFF6E5C44), (1, 0x006E5C44)),
            },
        },
    };

    /// <summary>Steam that an animal snorts along its snout.</summary>
    public static EffFile Breath() => new()
    {
        Nodes =
        {
            new() { Name = "breath", LifeMs = 2400 },
            new()
            {
                Name = "puffs", Parent = 0, LifeMs = 900, LifeSpread = 0.2f, Births = Every(1200, count: 2),
                Render = Stuff(EffectPictures.Smoke), Start = new(new(1, 0.2f, 0), 15, 5, 8), Drift = new(new(0, 2, 0), 0.5f),
                Size = Sizes(0.2f, (0, 0.8f), (1, 3.2f)), Turn = Rolls(40),
                Color = Colors(0.2f, (0, 0x00F0F0F0), (0.15f, 0xB0F0F0F0), (1, 0x00F4F4F4)),
            },
        },
    };

    /// <summary>Looks of flames that burn through all their pictures in a life.</summary>
    static EffectRender Burning(uint lifeMs)
    {
        // Flames are added to what lies behind, so where several overlap they grow brighter
        // towards the middle of the fire. The view is UprightBillboard instead of the Billboard
        // that Light takes when nothing is said. Light has no parameter for moving pictures, so
        // the slide is set afterwards; that is possible without side effects because Light makes a
        // new EffectRender at each call, and no other node shares this one.
        var render = Light(EffectPictures.Flame, EffectRender.UprightBillboard);
        // The picture is a square sheet with FlameSide pictures along each side, and the life is
        // shared out evenly among them. With a side of 4, a life of 800 ms would give 800 / 16 =
        // 50 ms a picture. With whole numbers the division drops the rest: a side of 6 would give
        // 800 / 36 = 22 ms, and the sheet would be through after 792 ms. A life shorter than the
        // number of pictures would come out as 0, so lifeMs must not be smaller than that.
        render.TextureSlide = new(EffectPictures.FlameSide, EffectPictures.FlameSide, lifeMs / (EffectPictures.FlameSide * EffectPictures.FlameSide), false);
        // Fire puts this into its node of flames and passes 800, the same number as that node's
        // LifeMs; change the two together, or the flames end before their last picture or run out
        // of pictures early. The node's LifeSpread is not reckoned in, so the time for a picture
        // fits the plain life only. Its colours fall from alpha 0x70 at half of the life to 0 at
        // the end, so the later pictures of the sheet are seen ever more faintly.
        return render;
    }
}
