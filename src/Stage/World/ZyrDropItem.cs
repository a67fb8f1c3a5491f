using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Stage.Game.Brenx;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>
/// An item on the ground, beside its <see cref="ZyrEntity"/>. It hides until the monster that dropped it has fallen; gold
/// falls to the ground first.
/// </summary>
public sealed class ZyrDropItem : Component
{
    static ZyrDropItem? hovered;

    readonly DropEffects effects = new();
    readonly List<SceneObject> hiddenParts = [];
    readonly List<Collider> hiddenColliders = [];

    /// <summary>Money on its way down.</summary>
    ZyrModel? fall;

    // Seconds; below 0 for no such thing.
    float fallLeft = -1, fadeLeft = -1;

    ZyrNameplate? plate;
    string text = "";
    uint color;
    bool nameAlways, sawViewKey;
    uint dropper;
    Func<uint, ZyrEntity?>? findDropper;

    /// <summary>The player holds the key that shows all names near him.</summary>
    public static bool ViewKeyHeld { get; set; }

    public ZyrModel? Model { get; private set; }

    /// <summary>Its monster still falls: nobody can pick it up yet.</summary>
    public bool HiddenByDropper => dropper != 0;

    /// <summary>Shows the name of the drop under the pointer.</summary>
    public static void PointerOn(ZyrEntity? entity)
    {
        var item = entity.Lives() && entity.Kind == SpawnKind.Item ? entity.Owner.Get<ZyrDropItem>() : null;
        if (item == hovered)
            return;
        var before = hovered;
        hovered = item;
        if (before.Lives())
            before.ShowName();
        item?.ShowName();
    }

    /// <param name="singleSpawn">It has just been dropped: gold falls to the ground.</param>
    /// <returns>False when it has no model.</returns>
    public bool Build(RefObject item, bool singleSpawn)
    {
        Model = (DropVisuals.ModelPath(item.DropModelPath) is { } path ? ModelOf(path) : null) ?? ModelOf(DropVisuals.MissingModel);
        if (Model == null)
            return false;
        Play(Model);
        if (DropVisuals.FallsFirst(item.Type, singleSpawn) && ModelOf(DropVisuals.GoldFallModel) is { } money)
        {
            fallLeft = Math.Min(Play(money), DropVisuals.MaxFallSeconds);
            if (fallLeft > 0)
            {
                fall = money;
                Model.Owner.ActiveSelf = false;
                effects.Start(money);
                return true;
            }
            fallLeft = -1;
            money.Owner.Destroy();
        }
        effects.Want(Model);
        return true;
    }

    /// <param name="always">The name shows without the key, too.</param>
    public void SetName(string text, uint argb, bool always)
    {
        (this.text, color, nameAlways) = (text, argb, always);
        ShowName();
    }

    /// <summary>Hides it until the monster that dropped it has fallen.</summary>
    public void WaitForDropper(uint dropperUid, Func<uint, ZyrEntity?> find)
    {
        if (dropperUid == 0 || fadeLeft >= 0)
            return;
        (dropper, findDropper) = (dropperUid, find);
        if (!DropperStands())
        {
            (dropper, findDropper) = (0, null);
            return;
        }
        foreach (var part in Owner.Children)
            if (part.ActiveSelf && part != plate?.Owner)
            {
                part.ActiveSelf = false;
                hiddenParts.Add(part);
            }
        foreach (var component in Owner.Components)
            if (component is Collider { IsEnabled: true } collider)
            {
                collider.IsEnabled = false;
                hiddenColliders.Add(collider);
            }
        if (hovered == this)
            hovered = null;
        ShowName();
    }

    /// <summary>Fades out, then destroys its entity.</summary>
    public void Disappear()
    {
        if (fadeLeft >= 0)
            return;
        if (HiddenByDropper || Model == null)
        {
            Owner.Destroy();
            return;
        }
        foreach (var component in Owner.Components)
            if (component is Collider collider)
                collider.IsEnabled = false;
        effects.Stop();
        fadeLeft = DropVisuals.DisappearSeconds;
    }

    protected override void Update()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Drops);
        if (HiddenByDropper)
        {
            if (DropperStands())
                return;
            Reveal();
        }
        if (ViewKeyHeld || sawViewKey)
        {
            sawViewKey = ViewKeyHeld;
            ShowName();
        }
        if (fadeLeft >= 0)
            Fade();
        else if (fall != null && (fallLeft -= Clock.Delta) < 0)
            Land();
    }

    protected override void Destroyed()
    {
        if (hovered == this)
            hovered = null;
        effects.Stop();
    }

    void Fade()
    {
        fadeLeft = Math.Max(0, fadeLeft - Clock.Delta);
        if (fadeLeft == 0)
            Owner.Destroy();
        else
            ZyrModelAlpha.Set(fall ?? Model, fadeLeft / DropVisuals.DisappearSeconds);
    }

    void Land()
    {
        effects.Stop();
        fall!.Owner.Destroy();
        fall = null;
        Model!.Owner.ActiveSelf = true;
        Owner.Get<ZyrEntity>()?.AddPickCollider();
        effects.Want(Model);
    }

    void Reveal()
    {
        (dropper, findDropper) = (0, null);
        foreach (var part in hiddenParts)
            part.ActiveSelf = true;
        foreach (var collider in hiddenColliders)
            collider.IsEnabled = true;
        hiddenParts.Clear();
        hiddenColliders.Clear();
        ShowName();
    }

    bool DropperStands() => findDropper?.Invoke(dropper) is { } who && who.Lives() && DropVisuals.DropperHides(true, who.Kind < SpawnKind.Item, !who.Dead);

    void ShowName()
    {
        var distance = ViewKeyHeld && ZyrNameplates.Viewer is { Gone: false } viewer
            ? Vector3.Distance(viewer.Transform.Position, Transform.Position) : float.MaxValue;
        var shows = text.Length > 0 && DropVisuals.NameShown(HiddenByDropper, hovered == this, ViewKeyHeld, distance, nameAlways);
        if (!shows || plate == null && fadeLeft >= 0)
        {
            if (plate != null)
                plate.Owner.ActiveSelf = false;
            return;
        }
        if (plate == null)
        {
            var holder = new SceneObject("Name", Owner);
            holder.Transform.LocalPosition = new(0, DropVisuals.NameHeight, 0);
            plate = holder.Add<ZyrNameplate>(static each => each.Kind = PlateKind.Item);
        }
        plate.Owner.ActiveSelf = true;
        if (plate.Name == text && plate.NameColor == BrenxPlate.Argb(color))
            return;
        (plate.Name, plate.NameColor) = (text, BrenxPlate.Argb(color));
        plate.Changed();
    }

    ZyrModel? ModelOf(string path)
    {
        try
        {
            var model = ZyrActors.BuildShared(path);
            model.Owner.Attach(Owner);
            return model;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] drop model {path}: {failure.Message}");
            return null;
        }
    }

    /// <summary>Plays its motion; gives the seconds of one that ends.</summary>
    static float Play(ZyrModel model)
    {
        if (model.Animator is not { } animator || model.FindClip(DropVisuals.MotionType, DropVisuals.MotionGroup) is not { } clip)
            return 0;
        animator.OnlyWhenVisible = true;
        animator.Play(clip, clip.IsCyclic);
        return clip.IsCyclic ? 0 : clip.DurationMs / 1000f;
    }
}
