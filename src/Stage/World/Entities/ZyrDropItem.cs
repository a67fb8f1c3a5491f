using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.World;

/// <summary>An item on the ground, beside its <see cref="ZyrEntity"/>.</summary>
public sealed class ZyrDropItem : Component
{
    static readonly DropEffectQueue<ZyrDropItem> Turns =
        new(static item => item.wantsEffects ? item.EffectsOf(item.Model) : 0, static item => item.StartEffects(item.Model));

    static ZyrDropItem? hovered;

    readonly List<ZyrEffect> effects = [];
    // How many of the shared effects it takes.
    int taken;
    bool wantsEffects;

    // Gold on its way down, and the seconds that this and fading still take.
    ZyrModel? falling;
    float fallLeft, fadeLeft;
    bool fades;

    ZyrNameplate? plate;
    string text = "";
    Vector4 color = Vector4.One;
    bool nameAlways, keyWasHeld;

    uint dropper;
    double dropperFallsBy;
    Func<uint, ZyrEntity?>? findDropper;
    readonly List<SceneObject> hiddenParts = [];
    readonly List<Collider> hiddenColliders = [];

    /// <summary>The player holds the key that shows all names near him.</summary>
    public static bool ViewKeyHeld { get; set; }

    public ZyrModel? Model { get; private set; }
    /// <summary>Its monster still falls: nobody can pick it up yet.</summary>
    public bool HiddenByDropper => dropper != 0;

    /// <summary>Shows the name of the drop under the pointer.</summary>
    public static void PointerOn(ZyrEntity? entity)
    {
        var now = entity.Lives() && entity.Kind == SpawnKind.Item ? entity.Owner.Get<ZyrDropItem>() : null;
        if (now == hovered)
            return;
        var before = hovered;
        hovered = now;
        if (before.Lives())
            before.RefreshName();
        now?.RefreshName();
    }

    /// <param name="singleSpawn">It has just been dropped: gold falls to the ground.</param>
    /// <returns>False when it has no model.</returns>
    public bool Build(RefObject item, bool singleSpawn)
    {
        Model = (DropVisuals.ModelPath(item.DropModelPath) is { } path ? TryBuild(path) : null) ?? TryBuild(DropVisuals.MissingModel);
        if (Model == null)
            return false;
        PlayMotion(Model);
        if (DropVisuals.FallsFirst(item.Type, singleSpawn) && TryBuild(DropVisuals.GoldFallModel) is { } gold)
        {
            fallLeft = Math.Min(PlayMotion(gold), DropVisuals.MaxFallSeconds);
            if (fallLeft > 0)
            {
                falling = gold;
                Model.Owner.ActiveSelf = false;
                Turns.Started(EffectsOf(gold));
                StartEffects(gold);
                return true;
            }
            gold.Owner.Destroy();
        }
        WantEffects();
        return true;
    }

    /// <param name="always">The name shows without the key, too.</param>
    public void SetName(string text, uint argb, bool always)
    {
        (this.text, color, nameAlways) = (text, ZyrUi.Argb(argb), always);
        RefreshName();
    }

    /// <summary>Hides it until the monster that dropped it has fallen.</summary>
    public void WaitForDropper(uint dropperUid, Func<uint, ZyrEntity?> find)
    {
        if (dropperUid == 0 || fades || HiddenByDropper)
            return;
        (dropper, findDropper, dropperFallsBy) = (dropperUid, find, Clock.Real + DeathRules.UnseenBlowSeconds);
        if (!DropperStands())
        {
            (dropper, findDropper) = (0, null);
            return;
        }
        foreach (var part in Owner.Children)
            if (part.ActiveSelf && part != plate?.Owner)
                hiddenParts.Add(part);
        foreach (var part in hiddenParts)
            part.ActiveSelf = false;
        foreach (var component in Owner.Components)
            if (component is Collider { IsEnabled: true } collider)
                hiddenColliders.Add(collider);
        foreach (var collider in hiddenColliders)
            collider.IsEnabled = false;
        if (hovered == this)
            hovered = null;
        RefreshName();
    }

    /// <summary>Fades out, then destroys its entity.</summary>
    public void Disappear()
    {
        if (fades)
            return;
        if (HiddenByDropper || Model == null)
        {
            Owner.Destroy();
            return;
        }
        foreach (var component in Owner.Components)
            if (component is Collider collider)
                collider.IsEnabled = false;
        wantsEffects = false;
        StopEffects();
        (fades, fadeLeft) = (true, DropVisuals.DisappearSeconds);
    }

    protected override void Update()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Drops);
        if (HiddenByDropper)
        {
            // Who stands longer than any death waits to be seen only has the number of the one who dropped it.
            if (Clock.Real < dropperFallsBy && DropperStands())
                return;
            Reveal();
        }
        if (ViewKeyHeld || keyWasHeld)
        {
            keyWasHeld = ViewKeyHeld;
            RefreshName();
        }
        if (fades)
        {
            fadeLeft -= Clock.Delta;
            if (fadeLeft <= 0)
                Owner.Destroy();
            else
                ZyrModelAlpha.Set(falling ?? Model, fadeLeft / DropVisuals.DisappearSeconds);
        }
        else if (falling != null && (fallLeft -= Clock.Delta) < 0)
            Land();
    }

    protected override void Destroyed()
    {
        if (hovered == this)
            hovered = null;
        wantsEffects = false;
        StopEffects();
    }

    ZyrModel? TryBuild(string path)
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

    /// <returns>Seconds that it takes; 0 when it goes on for ever.</returns>
    static float PlayMotion(ZyrModel model)
    {
        if (model.Animator is not { } animator || model.FindClip(DropVisuals.MotionType, DropVisuals.MotionGroup) is not { } clip)
            return 0;
        animator.OnlyWhenVisible = true;
        animator.Play(clip, clip.IsCyclic);
        return clip.IsCyclic ? 0 : clip.DurationMs / 1000f;
    }

    /// <summary>The gold lies on the ground.</summary>
    void Land()
    {
        StopEffects();
        falling!.Owner.ActiveSelf = false;
        falling.Owner.Destroy();
        falling = null;
        Model!.Owner.ActiveSelf = true;
        Owner.Get<ZyrEntity>()?.AddPickCollider();
        WantEffects();
    }

    void WantEffects()
    {
        wantsEffects = true;
        Turns.Want(this);
    }

    int EffectsOf(ZyrModel? model)
    {
        if (Gone || model == null)
            return 0;
        var count = 0;
        foreach (var particle in model.Resource.Particles)
        {
            // A model with a particle on a bone that it lacks shows none.
            if (particle.Flag == 0 && BoneOf(model, particle) == null)
                return 0;
            count++;
        }
        return count;
    }

    static SceneObject? BoneOf(ZyrModel model, BsrParticle particle) => model.Skeleton?.Bones.GetValueOrDefault(particle.Bone);

    void StartEffects(ZyrModel? model)
    {
        taken = EffectsOf(model);
        if (taken == 0)
            return;
        foreach (var particle in model!.Resource.Particles)
        {
            if (particle.Path.Length == 0)
                continue;
            var onBone = particle.Flag == 0;
            try
            {
                var place = onBone ? default : new Vector3(particle.Position.X, particle.Position.Y, particle.Position.Z);
                if (ZyrEffect.Play(particle.Path, onBone ? BoneOf(model, particle) : model.Owner, place, 1, loop: true, loopFromRoot: true) is { } effect)
                    effects.Add(effect);
            }
            catch (Exception failure)
            {
                Log.Warning($"[ZyrMobile] drop effect {particle.Path}: {failure.Message}");
            }
        }
    }

    void StopEffects()
    {
        foreach (var effect in effects)
            if (effect.Lives())
                effect.Owner.Destroy();
        effects.Clear();
        var ended = taken;
        taken = 0;
        Turns.Ended(ended);
    }

    bool DropperStands()
    {
        try
        {
            var found = findDropper?.Invoke(dropper);
            return found.Lives() && DropVisuals.DropperHides(true, ZyrEntity.IsCharacterKind(found.Kind) || found.Kind == SpawnKind.Structure, !found.Dead);
        }
        catch (Exception failure)
        {
            Log.Warning("[ZyrMobile] drop dropper lookup: " + failure.Message);
            return false;
        }
    }

    void Reveal()
    {
        (dropper, findDropper) = (0, null);
        foreach (var part in hiddenParts)
            if (part.Lives())
                part.ActiveSelf = true;
        foreach (var collider in hiddenColliders)
            if (collider.Lives())
                collider.IsEnabled = true;
        hiddenParts.Clear();
        hiddenColliders.Clear();
        RefreshName();
    }

    void RefreshName()
    {
        var distance = ViewKeyHeld && ZyrNameplates.Viewer.Lives()
            ? Vector3.Distance(Transform.Position, ZyrNameplates.Viewer.Transform.Position) : float.MaxValue;
        if (text.Length == 0 || !DropVisuals.NameShown(HiddenByDropper, hovered == this, ViewKeyHeld, distance, nameAlways))
        {
            if (plate != null)
                plate.Owner.ActiveSelf = false;
            return;
        }
        if (plate == null)
        {
            if (fades)
                return;
            var anchor = new SceneObject("Name", Owner) { Transform = { LocalPosition = new(0, DropVisuals.NameHeight, 0) } };
            plate = anchor.Add<ZyrNameplate>(static plate => plate.Kind = PlateKind.Item);
        }
        plate.Owner.ActiveSelf = true;
        if (plate.Name == text && plate.NameColor == color)
            return;
        (plate.Name, plate.NameColor) = (text, color);
        plate.Changed();
    }
}
