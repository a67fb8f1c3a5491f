using ZyrMobile.Stage.Game;

namespace ZyrMobile.Stage.World;

/// <summary>How somebody looks now: his body and all that he wears.</summary>
/// <param name="RefObjId">The body's row in the object table.</param>
/// <param name="Equipment">Item ids, as the avatars over them.</param>
public readonly record struct ActorLook(uint RefObjId, IReadOnlyCollection<uint>? Equipment = null, IReadOnlyCollection<uint>? Avatars = null)
{
    /// <summary>Plus levels of the equipment, by which it glows.</summary>
    public Func<uint, byte>? PlusOf { get; init; }
    /// <summary>What running skills put on.</summary>
    public IReadOnlyCollection<VisualChangeRow?>? SkillRows { get; init; }
    /// <summary>Hour of the day, for what shows only at some; null for none of that.</summary>
    public int? Hour { get; init; }
    /// <summary>Which sets he wears whole; null to find out.</summary>
    public SetModelState? Sets { get; init; }
    /// <summary>Another colour, for those who wear nothing.</summary>
    public int MaterialSetId { get; init; }
    /// <summary>Weapon and shield are put away.</summary>
    public bool Riding { get; init; }

    public bool IsBare => Equipment is not { Count: > 0 } && Avatars is not { Count: > 0 } && SkillRows is not { Count: > 0 };

    /// <summary>A boss's form, in place of the model of its row.</summary>
    public string? FormModel { get; init; }

    /// <param name="inWorld">
    /// As others see him now: in another body, with what running skills put on, and as a rider. Else he himself, for pictures in windows.
    /// </param>
    public static ActorLook Of(GameData? data, ZyrEntity entity, bool inWorld)
    {
        if (ZyrPlayerLook.Of(entity) is { Look.BodyRef: not 0 } player)
            return new(player.Look.BodyRef, player.Pieces()) { SkillRows = inWorld ? entity.SkillLooks : null };
        var change = ZyrModelChange.Of(entity);
        if (inWorld && change != null)
            return new(entity.RefObjId, change.Items);
        var equipment = ZyrBrenxLooks.Equipment(data, entity, inWorld);
        return new(ZyrModelChange.PreviewRef(entity), equipment, entity.Avatars)
        {
            PlusOf = ZyrBrenxLooks.PlusOf(entity, equipment),
            SkillRows = inWorld ? entity.SkillLooks : null,
            Hour = inWorld ? ZyrVisualClock.Hour : null,
            MaterialSetId = change == null ? entity.MaterialSetId : 0,
            Riding = inWorld && entity.RidingOn != null,
            FormModel = entity.FormModelPath,
        };
    }
}
