using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>Its model and what it wears. To change the dress: write the lists, then <see cref="ZyrActors.RedressInPlace"/>.</summary>
public sealed partial class ZyrEntity
{
    const float SmallestScale = 0.05f, LargestScale = 10;
    // A model without size can't be placed.
    const float HiddenScale = 0.0001f;
    const int MaxModelEffects = 64;

    float baseScale = 1;

    /// <summary>Each new model but that of <see cref="Init"/>.</summary>
    public static event Action<ZyrEntity>? ModelReplaced;
    /// <summary>It stands up from a separate model of its death: the world builds its own again.</summary>
    public static event Action<ZyrEntity>? ModelRebuildNeeded;

    /// <summary>Null while it is still being read, or for good.</summary>
    public ZyrModel? Model { get; private set; }
    /// <summary>When its model was asked for and when it came; −1 before.</summary>
    public double ModelAskedAt { get; set; } = -1;
    public double ModelReadAt { get; set; } = -1;

    /// <summary>0 hides it, else 0.05 to 10.</summary>
    public float BaseScale
    {
        get => baseScale;
        set
        {
            value = value switch
            {
                0 => 0,
                > 0 and < float.PositiveInfinity => Math.Clamp(value, SmallestScale, LargestScale),
                _ => 1,
            };
            if (value == baseScale)
                return;
            baseScale = value;
            ApplyScale();
        }
    }

    /// <summary>A player's steps of height and volume; 255 for none.</summary>
    public byte BodyScale
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            ApplyScale();
            if (Kind == SpawnKind.Player)
                ZyrBodyShape.ApplyVolume(Model, value);
        }
    } = BodyShape.None;

    public int MaterialSetId { get; set; }

    public List<uint> Equipment => field ??= [];
    public List<uint> Avatars => field ??= [];
    public Dictionary<uint, byte> EquipmentPlus => field ??= [];

    /// <summary>A separate model for its death, and whether that shows.</summary>
    public string? DieModelPath { get; set; }
    public bool ShowsDieModel { get; private set; }
    /// <summary>A boss's form in place of the model of its row.</summary>
    public string? FormModelPath { get; set; }

    /// <summary>What running skills put on.</summary>
    public List<VisualChangeRow> SkillLooks => field ??= [];
    /// <summary>Looks that depend on conditions; <see cref="ConditionDecos"/> has the effect of each.</summary>
    public List<VisualChangeRow> ConditionRows => field ??= [];
    public List<ZyrSystemDeco?> ConditionDecos => field ??= [];

    /// <summary>Shown while it runs, and its name among the effects.</summary>
    public ZyrSystemDeco? RunEffect { get; set; }
    public string? RunEffectSet { get; set; }

    /// <summary>It wears the form of a devil spirit.</summary>
    public bool DevilForm { get; set; }
    public int DevilLevel { get; set; }

    public byte PlusOf(uint itemId) => EquipmentPlus.GetValueOrDefault(itemId);

    /// <summary>Shows or hides the weapon for the form of a devil spirit.</summary>
    public void ApplyDevilWeapon()
    {
        if (!DevilForm || !Model.Lives())
            return;
        if (baseClip == null)
            Model.ShowWeapon(false);
        else if (Model.FindClip(baseType, baseKind == BaseKind.Stall ? ZyrModel.DefaultGroup : WeaponGroup, out var family) != null)
            ShowDevilWeapon(baseType, family);
    }

    /// <summary>Takes the awaited model, or a stand-in where there is none.</summary>
    public void AttachVisual(ZyrModel? model, SceneObject? fallback = null)
    {
        if (model != null)
            ReplaceModel(model);
        else
            fallback?.Attach(Owner);
        // A gate keeps its own box.
        if (Kind != SpawnKind.Portal || tapsModel)
            using (ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.PickBox))
                AddPickCollider();
        RefreshLook(anew: true);
    }

    /// <summary>Swaps the model; null leaves it bare.</summary>
    public void ReplaceModel(ZyrModel? model)
    {
        var held = baseKind == BaseKind.Idle && baseClip != null ? baseType : NoIdle;
        var weapon = Model?.WeaponGroup;
        Install(model);
        if (model == null)
            return;
        if (string.Equals(weapon, model.WeaponGroup, StringComparison.OrdinalIgnoreCase))
            heldIdle = held;
        using (ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.FirstMotion))
            if (Dead)
                ShowDeath(fell: false);
            else
            {
                actionUntil = 0;
                // The motion that held him has gone with the old body.
                EndCastLoop();
                RefreshBase();
                if (IsDown)
                    downLoop = PlayMotion(KnockdownRules.AniDownLoop, 0, 0);
            }
        using (ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.ModelReplaced))
            ModelReplaced?.Invoke(this);
    }

    void Install(ZyrModel? model)
    {
        using var _ = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.Install);
        if (Model.Lives() && Model != model)
            Model.Owner.Destroy();
        Model = model;
        ShowsDieModel = false;
        ForgetMotions();
        if (model == null)
            return;
        model.Owner.Attach(Owner);
        model.Transform.LocalPosition = default;
        model.Transform.LocalRotation = Quaternion.Identity;
        ApplyScale(refit: false);
        if (Kind == SpawnKind.Player)
            ZyrBodyShape.ApplyVolume(model, BodyScale);
        if (model.Animator is { } animator)
        {
            animator.OnlyWhenVisible = animator.IsDriven = true;
            animator.MotionEnded += OnMotionEnded;
            animator.MotionKey += OnMotionKey;
            animator.Dressed += OnDressed;
        }
        using (ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.ModelEffects))
            StartEffects(model);
    }

    static void StartEffects(ZyrModel model)
    {
        try
        {
            ZyrRegionBuilder.StartOwnEffects(model, MaxModelEffects);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] model effects {model.Owner.Name}: {failure.Message}");
        }
    }

    /// <param name="refit">The tap box follows.</param>
    void ApplyScale(bool refit = true)
    {
        if (!Model.Lives())
            return;
        var scale = baseScale * Kind switch
        {
            SpawnKind.Player => BodyShape.Height(BodyScale),
            SpawnKind.Monster => MonsterRarity.ModelScale(Rarity),
            _ => 1,
        };
        Hide(HiddenBy.Scale, !(scale > 0));
        var size = new Vector3(scale > 0 ? scale : HiddenScale);
        if (Model.Transform.LocalScale == size)
            return;
        Model.Transform.LocalScale = size;
        if (refit && tapsModel)
            AddPickCollider();
    }

    // The spirit's own motions have its weapon in them.
    void ShowDevilWeapon(uint type, string? family)
    {
        const uint hurt2 = 9;
        if (DevilForm && family != null && type is not (ZyrAnimationType.Hit or hurt2 or MotionRules.AniPick))
            Model!.ShowWeapon(!ZyrSkillLooks.IsDevilFamily(family));
    }
}
