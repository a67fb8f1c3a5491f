using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The tower or gate that stands between the camera and the player: he is seen through it. The camera doesn't come nearer
/// for it, since whoever strikes such a thing stands among its posts.
/// </summary>
sealed class SeeThroughStructure
{
    const int MostHits = 32;

    /// <summary>How visible it stays, and how much of it fades in a second.</summary>
    const float Least = 0.35f, Speed = 3;

    readonly RayHit[] hits = new RayHit[MostHits];
    readonly SeeThroughBody body = new();
    ZyrEntity? faded;
    float share = 1;

    public void Look(Vector3 eye, Vector3 player)
    {
        var between = Between(eye, player);
        if (between != null && between != faded)
            (faded, share) = (between, 1);
        if (faded == null)
            return;
        share = Math.Clamp(share + (between != null ? -Speed : Speed) * Clock.Delta, Least, 1);
        body.Fade(faded, (int)(share * byte.MaxValue));
        if (share == 1)
            faded = null;
    }

    public void ShowAgain()
    {
        body.ShowAgain();
        (faded, share) = (null, 1);
    }

    ZyrEntity? Between(Vector3 eye, Vector3 player)
    {
        var way = player - eye;
        var length = way.Length();
        if (!(length > 0))
            return null;
        var found = hits.AsSpan(0, Physics.CastAll(new(eye, way / length), length, 1u << ZyrEntity.PickLayer, hits));
        ZyrEntity? nearest = null;
        foreach (ref readonly var hit in found)
            if (nearest == null && hit.Collider.Owner.Get<ZyrEntity>() is { Kind: SpawnKind.Structure, Dead: false } structure)
                nearest = structure;
        found.Clear();
        return nearest;
    }
}
