using ZyrMobile.Data;

namespace ZyrMobile.Stage.World;

/// <summary>Dresses crowds simply when the player chose so.</summary>
public static class ZyrOptimizeCloth
{
    /// <summary>What the choice depends on; null for those who keep their clothes.</summary>
    public static Func<ZyrEntity, OptimizeCloth.Inputs?>? InputsOf { get; set; }

    public static void Spawned(ZyrEntity entity) { }
    public static void Tracked(ZyrEntity entity) { }

    /// <summary>Gives its own clothes back.</summary>
    public static void Undress(ZyrEntity entity) { }
    public static void Apply(ZyrEntity entity) { }

    /// <summary>Chooses its clothes anew; true when they changed.</summary>
    public static bool Pick(ZyrEntity entity) => false;
}
