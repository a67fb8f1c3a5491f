using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Who and what hides the player from his own camera is seen through: the tower, gate, well, big beast or waiting horse between them, and whoever
/// stands right before the eye. The camera doesn't come nearer for them, since whoever strikes a gate stands among its posts.
/// </summary>
sealed class SeeThroughOthers
{
    const int MostHits = 32;

    /// <summary>How near the eye somebody has to be, who would fill the screen there.</summary>
    const float BeforeTheEye = 10;

    /// <summary>How visible they stay, and how much of them fades in a second. Of a horse that waits there only a brown veil would stay: it is gone.</summary>
    const float Least = 0.35f, Speed = 3;

    /// <summary>So many seconds after his last blow, a fight is over.</summary>
    const double FightLasts = 4;

    readonly RayHit[] hits = new RayHit[MostHits];
    readonly Collider[] near = new Collider[MostHits];
    readonly List<Other> others = [];
    readonly Stack<Other> spare = [];
    ZyrEntity? self;
    double struckAt = double.NegativeInfinity;
    Vector3 lookedFrom, lookedAt;

    /// <param name="who">The player, who has his own way to fade, as has his mount.</param>
    public void Look(Vector3 eye, Vector3 player, ZyrEntity? who)
    {
        (self, lookedFrom, lookedAt) = (who, eye, player);
        if (who != null && ZyrCombatFeature.InAttackState(who.UniqueId))
            struckAt = Clock.Time;
        foreach (var other in others)
            other.IsInTheWay = false;
        FindBetween(eye, player);
        // A beast's head may hide only his legs.
        if (who != null)
            FindBeasts(eye, who.Position + new Vector3(0, who.Height552 / 2, 0));
        FindNear(eye);
        for (var i = others.Count - 1; i >= 0; i--)
            if (!others[i].Step())
            {
                others[i].ShowAgain();
                spare.Push(others[i]);
                others.RemoveAt(i);
            }
    }

    /// <summary>Whoever taps there means what lies behind it. A well beyond the player is meant itself, and so is a big beast unless it is all around the eye.</summary>
    public bool LetsTapsThrough(ZyrEntity one) => one.Kind != SpawnKind.Structure && Find(one) is { IsInTheWay: true } && !(IsBigBeast(one) && !one.Surrounds(lookedFrom))
        && Vector3.Dot(one.Position - lookedAt, lookedFrom - lookedAt) > 0;

    /// <summary>A fortress gate is struck from among its posts; but whoever is seen through it is meant before it.</summary>
    public bool GivesWayToTaps(ZyrEntity one) => one.Kind == SpawnKind.Structure && Find(one) is { IsInTheWay: true };

    /// <summary>He fades in another way from now on, as a horse does on which the player has got.</summary>
    public void LetGoOf(ZyrEntity? one)
    {
        if (one == null || Find(one) is not { } other)
            return;
        other.ShowAgain();
        others.Remove(other);
        spare.Push(other);
    }

    public void ShowAgain()
    {
        others.ForEach(static other => other.ShowAgain());
        others.Clear();
    }

    void FindBetween(Vector3 eye, Vector3 player)
    {
        // Under a roof the eye is within the structure's box, where no ray meets it.
        HideWithin(new(eye, default), IsStructure);
        var found = Between(eye, player);
        var hasStructure = false;
        foreach (ref readonly var hit in found)
            if (hit.Collider.Owner.Get<ZyrEntity>() is { } one && (IsWaitingPet(one) || IsBigBeast(one) || !hasStructure && IsStructure(one)))
            {
                hasStructure |= IsStructure(one);
                Hide(one);
            }
        found.Clear();
    }

    void FindBeasts(Vector3 eye, Vector3 player)
    {
        var found = Between(eye, player);
        foreach (ref readonly var hit in found)
            if (hit.Collider.Owner.Get<ZyrEntity>() is { } one && IsBigBeast(one))
                Hide(one);
        found.Clear();
    }

    Span<RayHit> Between(Vector3 eye, Vector3 player)
    {
        var way = player - eye;
        var length = way.Length();
        return length > 0 ? hits.AsSpan(0, Physics.CastAll(new(eye, way / length), length, 1u << ZyrEntity.PickLayer, hits)) : [];
    }

    /// <summary>One that is taller than the player hides all of him.</summary>
    bool IsBigBeast(ZyrEntity one) => one is { Kind: SpawnKind.Monster, Dead: false } && self is { Height552: > 0 and var height } && one.Height552 > height;

    /// <summary>Portals stand on the land as wells, arches and the like.</summary>
    static bool IsStructure(ZyrEntity one) => one is { Kind: SpawnKind.Structure or SpawnKind.Portal, Dead: false };

    /// <summary>A horse that waits where its rider fights hides all of him.</summary>
    bool IsWaitingPet(ZyrEntity one) => one is { Kind: SpawnKind.Cos, Rider: null, IsMoving: false } && Clock.Time - struckAt < FightLasts;

    void FindNear(Vector3 eye) => HideWithin(new(eye, new(BeforeTheEye)),
        static one => one.Kind is SpawnKind.Player or SpawnKind.Monster or SpawnKind.Npc or SpawnKind.Cos or SpawnKind.Guard);

    void HideWithin(in Bounds place, Func<ZyrEntity, bool> fades)
    {
        var found = near.AsSpan(0, Physics.Overlap(place, 1u << ZyrEntity.PickLayer, near));
        foreach (var collider in found)
            if (collider.Owner.Get<ZyrEntity>() is { } one && one != self && one != self?.RidingOn && fades(one))
                Hide(one);
        found.Clear();
    }

    void Hide(ZyrEntity one)
    {
        var other = Find(one);
        if (other == null)
        {
            others.Add(other = spare.TryPop(out var used) ? used : new());
            other.One = one;
        }
        other.IsInTheWay = true;
    }

    Other? Find(ZyrEntity one)
    {
        foreach (var other in others)
            if (other.One == one)
                return other;
        return null;
    }

    sealed class Other
    {
        readonly SeeThroughBody body = new();
        float share = 1;

        public ZyrEntity? One { get; set; }
        public bool IsInTheWay { get; set; }

        /// <returns>Whether any of it is still faded.</returns>
        public bool Step()
        {
            share = Math.Clamp(share + (IsInTheWay ? -Speed : Speed) * Clock.Delta, One is { Kind: SpawnKind.Cos, Rider: null } ? 0 : Least, 1);
            body.Fade(One, (int)(share * byte.MaxValue));
            return One is { Gone: false } && (share < 1 || IsInTheWay);
        }

        public void ShowAgain()
        {
            body.ShowAgain();
            (One, share) = (null, 1);
        }
    }
}
