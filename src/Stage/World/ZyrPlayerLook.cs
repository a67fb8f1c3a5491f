using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Net;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>Thieves and hunters among the monsters, who look like players.</summary>
public sealed class ZyrPlayerLook : Component
{
    static readonly PlayerLook.Look None = new(-1, 0, 0, -1, [], 0);

    public PlayerLook.Look Look { get; private set; } = None;

    /// <summary>Gives a monster such a look if it should have one.</summary>
    public static void Put(GameData data, ZyrEntity entity, SpawnedObject record) { }

    public static ZyrPlayerLook? Of(ZyrEntity? entity) => entity.Lives() ? entity.Owner.Get<ZyrPlayerLook>() : null;

    /// <summary>Ids of all that it wears.</summary>
    public IReadOnlyList<uint> Pieces() => Look.Suit == 0 ? Look.Dress : [.. Look.Dress, Look.Suit];

    public ZyrModel? Build(GameData data) => Look.BodyRef == 0 ? null : ZyrActors.BuildCharacter(data, Look.BodyRef, Pieces());
}
