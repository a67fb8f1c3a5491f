using ZyrMobile.Data;
using ZyrMobile.Engine;

namespace ZyrMobile.Stage.World;

/// <summary>Another body for a while, by an item or a skill.</summary>
public sealed class ZyrModelChange : Component
{
    /// <summary>Its own row in the object table.</summary>
    public uint OriginalRef { get; private set; }
    /// <summary>What it wears meanwhile.</summary>
    public IReadOnlyList<uint> Items { get; private set; } = [];

    /// <summary>The running change.</summary>
    public static ZyrModelChange? Of(ZyrEntity? entity) => entity.Lives() ? entity.Owner.Get<ZyrModelChange>() : null;

    /// <param name="refObjId">0 ends the change.</param>
    /// <returns>False when it was refused.</returns>
    public static bool Change(GameData data, ZyrEntity entity, uint refObjId, IReadOnlyList<uint> items) => false;

    /// <summary>Ends it without building the old body.</summary>
    public static void Forget(GameData data, ZyrEntity entity) => Of(entity)?.Destroy();

    /// <summary>For each buff; few change the body.</summary>
    public static void BuffStarted(GameData? data, ZyrEntity? entity, SkillInfo? skill) { }
    public static void BuffEnded(GameData? data, ZyrEntity? entity, SkillInfo? skill) { }
}
