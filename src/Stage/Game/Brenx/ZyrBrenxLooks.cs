using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>What a server's own rules, and the player's choices there, take away from how people look.</summary>
public static class ZyrBrenxLooks
{
    /// <summary>All normal while nobody sets it.</summary>
    public static BrenxLooks.State State { get; internal set; }

    /// <summary>Skills show no effects.</summary>
    public static bool SkillEffectsOff => State.SkillEffectsOff;

    /// <summary>The items that somebody is shown with: his own list when all of them show.</summary>
    /// <param name="inWorld">As others see him, not in a window.</param>
    public static IReadOnlyList<uint> Equipment(GameData? data, ZyrEntity entity, bool inWorld) =>
        inWorld && State.PlainModels && data != null && entity is { IsMe: false, Kind: SpawnKind.Player }
            ? BrenxLooks.PlainEquipment(entity.Equipment, id => data.Items?.Get(id), IsMale(data, entity)) ?? entity.Equipment
            : entity.Equipment;

    /// <summary>Plus levels of shown items: a plain one glows as what it stands for.</summary>
    /// <param name="shown">What <see cref="Equipment"/> gave.</param>
    public static Func<uint, byte> PlusOf(ZyrEntity entity, IReadOnlyList<uint> shown) =>
        shown == entity.Equipment ? entity.PlusOf : id => BrenxLooks.PlusAt(id, shown, entity.Equipment, entity.PlusOf);

    public static bool IsMale(GameData data, ZyrEntity entity) => data.GetObject(entity.RefObjId) is { Gender: 1 };

    public static bool DecoEffectAllowed(ZyrEntity? owner) => !(SkillEffectsOff && owner.Lives()) && ZyrOptions.EffectAllowed(owner);

    /// <param name="mineOrMonster">They belong to the player or a monster.</param>
    public static bool DecoEffectAllowed(bool mineOrMonster) => !SkillEffectsOff && ZyrOptions.EffectAllowed(mineOrMonster);
}
