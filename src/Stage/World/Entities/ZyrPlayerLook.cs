/*
 * Draws a player's appearance for monsters whose type calls for one and keeps it on the entity as
 * a component. Put does so from the spawn record; later readers go through Of, which gives null
 * for monsters without such a look.
 */
namespace ZyrMobile.Stage.World;

/// <summary>Thieves and hunters among the monsters, who look like players.</summary>
public sealed class ZyrPlayerLook : Component
{
    /// <summary>
    /// Suit 0 and an empty dress make Pieces return nothing until Put has set a look.
    /// </summary>
    static readonly PlayerLook.Look None = new(-1, 0, 0, -1, [], 0);

    public PlayerLook.Look Look { get; private set; } = None;

    /// <summary>Gives a monster such a look if it should have one.</summary>
    public static void Put(GameData data, ZyrEntity entity, SpawnedObject record)
    {
        if (record is not { Kind: SpawnKind.Monster, Ref: { } row } || !PlayerLook.Applies(row.Type))
            return;
        try
        {
            var helmet = ModelChange.DrawHelmHa(Random.Shared.Next(2));
            // Max keeps the bound at 1 or more, so a draw from an empty choice gives 0.
            var look = PlayerLook.Build(row, record.Appearance, race => PlayerBodies.Of(data, race), data.GetObject, id => data.Skills?.Get(id),
                code => ModelChange.ItemByCode(data.Items, code), static below => Random.Shared.Next(Math.Max(1, below)), helmet);
            // A null result leaves any earlier look untouched.
            if (look != null)
                (entity.Owner.Get<ZyrPlayerLook>() ?? entity.Owner.Add<ZyrPlayerLook>()).Look = look;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] player look {row.CodeName}: {failure.Message}");
        }
    }

    public static ZyrPlayerLook? Of(ZyrEntity? entity) => entity.Lives() ? entity.Owner.Get<ZyrPlayerLook>() : null;

    /// <summary>Ids of all that it wears.</summary>
    public IReadOnlyList<uint> Pieces() => Look.Suit == 0 ? Look.Dress : [.. Look.Dress, Look.Suit];
}
