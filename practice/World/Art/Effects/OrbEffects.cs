using ZyrMobile.Effects;
using static ZyrMobile.Practice.Art.Looks;

namespace ZyrMobile.Practice.Art;

/// <summary>The lights that fly from a victim to the victor, and how they go into him.</summary>
static class OrbEffects
{
    /// <param name="color">0xRRGGBB</param>
    public static EffFile Flying(uint color) => new()
    {
        Nodes =
        {
            new() { Name = "orb", LifeMs = 1000 },
            new()
            {
                Name = "light", Parent = 0, LifeMs = 1000, Births = Once(), MovesWithParent = true, EndsWithParent = true,
                Render = Light(EffectPictures.Glow), Size = Sizes(0, (0, 3.4f)), Color = Colors((0, 0xD0000000 | color)),
            },
            new()
            {
                Name = "heart", Parent = 0, LifeMs = 1000, Births = Once(), MovesWithParent = true, EndsWithParent = true,
                Render = Light(EffectPictures.Glow), Size = Sizes(0, (0, 1.3f)), Color = Colors((0, 0xFFFFFFFF)),
            },
            new()
            {
                Name = "tail", Parent = 0, LifeMs = 450, Births = Every(25),
                Render = Light(EffectPictures.Glow), Size = Sizes(0.2f, (0, 2.2f), (1, 0.4f)), Color = Colors((0, 0xA0000000 | color), (1, color)),
            },
        },
    };

    /// <param name="color">0xRRGGBB</param>
    public static EffFile Arriving(uint color) => new()
    {
        Nodes =
        {
            new() { Name = "arrival", LifeMs = 400 },
            new()
            {
                Name = "ring", Parent = 0, LifeMs = 350, Births = Once(), Render = Light(EffectPictures.Ring),
                Size = Sizes(0, (0, 9), (1, 1)), Color = Colors((0, color), (0.4f, 0xA0000000 | color), (1, color)),
            },
            new()
            {
                Name = "flash", Parent = 0, LifeMs = 300, Births = Once(), Render = Light(EffectPictures.Glow),
                Size = Sizes(0, (0, 3), (0.4f, 8), (1, 2)), Color = Colors((0, 0xC0000000 | color), (1, color)),
            },
        },
    };
}
