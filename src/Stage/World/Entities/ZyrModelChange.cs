/*
 * Gives an entity another row of the object table as its body for a while, and keeps what is
 * needed to go back. Requests and buffs both lead to Begin or End: Begin saves the own row and
 * shape before it overwrites them, GiveBack restores them, and Rebuild builds the model and raises
 * Changed. The component stays on its owner after a change, so isRunning tells whether one is on,
 * and Of checks it. A second change is refused while one runs.
 */
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.World;

/// <summary>Another body for a while, by an item or a skill.</summary>
public sealed class ZyrModelChange : Component
{
    bool isRunning;
    /// <summary>
    /// BodyScale from before the change, saved because TakeSize resets it for players.
    /// </summary>
    byte ownShape;

    /// <summary>A change began, ended or got other clothes.</summary>
    public static event Action<ZyrEntity>? Changed;

    /// <summary>Its own row in the object table.</summary>
    public uint OriginalRef { get; private set; }
    /// <summary>What it wears meanwhile.</summary>
    public IReadOnlyList<uint> Items { get; private set; } = [];

    /// <summary>The running change.</summary>
    public static ZyrModelChange? Of(ZyrEntity? entity) => entity.Lives() && entity.Owner.Get<ZyrModelChange>() is { isRunning: true } change ? change : null;

    /// <summary>The row of its own body, whatever it looks like.</summary>
    public static uint PreviewRef(ZyrEntity? entity) => Of(entity)?.OriginalRef ?? entity?.RefObjId ?? 0;

    /// <param name="refObjId">0 ends the change.</param>
    /// <returns>False when it was refused.</returns>
    public static bool Change(GameData data, ZyrEntity entity, uint refObjId, IReadOnlyList<uint> items)
    {
        if (!entity.Lives())
            return false;
        if (refObjId == 0)
            return End(data, entity);
        // Only a player's list that isn't empty is sorted out by slot; others are worn as given.
        var pieces = entity.Kind == SpawnKind.Player && items.Count > 0 ? ModelChange.Pieces(items, id => data.Items?.Get(id), SlotOf) : items;
        return Begin(data, entity, refObjId, pieces);
    }

    /// <summary>Ends it without building the old body.</summary>
    public static void Forget(GameData data, ZyrEntity entity)
    {
        if (Of(entity) is not { } change)
            return;
        // The row and sizes are restored at once, but the model on screen stays the changed one
        // until somebody rebuilds it.
        change.GiveBack(data, entity);
        Handlers.Run(Changed, entity, "after a body was given back");
    }

    /// <summary>The other body is his own from now on.</summary>
    public static void Keep(GameData data, ZyrEntity? entity)
    {
        if (Of(entity) is not { } change)
            return;
        // RefObjId and the sizes stay as they are. With the flag off, PreviewRef answers with the
        // new row, and a later change saves that row as the own one.
        change.isRunning = false;
        Rebuild(data, entity!);
    }

    /// <summary>For each buff; few change the body.</summary>
    public static void BuffStarted(GameData? data, ZyrEntity? entity, SkillInfo? skill)
    {
        if (data == null || !entity.Lives() || skill == null)
            return;
        ZyrBossForm.BuffDeco(data, entity, skill, started: true);
        if (!ModelChange.Msch(skill.Params, out var kind, out var level) || kind != ModelChange.MschIllusion ||
            ModelChange.DrawIllusion(Draw, race => PlayerBodies.Of(data, race), level) is not { } illusion)
            return;
        var running = Of(entity);
        // The clothes must fit the body that will wear them: the drawn one for a new change, the
        // present one when a change already runs. Gender 0 is female; a missing row gives null,
        // which is not 0 and so counts as male.
        var isMale = data.GetObject(running == null ? illusion.RefObjId : entity.RefObjId)?.Gender != 0;
        var dress = ModelChange.IllusionDress(illusion.Race, isMale, illusion.Level, illusion.Armour, illusion.Weapon,
            ModelChange.DrawHelmHa(Draw(2)), code => ModelChange.ItemByCode(data.Items, code));
        if (running == null)
        {
            Begin(data, entity, illusion.RefObjId, dress);
            return;
        }
        // The body stays during a running change; only its clothes are replaced.
        running.Items = ModelChange.DressOver(running.Items, dress, entity.Kind == SpawnKind.Player, id => data.Items?.Get(id), SlotOf);
        Rebuild(data, entity);
    }

    public static void BuffEnded(GameData? data, ZyrEntity? entity, SkillInfo? skill)
    {
        if (data == null || !entity.Lives() || skill == null)
            return;
        ZyrBossForm.BuffDeco(data, entity, skill, started: false);
        // Any kind of this parameter ends the change, not just an illusion, and also one that
        // Change began. Without a running change End does nothing.
        if (ModelChange.Msch(skill.Params, out _, out _))
            End(data, entity);
    }

    static bool Begin(GameData data, ZyrEntity entity, uint refObjId, IReadOnlyList<uint> pieces)
    {
        // Beginning twice would save the borrowed row as OriginalRef, and the own body would be
        // lost.
        if (Of(entity) != null || data.GetObject(refObjId) is not { ModelPath.Length: > 0 })
            return false;
        var change = entity.Owner.Get<ZyrModelChange>() ?? entity.Owner.Add<ZyrModelChange>();
        (change.isRunning, change.OriginalRef, change.ownShape, change.Items) = (true, entity.RefObjId, entity.BodyScale, pieces);
        // Must come after the own row was saved above and before TakeSize, which reads the new row
        // through RefObjId.
        entity.RefObjId = refObjId;
        TakeSize(data, entity);
        ZyrOptimizeCloth.Pick(entity);
        Rebuild(data, entity);
        return true;
    }

    static bool End(GameData data, ZyrEntity entity)
    {
        if (Of(entity) is not { } change)
            return false;
        change.GiveBack(data, entity);
        ZyrSkillLooks.DropWithoutEnd(entity);
        ZyrOptimizeCloth.Pick(entity);
        Rebuild(data, entity);
        return true;
    }

    void GiveBack(GameData data, ZyrEntity entity)
    {
        isRunning = false;
        entity.RefObjId = OriginalRef;
        TakeSize(data, entity);
        // Has to follow TakeSize, which has just set a player's BodyScale to None.
        entity.BodyScale = ownShape;
    }

    /// <summary>Another body has another size, and no steps of its own.</summary>
    static void TakeSize(GameData data, ZyrEntity entity)
    {
        // An unknown row leaves the former sizes in place.
        if (data.GetObject(entity.RefObjId) is not { } row)
            return;
        if (entity.Kind == SpawnKind.Player)
            entity.BodyScale = BodyShape.None;
        entity.BaseScale = ModelChange.ModelScale(row);
        var size = data.Effects.Characters.GetValueOrDefault(row.CodeName) is { Size: > 0 } known ? known.Size : NameplateRules.UsualSize;
        entity.NameHeight = NameplateRules.NameHeight(size, row.ScalePercent);
        entity.BcRadius = row.BcRadius;
    }

    static void Rebuild(GameData data, ZyrEntity entity)
    {
        ZyrActors.Rebuild(data, entity, "model change");
        Handlers.Run(Changed, entity, "after somebody got another body");
    }

    static int SlotOf(RefObject item) => InventoryProtocol.EquipSlotFor(item.Type);
    /// <summary>
    /// Gives 0 to below - 1, so Draw(2) is 0 or 1; a negative bound would make Next throw.
    /// </summary>
    static int Draw(int below) => below < 1 ? 0 : Random.Shared.Next(below);
}
