using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>Its model and what it wears. To change the dress: write the lists, then <see cref="ZyrActors.RedressInPlace"/>.</summary>
public sealed partial class ZyrEntity
{
    const float SmallestScale = 0.05f, LargestScale = 10;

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
        set => baseScale = value switch
        {
            0 => 0,
            > 0 and < float.PositiveInfinity => Math.Clamp(value, SmallestScale, LargestScale),
            _ => 1,
        };
    }

    /// <summary>A player's steps of height and volume; 255 for none.</summary>
    public byte BodyScale { get; set; } = 255;
    public int MaterialSetId { get; set; }

    public List<uint> Equipment { get; } = [];
    public List<uint> Avatars { get; } = [];
    public Dictionary<uint, byte> EquipmentPlus { get; } = [];

    /// <summary>A separate model for its death, and whether that shows.</summary>
    public string? DieModelPath { get; set; }
    public bool ShowsDieModel { get; private set; }
    /// <summary>A boss's form in place of the model of its row.</summary>
    public string? FormModelPath { get; set; }

    /// <summary>What running skills put on.</summary>
    public List<VisualChangeRow> SkillLooks { get; } = [];
    /// <summary>Looks that depend on conditions; <see cref="ConditionDecos"/> has the effect of each.</summary>
    public List<VisualChangeRow> ConditionRows { get; } = [];
    public List<ZyrSystemDeco?> ConditionDecos { get; } = [];

    /// <summary>Shown while it runs, and its name among the effects.</summary>
    public ZyrSystemDeco? RunEffect { get; set; }
    public string? RunEffectSet { get; set; }

    /// <summary>It wears the form of a devil spirit.</summary>
    public bool DevilForm { get; set; }
    public int DevilLevel { get; set; }

    public byte PlusOf(uint itemId) => EquipmentPlus.GetValueOrDefault(itemId);

    /// <summary>Shows or hides the weapon for the form of a devil spirit.</summary>
    public void ApplyDevilWeapon() { }

    /// <summary>Takes the awaited model, or a stand-in where there is none.</summary>
    public void AttachVisual(ZyrModel? model, SceneObject? fallback = null)
    {
        if (model != null)
            ReplaceModel(model);
        else
            fallback?.Attach(Owner);
        AddPickCollider();
    }

    /// <summary>Swaps the model; null leaves it bare.</summary>
    public void ReplaceModel(ZyrModel? model)
    {
        Install(model);
        if (model != null)
            ModelReplaced?.Invoke(this);
    }

    void Install(ZyrModel? model)
    {
        if (Model.Lives() && Model != model)
            Model.Owner.Destroy();
        Model = model;
        ShowsDieModel = false;
        model?.Owner.Attach(Owner);
    }
}
