using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What a tap and a double tap do. The dead only get the question of a new life again; taps on the ground go on in PlayerWalk.
public sealed partial class WorldInput
{
    /// <summary>Pixels that a press may move and still be a tap; from so many seconds on it is a long one.</summary>
    public const float TapSlop = 12;
    public const double LongPressSeconds = 0.5;

    const float PickReach = 8000;
    const uint PickMask = ~(1u << ZyrNavObject.BlockerLayer);

    /// <summary>A finger is no point: rays this far apart, in parts of the screen, look for who is under it.</summary>
    const float FingerSpread = 0.016f;
    const int FingerRays = 9, MiddleRay = 4;

    readonly RayHit[] hits = new RayHit[64];

    /// <summary>Selects, talks, attacks, picks up or walks.</summary>
    void OnTapped(Vector2 screen)
    {
        var tapped = EntityAt(screen, out var ground, out var tappedMe);
        if (LetsThrough(tapped))
            tapped = null;
        // The loading picture covers the world only from the next frame on.
        if (my.Figure is not { Gone: false } me || services.IsTeleporting || services.PlacementTap?.Invoke(ground?.Point) == true || isHeld() || services.StructureTap?.Invoke(camera.RayAt(screen)) == true)
            return;
        if (me.Dead)
        {
            if (tappedMe)
                ZyrCombatFeature.ShowRebirthBoxAgain();
        }
        else if (tapped != null)
            Tap(tapped);
        else
            walk.TapGround(screen, ground);
    }

    void Tap(ZyrEntity tapped)
    {
        switch (tapped.Kind)
        {
            case SpawnKind.Portal:
                walk.TalkTo(tapped);
                walk.LeaveWay();
                return;
            case SpawnKind.Item:
                actions.PickUp(tapped.UniqueId, ActionProtocol.ClickPickup(tapped.OwnerJid, my.Character.AccountJid, services.InParty));
                return;
        }
        land.Ring?.Follow(tapped);
        var isTarget = tapped == targeting.Meant;
        if (isTarget && tapped.Kind == SpawnKind.Guard && actions.AttackTarget())
            return;
        if (tapped.Kind is SpawnKind.Npc or SpawnKind.Guard)
        {
            walk.TalkTo(tapped);
            walk.LeaveWay();
            return;
        }
        if (tapped is { Kind: SpawnKind.Player, StallTitle: not null })
        {
            if (isTarget)
                actions.AttackPk(tapped, forced: false, ask: false);
            walk.VisitStall(tapped);
        }
        else if (isTarget && tapped.Kind is SpawnKind.Monster or SpawnKind.Structure)
            actions.AttackTarget();
        else if (isTarget && tapped.Kind is SpawnKind.Player or SpawnKind.Cos && actions.AttackPk(tapped, forced: false, ask: false))
            return;
        else if (tapped.Kind is SpawnKind.Monster or SpawnKind.Cos || targeting.Awaited == 0)
            targeting.Select(tapped, "a tap");
    }

    void OnDoubleTapped(Vector2 screen)
    {
        if (my.Figure is { Gone: false, Dead: false } && EntityAt(screen, out _, out _) is { } tapped)
            actions.DoubleTap(tapped);
    }

    void OnLongPressed(Vector2 screen)
    {
        if (my.Figure is { Gone: false, Dead: false })
            OnTapped(screen);
    }

    void OnPressed(Vector2 screen)
    {
        if (my.Figure.Lives())
            hover.Pressed(screen);
    }

    /// <summary>Who is nearest under a finger, or else the ground in its middle. A mouse points: whoever is right under it comes before his neighbours.</summary>
    ZyrEntity? EntityAt(Vector2 screen, out RayHit? ground, out bool tappedMe)
    {
        (ground, tappedMe) = (null, false);
        var me = my.Figure;
        ZyrEntity? best = null;
        var nearest = float.MaxValue;
        var window = EngineHost.Current.Window;
        var spread = new Vector2(window.Width, window.Height) * FingerSpread;
        for (var turn = 0; turn < FingerRays; turn++)
        {
            // The middle one comes first.
            if (turn == 1 && nearest <= PickReach && ZyrHardwareCursor.On)
                break;
            var i = (turn + MiddleRay) % FingerRays;
            var ray = camera.RayAt(screen + spread * new Vector2(i % 3 - 1, i / 3 - 1));
            var count = Physics.CastAll(ray, PickReach, PickMask, hits, backFaces: true);
            foreach (ref readonly var hit in hits.AsSpan(0, count))
            {
                var entity = hit.Collider.Owner.GetAbove<ZyrEntity>();
                if (entity == null)
                {
                    if (i == MiddleRay && ground == null && land.TakesGround(hit, camera))
                        ground = hit;
                }
                else if (entity == me)
                    tappedMe |= i == MiddleRay;
                else if (CanBeTapped(entity) && hit.Distance + (LetsThrough(entity) ? PickReach : 0) is var away && away < nearest)
                    (best, nearest) = (entity, away);
            }
        }
        Array.Clear(hits);
        if (best?.Rider is { } rider && rider != me)
            best = rider;
        return best is { UniqueId: not 0 } ? best : null;
    }

    bool CanBeTapped(ZyrEntity entity) => entity != my.Figure?.RidingOn && entity.Kind != SpawnKind.EventObject
        && ZyrCharacterSightFeature.Shown(entity is { UniqueId: 0, Rider: { } rider } ? rider : entity)
        && (!entity.Dead || entity.Kind > SpawnKind.Structure);

    /// <summary>Ruins and open gates: whoever stands in or behind them is meant.</summary>
    static bool LetsThrough(ZyrEntity? entity) => entity is { Kind: SpawnKind.Structure } && !ZyrFortressTargetsFeature.Clickable(entity.UniqueId);
}

public sealed partial class PlayerActions
{
    /// <summary>A double tap attacks at once.</summary>
    public void DoubleTap(ZyrEntity prey)
    {
        switch (DoubleClickRules.For(prey.Kind, prey == my.Figure))
        {
            case DoubleClickRules.Branch.Cos when PkRules.DoubleClickCos(sides.Rules, sides.PkCos(prey), sides.IsMyPet(prey), forced: false):
            case DoubleClickRules.Branch.Monster when PkRules.EventMonsterAllows(data.GetObject(prey.RefObjId)):
                break;
            case DoubleClickRules.Branch.Player when PkRules.DoubleClickPlayer(sides.Rules, sides.PkPlayer(prey.UniqueId), forced: false):
                if (!line.Offline)
                    targeting.Select(prey, "a double tap");
                break;
            default:
                return;
        }
        Strike(prey);
    }
}
