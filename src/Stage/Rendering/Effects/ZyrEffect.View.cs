using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Rendering;

/// <summary>Whether the effect is in sight, and the triangles that show it then.</summary>
partial class ZyrEffect
{
    ShapeRenderer? renderer;
    // What the triangles were made for; no camera while they are out of date.
    (Camera? Camera, int CameraVersion) built;
    // Round all elements; null when they have to be looked at again, empty when none of them draws anything.
    Bounds? box;
    bool isEmpty;

    List<Renderer>? ownerRenderers;
    IEffectOwner? character;
    bool soughtCharacter;

    bool isLight;
    LightEffectFade? lightFade;
    bool? probed;

    /// <summary>A probe found the light in sight, or hidden.</summary>
    public void ProbeAnswered(bool seen) => probed = seen;

    /// <summary>Elements are not where they were when it was last drawn.</summary>
    void Changed() => (box, built.Camera) = (null, null);

    void Show()
    {
        var light = Probe != 0 && ZyrEffectProbes.On && ZyrEffectProbes.Available;
        if (light != isLight)
        {
            isLight = light;
            renderer?.SetMaterials(Asset!.Materials(light));
            // What a probe had faded is an ordinary effect again.
            if (!light && fadeRate == 0)
                Opacity = 1;
        }
        if (Hidden || FindCamera() is not { } camera || !IsWanted(camera))
        {
            Hide();
            return;
        }
        var now = (camera, camera.Transform.Version);
        if (now != built)
            Build(camera);
        built = now;
    }

    void Hide()
    {
        built.Camera = null;
        if (renderer is { Hidden: false })
            renderer.Hidden = true;
    }

    Camera? FindCamera() => Camera.Lives() ? Camera : Cameras.Main;

    IEffectOwner? FindCharacter()
    {
        if (!soughtCharacter)
            (soughtCharacter, character) = (true, Owner.GetAbove<IEffectOwner>());
        return character;
    }

    bool IsWanted(Camera camera)
    {
        var character = FindCharacter();
        // What has a draw owner is in view when that is.
        if (character != null && (DrawOwner.Lives() ? character.HidesEffects : !character.IsShownTo(camera)))
            return false;
        var eye = camera.Transform.Position;
        if (isLight)
            return Shine(camera) && IsInView(camera);
        var isOwned = character != null || DrawOwner.Lives();
        if (!isOwned && !(Vector3.DistanceSquared(rootAt, eye) < DrawDistance * DrawDistance) || !IsInView(camera))
            return false;
        return DrawOwner.Lives() || character is { IsMe: true } || camera != Cameras.Main ||
            DrawBudget.Offer(Vector3.DistanceSquared(character?.Owner.Transform.Position ?? rootAt, eye));
    }

    /// <summary>Lets a light glow up while its probes see it, and fade when something hides it.</summary>
    bool Shine(Camera camera)
    {
        var frame = Clock.Frame;
        lightFade ??= new(frame - 1);
        var asks = ZyrEffectProbes.QueryFrame();
        var seen = probed ?? lightFade.Seen;
        probed = null;
        if (lightFade.Step(seen, frame, Clock.DeltaMs))
            Opacity = lightFade.Alpha / 255f;
        if (asks)
            ZyrEffectProbes.Add(this, camera, LightEffect.ProbePoint(Probe, rootAt, camera.Transform.Position));
        return lightFade.Alpha != 0;
    }

    bool IsOwnerSeen()
    {
        if (!DrawOwner!.IsActive)
            return false;
        // A character's own box serves all its effects, and leaves its bones in peace while nobody sees them.
        return FindCamera() is not { } camera || (DrawOwnerBox ?? FindCharacter()?.Box ?? OwnerBounds()) is not { } box || Frustum.Meets(Frustum.Of(camera), box);
    }

    /// <summary>The box in the world round all that the draw owner shows but its effects; null when it shows nothing.</summary>
    Bounds? OwnerBounds()
    {
        if (ownerRenderers == null)
        {
            DrawOwner!.CollectBelow(ownerRenderers = [], inactiveToo: true);
            ownerRenderers.RemoveAll(static each => each.Owner.GetAbove<ZyrEffect>() != null);
        }
        Bounds? box = null;
        foreach (var each in ownerRenderers)
            if (each.Runs)
                box = box?.With(each.WorldBounds) ?? each.WorldBounds;
        return box;
    }

    /// <summary>Elements out of view cost no triangles.</summary>
    bool IsInView(Camera camera)
    {
        if (simulation!.RelinkForDraw())
            Changed();
        box ??= BoxRound(simulation.Instances);
        return !isEmpty && Frustum.Meets(Frustum.Of(camera), box.Value);
    }

    Bounds BoxRound(ReadOnlySpan<EffectInstance> elements)
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var element in elements)
            if (Asset!.Nodes[element.NodeIndex] is { } resource)
            {
                var scale = Vector3.Abs(element.Scale);
                var reach = new Vector3(Math.Max(Math.Max(scale.X, scale.Y), scale.Z) * resource.Radius);
                (min, max) = (Vector3.Min(min, element.Position - reach), Vector3.Max(max, element.Position + reach));
            }
        isEmpty = min.X > max.X;
        return isEmpty ? default : Bounds.Between(min * simScale + origin, max * simScale + origin);
    }

    void Build(Camera camera)
    {
        if (renderer == null)
            (renderer = Owner.Add<ShapeRenderer>()).SetMaterials(Asset!.Materials(isLight));
        var toWorld = Matrix4x4.CreateScale(simScale);
        toWorld.Translation = origin;
        var eye = (camera.Transform.Position - origin) / simScale;
        if (!EffectGeometry.Build(renderer, Asset!, simulation!.Instances, toWorld, camera.Transform, eye))
            Hide();
        else if (renderer.Hidden)
            renderer.Hidden = false;
    }
}
