using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Fades somebody in who has just come into sight.</summary>
public sealed class ZyrAppear : IEntityPart
{
    public const float Seconds = 2;

    const float Full = 255, LongestFrame = 3;

    readonly float rate;
    ZyrModel? model;
    // The opacity that this fade gave last: whoever gives another one has taken over.
    float written = -1;

    ZyrAppear(float seconds) => rate = Full / seconds;

    /// <summary>Whether those who appear fade in.</summary>
    public static bool SpawnFades { get; set; } = true;

    public EntityStep Step => EntityStep.Colour;
    public bool Running { get; private set; } = true;

    /// <summary>0 to 255.</summary>
    public float Alpha { get; private set; }

    /// <summary>Fades in characters other than the player's own.</summary>
    public static void Spawned(ZyrEntity? entity)
    {
        if (SpawnFades && entity is { IsMe: false } && ZyrEntity.IsCharacterKind(entity.Kind))
            Begin(entity, Seconds);
    }

    /// <summary>Null for a time that is none.</summary>
    public static ZyrAppear? Begin(ZyrEntity? entity, float seconds)
    {
        if (!entity.Lives() || !(seconds > 0) || !float.IsFinite(seconds))
            return null;
        if (entity.Appearing is { } earlier)
        {
            entity.Leave(earlier);
            if (entity.Model.Lives() && ZyrModelAlpha.Of(entity.Model) == earlier.written)
                ZyrModelAlpha.Set(entity.Model, 1);
        }
        entity.Join(entity.Appearing = new(seconds));
        return entity.Appearing;
    }

    public void Tick(ZyrEntity entity, float seconds)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Appear);
        var shown = entity.Model.Lives() ? entity.Model : null;
        // Whoever is faint for another reason, like an invisible friend, stays so.
        var isMine = shown == null || ZyrModelAlpha.Of(shown) == (shown == model ? written : 1);
        Alpha = Math.Min(Alpha + rate * Math.Min(seconds, LongestFrame), Full);
        if (shown != null && isMine)
        {
            model = shown;
            // A model that comes after the time shows at once.
            if (Alpha < Full || written >= 0)
                ZyrModelAlpha.Set(shown, Alpha < Full ? MathF.Floor(Alpha) / Full : 1);
            written = ZyrModelAlpha.Of(shown);
        }
        if (Alpha < Full && isMine)
            return;
        Running = false;
        entity.Leave(this);
        entity.Appearing = null;
    }
}
