using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>Shadows below the nearest characters: soft discs, or what <see cref="Detail"/> makes of their bodies.</summary>
public sealed class ZyrCharacterShadows
{
    public const int MaxDiscs = 10;
    /// <summary>Below this a body has no shadow.</summary>
    const float LeastRadius = 1, MostRadius = 10000, RadiusMargin = 5;
    /// <summary>Whoever is so far above the ground stands on a bridge, and his shadow doesn't fall through it.</summary>
    const float OnBridge = 15;
    const float DiscAlpha = 168 / 255f;
    const string Picture = @"skybox\shadowsphere.ddj";

    readonly GroundShadow?[] discs = new GroundShadow?[MaxDiscs];
    readonly List<(ZyrEntity Entity, ZyrOptionRuntime.EntityState State, float Distance)> nearest = new(MaxDiscs + 1);
    Material? material;
    Texture? picture;
    bool failed;

    public ZyrShadowDetail Detail { get; } = new();

    public static bool IsCharacter(ZyrEntity entity) => ZyrEntity.IsCharacterKind(entity.Kind);

    /// <summary>The width of a disc; 0 for none.</summary>
    public static float Width(float radius) => radius >= LeastRadius ? Math.Min(radius, MostRadius) + RadiusMargin : 0;

    /// <param name="focus">The shadows nearest to it are drawn.</param>
    /// <param name="canDraw">Pictures of bodies can be drawn.</param>
    public void Draw(Dictionary<ZyrEntity, ZyrOptionRuntime.EntityState> entities, Vector3 focus, int shadow, bool canDraw)
    {
        Detail.Idle();
        if (shadow != OptionSet.ShadowDetail)
            Detail.Release();
        if (shadow == OptionSet.ShadowNone || entities.Count == 0)
            return;
        if (shadow == OptionSet.ShadowDetail && canDraw && Detail.Prepare())
        {
            Choose(entities, focus, ZyrShadowDetail.Reach, static (_, state) => state.Parts.Count > 0);
            Detail.Draw(nearest);
        }
        else if (Prepare())
        {
            Choose(entities, focus, float.PositiveInfinity, static (entity, _) => IsCharacter(entity) && !entity.IsHidden && entity.Model.Lives() && Width(entity.BcRadius) > 0);
            for (var i = 0; i < nearest.Count; i++)
                DrawDisc(discs[i] ??= new(), nearest[i].Entity);
        }
        nearest.Clear();
    }

    public void Release()
    {
        Detail.Release();
        material?.Destroy();
        foreach (var disc in discs)
            disc?.Free();
        Array.Clear(discs);
        material = null;
    }

    /// <summary>Puts the nearest ones in order; of equally near ones the first counts.</summary>
    void Choose(Dictionary<ZyrEntity, ZyrOptionRuntime.EntityState> entities, Vector3 focus, float reach, Func<ZyrEntity, ZyrOptionRuntime.EntityState, bool> isWanted)
    {
        nearest.Clear();
        foreach (var (entity, state) in entities)
        {
            if (entity.Gone)
                continue;
            var distance = Vector3.DistanceSquared(entity.Position, focus);
            // Who rides stands where his mount does.
            var feet = (entity.RidingOn ?? entity).Position;
            if (!(distance <= reach * reach) || nearest.Count == MaxDiscs && distance >= nearest[^1].Distance
                || !entity.Owner.IsActive || !isWanted(entity, state) || !ZyrCharacterSightFeature.Shown(entity)
                || feet.Y - ZyrShadowDetail.TerrainHeight?.Invoke(feet) > OnBridge)
                continue;
            var at = nearest.Count;
            while (at > 0 && distance < nearest[at - 1].Distance)
                at--;
            nearest.Insert(at, (entity, state, distance));
            if (nearest.Count > MaxDiscs)
                nearest.RemoveAt(MaxDiscs);
        }
    }

    void DrawDisc(GroundShadow disc, ZyrEntity entity)
    {
        var (at, width) = (entity.Position, Width(entity.BcRadius));
        var reach = Math.Min((int)(width / MapConstants.CellSize + 1), GroundShadow.MostReach);
        if (!disc.Lay(at, reach, reach, reach))
            return;
        // Across the ground, with the character in the picture's middle.
        var toPicture = new Matrix4x4(1 / width, 0, 0, 0, 0, 0, 0, 0, 0, 1 / width, 0, 0, 0.5f - at.X / width, 0.5f - at.Z / width, 0, 1);
        disc.Draw(material!, toPicture, new(DiscAlpha, 0, 0));
    }

    bool Prepare()
    {
        if (material != null && picture.Lives())
            return true;
        if (failed)
            return false;
        picture = ZyrTextureCache.Get(Picture, "Map")?.Texture;
        if (picture == null || !GroundShadow.Shader.IsSupported)
        {
            failed = true;
            Log.Warning($"[ZyrMobile] the circle shadow needs {Picture} and the shadow shader: shadows stay off");
            return false;
        }
        picture.SetWrap(GpuWrap.Clamp, GpuWrap.Clamp);
        material ??= new(GroundShadow.Shader, "circle shadow");
        material.Set("_MainTex", picture);
        return true;
    }
}
