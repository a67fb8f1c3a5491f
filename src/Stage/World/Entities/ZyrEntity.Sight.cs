using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>Whether it is seen and how it is lit.</summary>
public sealed partial class ZyrEntity
{
    const double ShadeInterval = 0.25;
    // The ground's light as the model's shader takes it, in steps of a byte.
    const float ShadeSteps = 384, OpenSky = 0.5f;

    static readonly PropertyName ObjectAmbient = "_ZyrObjectAmbient";
    static readonly List<Renderer> Found = [];

    HiddenBy hiddenBy;
    bool hovered;
    (int Frame, Camera? Camera, bool Result) inView;
    double nextShade;
    // Null without ground.
    int? shade;
    // In a dungeon, the nearest of the room's lamps.
    bool isInDungeon;
    (DofLight? Light, Vector3 At) lamp;
    (ZyrModel? Model, float Size, int? Shade, bool IsHidden, bool IsInDungeon, DofLight? Lamp) drawn;
    // Its clothes are new.
    bool isRedressed;
    ViewGroup? seenAsOne;

    /// <summary>The pointer is on it.</summary>
    public bool Hovered
    {
        get => hovered;
        set
        {
            if (hovered == value)
                return;
            hovered = value;
            if (Plate != null)
                Plate.Hovered = value;
            Plate?.Changed();
        }
    }

    /// <summary>How visible its model is at most: less for one who is half seen.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>What rage, states and skills do to its body, once they have done something.</summary>
    internal ZyrBodyLook? BodyLook { get; set; }

    /// <summary>It has just come into sight and fades in.</summary>
    internal ZyrAppear? Appearing { get; set; }

    internal bool IsHidden => hiddenBy != HiddenBy.None;

    /// <summary>Hides it, with its plate, booth and all that is added later, while any reason holds.</summary>
    public void Hide(HiddenBy why, bool on)
    {
        var was = hiddenBy;
        hiddenBy = on ? hiddenBy | why : hiddenBy & ~why;
        if (was == hiddenBy)
            return;
        ShowPlate();
        RefreshLook();
    }

    /// <summary>Whether its tap box is in a camera's view; true without a camera.</summary>
    public bool InView(Camera? camera)
    {
        if (camera == null)
            return true;
        if (inView.Frame != Clock.Frame || inView.Camera != camera)
        {
            var box = HasTapBox ? new Bounds(tapBox!.Center, tapBox.Size / 2).Transform(Transform.World) : new(Position, new(0.5f));
            inView = (Clock.Frame, camera, Frustum.Meets(Frustum.Of(camera), box));
        }
        return inView.Result;
    }

    void ShowPlate()
    {
        if (Plate.Lives())
            Plate.Owner.ActiveSelf = (hiddenBy & ~HiddenBy.Scale) == HiddenBy.None && !Disappearing;
    }

    /// <summary>Tells all that it is made of whether it shows, and how light the ground is.</summary>
    /// <param name="anew">Something was added.</param>
    void RefreshLook(bool anew = false)
    {
        var isDue = Clock.Time >= nextShade;
        if (!isDue && !isRedressed && !anew && Model == drawn.Model && IsHidden == drawn.IsHidden)
            return;
        if (isDue)
        {
            // Those who came together don't ask together.
            nextShade = Clock.Time + (nextShade == 0 ? ShadeInterval * (Id % 16 + 1) / 16 : ShadeInterval);
            LookForLight();
        }
        var now = (Model, Model?.Transform.LocalScale.X ?? 1, shade, IsHidden, isInDungeon, lamp.Light);
        if (now == drawn && !anew && !isRedressed)
            return;
        (drawn, isRedressed) = (now, false);
        Found.Clear();
        Owner.CollectBelow(Found, inactiveToo: true);
        foreach (var renderer in Found)
        {
            // Effects ask by themselves.
            if (renderer.Owner.Has<ZyrEffect>(out _))
                continue;
            renderer.Hidden = IsHidden;
            if (renderer.Material?.Shader.Name != ZyrModelBuilder.ModelShader)
                continue;
            renderer.Properties!.Set(ObjectAmbient, shade / ShadeSteps ?? OpenSky);
            ZyrDungeon.ClearLight(renderer.Properties);
            if (lamp.Light != null)
                ZyrDungeon.SetPointLight(renderer.Properties, lamp.Light, lamp.At);
            else if (isInDungeon)
                ZyrDungeon.SetDungeonLight(renderer.Properties);
        }
        GroupFound();
        Found.Clear();
    }

    /// <summary>What it is made of is drawn or left out as one.</summary>
    void GroupFound()
    {
        var toLocal = Space.Inverse(Transform.World);
        Bounds? all = null;
        var longest = 0f;
        foreach (var renderer in Found)
        {
            if (renderer.Mesh == null || renderer.Owner.Has<ZyrEffect>(out _))
                continue;
            var box = renderer.LocalBounds.Transform(renderer.Transform.World * toLocal);
            all = all?.With(box) ?? box;
            if (renderer is not SkinnedRenderer)
                longest = Math.Max(longest, box.Extents.Length() * 2);
            renderer.Group = seenAsOne ??= new(Owner);
        }
        if (all is { } own && seenAsOne != null)
            // The box of a skin is twice as large as its body, for all poses; what hangs from a bone swings about that.
            seenAsOne.Box = own with { Extents = Vector3.Max(own.Extents, own.Extents / 2 + new Vector3(longest)) };
        Model?.Animator?.SeenWith = seenAsOne;
    }

    /// <summary>Something new hangs on it: that hides, and is lit, with the rest.</summary>
    internal void OnDressed() => isRedressed = true;

    void LookForLight()
    {
        (shade, isInDungeon, lamp) = (null, false, default);
        if (GroundProbe == null)
            return;
        if (ZyrDungeon.Current is { } dungeon)
        {
            isInDungeon = true;
            dungeon.LightAt(Position, out lamp.Light, out lamp.At, out _);
        }
        else if (ZyrNavigation.TerrainShade(Position, out var ambient))
            shade = Math.Clamp((int)MathF.Round(ambient * ShadeSteps), 0, 255);
    }
}
