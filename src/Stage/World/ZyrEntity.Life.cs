using System.Numerics;
using ZyrMobile.Data;

namespace ZyrMobile.Stage.World;

/// <summary>How it is hit, dies, stands up and leaves.</summary>
public sealed partial class ZyrEntity
{
    /// <summary>The fall is over.</summary>
    public static event Action<ZyrEntity>? DieMotionEnded;
    /// <summary>A hit has been shown.</summary>
    public static event Action<ZyrEntity>? HitShown;

    /// <summary>As the server told: 1 alive, 2 or 24 dead.</summary>
    public byte LifeState { get; set; }
    /// <summary>The server calls it dead.</summary>
    public bool LifeDead => LifeState is 2 or 24;
    /// <summary>Its death has been shown.</summary>
    public bool Dead { get; private set; }
    /// <summary>It fades out.</summary>
    public bool Disappearing { get; private set; }

    /// <summary>A living monster or structure.</summary>
    public bool IsAttackable => !Dead && Kind is SpawnKind.Monster or SpawnKind.Structure;

    public static void RaiseHitShown(ZyrEntity? entity)
    {
        if (entity is { Gone: false })
            HitShown?.Invoke(entity);
    }

    /// <param name="fell">It falls now; otherwise it lies there already.</param>
    public void Die(bool fell)
    {
        Dead = true;
        if (fell)
            DieMotionEnded?.Invoke(this);
    }

    public void Revive()
    {
        Dead = false;
        if (ShowsDieModel)
            ModelRebuildNeeded?.Invoke(this);
    }

    /// <summary>Fades out, then destroys itself.</summary>
    public void Disappear()
    {
        Disappearing = true;
        Owner.Destroy();
    }

    public void KnockDown(Vector3 thrownTo, bool enter) => WalkTo(thrownTo);
    public void StandFromDown() { }
}
