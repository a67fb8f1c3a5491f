/*
 * Describes combat effects as trees of nodes; each method returns a new EffFile, which EffectArt
 * turns into bytes. The first node of each list has only a name and a life, and the others give
 * their parent as a position in that list, so a node put in between shifts the numbers of those
 * after it. Nodes without a Render, such as "plane", "point" and the guides of Heal, are there to
 * carry their children. Colours hold the opacity in the top byte: Blood sets it with an OR on its
 * 0xRRGGBB and fades by ending on the bare colour, whose top byte is 0.
 */
using ZyrMobile.Effects;
using static ZyrMobile.Practice.Art.Looks;

namespace ZyrMobile.Practice.Art;

/// <summary>What skills show on people and in the air.</summary>
static class CombatEffects
{
    /// <summary>Before somebody who strikes from right to left, at the height of the chest.</summary>
    public static EffFile SwordFlash() => new()
    {
        Nodes =
        {
            new() { Name = "stroke", LifeMs = 450 },
            // From high on the right to low on the left: everything else turns in this plane.
            new() { Name = "plane", Parent = 0, LifeMs = 450, Births = Once(), MovesWithParent = true, Turn = new(new(12, 0, -34), default, default, default) },
            new()
            {
                Name = "blade", Parent = 1, LifeMs = 350, Births = Once(), MovesWithParent = true,
                Render = Light(EffectPictures.Slash, EffectRender.NoView, EffectRenderKind.Mesh, EffectMeshes.Slash),
                Turn = new(new(0, 140, 0), default, new(0, -480, 0), default),
                Size = Sizes(0, (0, 12), (1, 14)), Color = Colors((0, 0xD0F0F8FF), (0.5f, 0xFFE0F0FF), (1, 0x005090E0)),
            },
            new()
            {
                Name = "echo", Parent = 1, LifeMs = 350, Births = Once(50), MovesWithParent = true,
                Render = Light(EffectPictures.Slash, EffectRender.NoView, EffectRenderKind.Mesh, EffectMeshes.Slash),
                Turn = new(new(0, 140, 0), default, new(0, -440, 0), default),
                Size = Sizes(0, (0, 10), (1, 12.5f)), Color = Colors((0, 0x906090FF), (0.5f, 0xB06090FF), (1, 0x002040A0)),
            },
            // Runs along with the point of the blade and leaves its sparks.
            new()
            {
                Name = "point", Parent = 1, LifeMs = 300, Births = Once(), MovesWithParent = true,
                Place = new(EffForm.Box, new(-11, 0, -4), default), Drift = new(default, 0, -1.3f),
            },
            new()
            {
                Name = "glints", Parent = 4, LifeMs = 350, LifeSpread = 0.5f, Births = Every(50, 3),
                Render = Light(EffectPictures.Star), Place = new(EffForm.Ball, default, new(0.8f, 0.5f, 0.8f)),
                Start = new(default, 0, 2, 8, 0.12f), Drift = new(new(0, -14, 0), 0.6f), Turn = Rolls(90),
                Size = Sizes(0.4f, (0, 2.2f), (1, 0.6f)), Color = Colors((0, 0xFFF0F8FF), (1, 0x0070A0FF)),
            },
        },
    };

    /// <summary>
    /// EffectArt lists this under three paths, for the plain, the normal and the critical hit, so a
    /// change here shows in all of them. The four visible nodes are born at once and told apart by
    /// their timing: the flash peaks at size 22 after 0.3 of its 200 ms, which is 60 ms, while the
    /// ring is still growing until 250 ms and the 24 sparks live for about 450. Ring and sparks
    /// thus have longer lives than the 200 ms of the root, and none of the nodes sets
    /// EndsWithParent. The sparks shrink from 1.3 by 7 to 0.8 by 2 as they fade.
    /// </summary>
    public static EffFile Hit() => new()
    {
        Nodes =
        {
            new() { Name = "hit", LifeMs = 200 },
            new()
            {
                Name = "flash", Parent = 0, LifeMs = 200, Births = Once(), Render = Light(EffectPictures.Star), Turn = Rolls(0, 20),
                Size = Sizes(0, (0, 12), (0.3f, 22), (1, 8)), Color = Colors((0, 0xFFFFF4D8), (0.5f, 0xFFFFD080), (1, 0x00FF7020)),
            },
            new()
            {
                Name = "heart", Parent = 0, LifeMs = 200, Births = Once(), Render = Light(EffectPictures.Glow),
                Size = Sizes(0, (0, 8), (1, 11)), Color = Colors((0, 0xFFFFC878), (1, 0x00FF5010)),
            },
            new()
            {
                Name = "shock", Parent = 0, LifeMs = 250, Births = Once(), Render = Light(EffectPictures.Ring),
                Size = Sizes(0, (0, 4), (0.4f, 11), (1, 15)), Color = Colors((0, 0x90FFE0B0), (1, 0x00FF8040)),
            },
            new()
            {
                Name = "sparks", Parent = 0, LifeMs = 450, LifeSpread = 0.4f, Births = Once(count: 24),
                Render = Needle(), Place = new(EffForm.Ball, default, new(0.8f, 0.8f, 0.8f), 0.9f),
                Start = new(default, 0, 24, 50), Drift = new(new(0, -45, 0), 0.96f),
                Size = Sizes(0.4f, (0, 1.3f, 7), (1, 0.8f, 2)), Color = Colors((0, 0xFFFFF0C8), (0.5f, 0xFFFFA848), (1, 0x00E04010)),
            },
        },
    };

    /// <summary>A fist, or an arrow that goes in: dust and a short light.</summary>
    public static EffFile Thump() => new()
    {
        Nodes =
        {
            new() { Name = "thump", LifeMs = 200 },
            new()
            {
                Name = "heart", Parent = 0, LifeMs = 200, Births = Once(), Render = Light(EffectPictures.Glow),
                Size = Sizes(0, (0, 5), (0.3f, 10), (1, 4)), Color = Colors((0, 0xFFFFF0D0), (1, 0x00FFA050)),
            },
            new()
            {
                Name = "chips", Parent = 0, LifeMs = 350, LifeSpread = 0.4f, Births = Once(count: 10),
                Render = Needle(), Place = new(EffForm.Ball, default, new(0.8f, 0.8f, 0.8f), 0.9f),
                Start = new(default, 0, 16, 32), Drift = new(new(0, -40, 0), 0.9f),
                Size = Sizes(0.4f, (0, 0.8f, 4), (1, 0.5f, 1)), Color = Colors((0, 0xFFFFF4E0), (1, 0x00FFB060)),
            },
        },
    };

    /// <param name="color">0xRRGGBB</param>
    public static EffFile Blood(uint color) => new()
    {
        Nodes =
        {
            new() { Name = "blood", LifeMs = 300 },
            new()
            {
                Name = "burst", Parent = 0, LifeMs = 280, Births = Once(), Render = Stuff(EffectPictures.Smoke), Turn = Rolls(0),
                Size = Sizes(0, (0, 3), (1, 9)), Color = Colors((0, 0xB0000000 | color), (1, color)),
            },
            new()
            {
                Name = "drops", Parent = 0, LifeMs = 600, LifeSpread = 0.4f, Births = Once(count: 14),
                Render = Stuff(EffectPictures.Glow), Place = new(EffForm.Ball, default, new(0.8f, 0.8f, 0.8f), 0.9f),
                Start = new(new(0, 1, 0), 0, 10, 26), Drift = new(new(0, -60, 0), 0.95f),
                Size = Sizes(0.5f, (0, 1.6f), (1, 0.7f)), Color = Colors((0, 0xFF000000 | color), (0.7f, 0xFF000000 | color), (1, color)),
            },
        },
    };

    /// <summary>Flies with an arrow, which points along z.</summary>
    public static EffFile Arrow() => new()
    {
        Nodes =
        {
            new() { Name = "arrow", LifeMs = 1000 },
            new()
            {
                Name = "point", Parent = 0, LifeMs = 1000, Births = Once(), MovesWithParent = true, EndsWithParent = true,
                Render = Light(EffectPictures.Glow), Size = Sizes(0, (0, 3.2f)), Color = Colors((0, 0xD0FFE8B8)),
            },
            new()
            {
                Name = "tail", Parent = 0, LifeMs = 400, Births = Every(50),
                Render = Light(EffectPictures.Trail, kind: EffectRenderKind.LinkPipe),
                Size = Sizes(0, (0, 0.8f), (1, 0.15f)), Color = Colors((0, 0xE0FFE0A0), (0.5f, 0x80FFB050), (1, 0x00E06020)),
            },
            new()
            {
                Name = "motes", Parent = 0, LifeMs = 600, LifeSpread = 0.5f, Births = Every(25),
                Render = Light(EffectPictures.Glow), Place = new(EffForm.Ball, default, new(0.3f, 0.3f, 0.3f)),
                Start = new(default, 0, 1, 4, 0.08f), Drift = new(new(0, -7, 0), 0.5f),
                Size = Sizes(0.4f, (0, 0.8f), (1, 0.3f)), Color = Colors((0, 0xFFFFF0C0), (1, 0x00FF9030)),
            },
        },
    };

    /// <summary>A flame that flies, or sticks to whom it burns.</summary>
    public static EffFile Ember() => new()
    {
        Nodes =
        {
            new() { Name = "ember", LifeMs = 1000 },
            new()
            {
                Name = "heart", Parent = 0, LifeMs = 1000, Births = Once(), MovesWithParent = true, EndsWithParent = true,
                Render = Light(EffectPictures.Glow), Size = Sizes(0, (0, 7)), Color = Colors((0, 0xC0FF9838)),
            },
            new()
            {
                Name = "flames", Parent = 0, LifeMs = 450, LifeSpread = 0.35f, Births = Every(25, 2),
                Render = Light(EffectPictures.Glow), Place = new(EffForm.Ball, default, new(1.2f, 1.2f, 1.2f)),
                Start = new(new(0, 1, 0), 8, 3, 7), Drift = new(new(0, 9, 0), 0.2f),
                Size = Sizes(0.3f, (0, 3.6f), (1, 1)), Color = Colors((0, 0xE0FFE090), (0.35f, 0xC0FF9030), (1, 0x00C02808)),
            },
            new()
            {
                Name = "sparks", Parent = 0, LifeMs = 700, LifeSpread = 0.5f, Births = Every(40),
                Render = Light(EffectPictures.Star), Place = new(EffForm.Ball, default, new(0.8f, 0.8f, 0.8f)),
                Start = new(new(0, 1, 0), 30, 4, 12), Drift = new(new(0, -8, 0), 0.4f),
                Size = Sizes(0.4f, (0, 1.1f), (1, 0.3f)), Color = Colors((0, 0xFFFFE8A0), (1, 0x00FF6010)),
            },
        },
    };

    /// <summary>Rises from somebody who rages, as long as he does.</summary>
    public static EffFile Rage() => new()
    {
        Nodes =
        {
            new() { Name = "rage", LifeMs = 1200 },
            new()
            {
                Name = "circle", Parent = 0, LifeMs = 1200, Births = Once(), MovesWithParent = true, EndsWithParent = true,
                Render = Light(EffectPictures.Circle, EffectRender.NoView), Place = new(EffForm.Box, new(0, 0.4f, 0), default),
                Turn = new(new(90, 0, 0), default, new(0, 90, 0), default),
                Size = Sizes(0, (0, 15)), Color = Colors((0, 0xC0FF7040)),
            },
            new()
            {
                Name = "glow", Parent = 0, LifeMs = 600, Births = Every(200), MovesWithParent = true,
                Render = Light(EffectPictures.Glow), Place = new(EffForm.Ball, new(0, 11, 0), new(0.5f, 1, 0.5f)),
                Size = Sizes(0.1f, (0, 22)), Color = Colors(0.3f, (0, 0x00FF6030), (0.5f, 0x38FF6030), (1, 0x00FF4010)),
            },
            new()
            {
                Name = "sparks", Parent = 0, LifeMs = 900, LifeSpread = 0.4f, Births = Every(25, 2), MovesWithParent = true,
                Render = Needle(), Place = new(EffForm.Disc, new(0, 1, 0), new(6, 0.5f, 6), 0.6f),
                Start = new(new(0, 1, 0), 0, 16, 30), Drift = new(default, 0.3f, 0.2f),
                Size = Sizes(0.4f, (0, 0.6f, 3), (1, 0.4f, 1)), Color = Colors((0, 0x00FFD080), (0.2f, 0xFFFFC070), (1, 0x00FF3010)),
            },
        },
    };

    /// <summary>
    /// The order of the nodes matters: the guides stand at positions 3 and 4, and Wake(3) and
    /// Wake(4) point at them by number, so a node added before them means new numbers there. The
    /// beam is 20 high and placed at 10, half its height, to stand on the ground; change both
    /// together. The circle is turned by 90 degrees to lie flat, and lies 0.4 up to keep clear of
    /// the ground. It opens from 3 to 14 in the first 0.15 of its 1800 ms, or 270 ms, while its
    /// opacity rises from 0, so it doesn't pop up at full strength.
    /// </summary>
    public static EffFile Heal() => new()
    {
        Nodes =
        {
            new() { Name = "heal", LifeMs = 1800 },
            new()
            {
                Name = "circle", Parent = 0, LifeMs = 1800, Births = Once(), MovesWithParent = true,
                Render = Light(EffectPictures.Circle, EffectRender.NoView), Place = new(EffForm.Box, new(0, 0.4f, 0), default),
                Turn = new(new(90, 0, 0), default, new(0, 50, 0), default),
                Size = Sizes(0, (0, 3), (0.15f, 14), (1, 16)), Color = Colors((0, 0x0070E890), (0.15f, 0xE080F0A0), (0.7f, 0xA080F0A0), (1, 0x0060D880)),
            },
            new()
            {
                Name = "light", Parent = 0, LifeMs = 1400, Births = Once(100), MovesWithParent = true,
                Render = Light(EffectPictures.Beam, EffectRender.UprightBillboard), Place = new(EffForm.Box, new(0, 10, 0), default),
                Size = Sizes(0, (0, 10, 20)), Color = Colors((0, 0x0060D880), (0.3f, 0x7080F0A0), (1, 0x0060D880)),
            },
            // Two guides wind themselves up around the body; ribbons of light stay behind them.
            Guide("guide", 0), Guide("second guide", 180), Wake(3), Wake(4),
            new()
            {
                Name = "motes", Parent = 0, LifeMs = 1100, LifeSpread = 0.4f, Births = Every(40, times: 32), MovesWithParent = true,
                Render = Light(EffectPictures.Star), Place = new(EffForm.Disc, new(0, 1, 0), new(5.5f, 0.5f, 5.5f), 0.5f),
                Start = new(new(0, 1, 0), 4, 8, 15), Drift = new(default, 0.3f, 0.15f), Turn = Rolls(60),
                Size = Sizes(0.4f, (0, 0.6f), (0.3f, 2), (1, 0.5f)), Color = Colors((0, 0x00B0FFC0), (0.2f, 0xFFD0FFD8), (1, 0x0070E890)),
            },
        },
    };

    /// <summary>
    /// Makes an unseen node for a Wake to follow. The angle becomes a place on a circle of radius
    /// 5.5 around the parent, 0.8 up: 0 degrees gives (5.5, 0.8, 0) and 180 gives (-5.5, 0.8, 0),
    /// across the body. Both guides share the start, the life and the same least and greatest speed
    /// of 15, so they climb level with each other and stay opposite; a spread in the speed would
    /// pull the two ribbons apart in height. Parent 0 is the root of the list that the node is put
    /// into, and moving with it keeps the winding around whoever is healed.
    /// </summary>
    static EffNode Guide(string name, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        return new()
        {
            Name = name, Parent = 0, LifeMs = 1200, Births = Once(100), MovesWithParent = true,
            Place = new(EffForm.Box, new(cos * 5.5f, 0.8f, sin * 5.5f), default),
            Start = new(new(0, 1, 0), 0, 15, 15), Drift = new(default, 0, 1.25f),
        };
    }

    /// <summary>
    /// Leaves the ribbon behind one guide, whose position in Heal's node list is the argument. A
    /// point is born every 50 ms and lives for 600, so about 12 are there at a time, and the
    /// LinkPipe joins them; a longer life makes a longer ribbon, a longer interval a coarser one.
    /// MovesWithParent stays unset, unlike on the guides, because the points must stay where they
    /// were born: if they went along with the guide, no trail would form. Older points are thinner
    /// and fainter, from 0.75 down to 0.15 and to opacity 0, which tapers the ribbon towards its
    /// end. Arrow's tail works in the same way.
    /// </summary>
    static EffNode Wake(int guide) => new()
    {
        Name = "wake", Parent = guide, LifeMs = 600, Births = Every(50),
        Render = Light(EffectPictures.Trail, kind: EffectRenderKind.LinkPipe),
        Size = Sizes(0, (0, 0.75f), (1, 0.15f)), Color = Colors((0, 0xF0E8FFE0), (0.4f, 0xB080F0A0), (1, 0x0030B060)),
    };

    /// <summary>
    /// The parts are timed against each other. The pillar reaches its full width of 15 at 0.15 of
    /// 2000 ms, which is 300 ms, and the burst follows at 350. The two waves are 450 ms apart but
    /// live for 600, so they overlap by 150. The stars come in 38 births of two, 76 in all, over
    /// about 1500 ms. The pillar is 38 high and placed at 19, half of that, to stand on the ground.
    /// Circle and wave both lie flat, at heights of 0.4 and 0.6, which keeps the two pictures out
    /// of one plane.
    /// </summary>
    public static EffFile LevelUp() => new()
    {
        Nodes =
        {
            new() { Name = "level up", LifeMs = 2400 },
            new()
            {
                Name = "pillar", Parent = 0, LifeMs = 2000, Births = Once(), MovesWithParent = true,
                Render = Light(EffectPictures.Beam, EffectRender.UprightBillboard), Place = new(EffForm.Box, new(0, 19, 0), default),
                Size = Sizes(0, (0, 2, 38), (0.15f, 15, 38), (0.6f, 13, 38), (1, 6, 38)), Color = Colors((0, 0x00FFD070), (0.12f, 0xD0FFE098), (0.6f, 0x90FFD070), (1, 0x00FFB040)),
            },
            new()
            {
                Name = "circle", Parent = 0, LifeMs = 2300, Births = Once(), MovesWithParent = true,
                Render = Light(EffectPictures.Circle, EffectRender.NoView), Place = new(EffForm.Box, new(0, 0.4f, 0), default),
                Turn = new(new(90, 0, 0), default, new(0, -70, 0), default),
                Size = Sizes(0, (0, 4), (0.12f, 19), (1, 21)), Color = Colors((0, 0x00FFD070), (0.1f, 0xFFFFE098), (0.7f, 0xB0FFD070), (1, 0x00FFB040)),
            },
            new()
            {
                Name = "wave", Parent = 0, LifeMs = 600, Births = Every(450, times: 2), MovesWithParent = true,
                Render = Light(EffectPictures.Ring, EffectRender.NoView), Place = new(EffForm.Box, new(0, 0.6f, 0), default), Turn = new(new(90, 0, 0), default, default, default),
                Size = Sizes(0, (0, 4), (1, 38)), Color = Colors((0, 0xFFFFF0C0), (1, 0x00FFB040)),
            },
            new()
            {
                Name = "rising stars", Parent = 0, LifeMs = 1300, LifeSpread = 0.4f, Births = Every(40, 2, times: 38), MovesWithParent = true,
                Render = Light(EffectPictures.Star), Place = new(EffForm.Disc, new(0, 0.5f, 0), new(6.5f, 0.5f, 6.5f), 0.75f),
                Start = new(new(0, 1, 0), 0, 14, 26), Drift = new(default, 0.2f, 0.45f), Turn = Rolls(90),
                Size = Sizes(0.5f, (0, 0.8f), (0.3f, 2.2f), (1, 0.4f)), Color = Colors((0, 0xFFFFFFE8), (0.5f, 0xFFFFE090), (1, 0x00FFA030)),
            },
            new()
            {
                Name = "burst", Parent = 0, LifeMs = 1000, LifeSpread = 0.3f, Births = Once(350, 30), MovesWithParent = true,
                Render = Needle(), Place = new(EffForm.Ball, new(0, 13, 0), new(1, 1, 1), 0.9f),
                Start = new(default, 0, 18, 30), Drift = new(new(0, -16, 0), 0.7f),
                Size = Sizes(0.3f, (0, 0.8f, 4), (1, 0.5f, 1.4f)), Color = Colors((0, 0xFFFFF4D0), (0.6f, 0xFFFFD070), (1, 0x00FF9020)),
            },
        },
    };
}
