using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Taps on the world, and the pointer over it.
public sealed partial class ZyrWorld
{
    const float PickReach = 8000;

    /// <summary>A finger is no point: rays this far apart, in parts of the screen, look for who is under it.</summary>
    const float FingerSpread = 0.016f;
    const int FingerRays = 9, MiddleRay = 4;

    const double LongestWalkToTalk = 20;

    const int LastLocal = 1919;
    const byte Cancellable = 1;

    readonly RayHit[] pickHits = new RayHit[64];
    readonly MoveGate moveGate = new();

    /// <summary>A tap that waits because my shown walk already leads there.</summary>
    Vector3? postponedTap;

    /// <summary>To whom I walk to talk to him.</summary>
    (uint Uid, double Since, bool Moved) walkToTalk;

    /// <summary>The dead don't walk, nor does who minds his stall.</summary>
    bool CanWalk => player is { Gone: false, Dead: false } && !selling;

    MotionBits MyStates => !player.Lives() ? MotionBits.None
        : player.MotionStates | (ZyrCombatFeature.InAttackState(me.UniqueId) ? MotionBits.Attack : 0) | (player.Dead ? MotionBits.Dead : 0);

    /// <summary>Selects, talks, attacks, picks up or walks.</summary>
    void OnTapped(Vector2 screen)
    {
        var tapped = EntityAt(screen, out var ground, out var tappedMe);
        if (tapped is { Kind: SpawnKind.Structure } && !ZyrFortressTargetsFeature.Clickable(tapped.UniqueId))
            tapped = null;
        if (!player.Lives() || Feature<ZyrBagItemsFeature>() is { } items && (items.PlacementTap(ground?.Point) || items.StructureTap(camera.RayAt(screen))) || ActionRefused())
            return;
        if (player.Dead)
        {
            if (tappedMe)
                ZyrCombatFeature.ShowRebirthBoxAgain();
        }
        else if (tapped != null)
            TapEntity(tapped);
        else
            TapGround(screen, ground);
    }

    void TapEntity(ZyrEntity tapped)
    {
        switch (tapped.Kind)
        {
            case SpawnKind.Portal:
                ClickTalker(tapped);
                return;
            case SpawnKind.Item:
                PickUp(tapped.UniqueId, ActionProtocol.ClickPickup(tapped.OwnerJid, me.AccountJid, services.InParty));
                return;
        }
        decal?.Follow(tapped);
        if (tapped is { Kind: SpawnKind.Guard } && tapped == target && AttackTarget())
            return;
        if (tapped.Kind is SpawnKind.Npc or SpawnKind.Guard)
        {
            ClickTalker(tapped);
            return;
        }
        var isTarget = tapped == target;
        if (tapped is { Kind: SpawnKind.Player, StallTitle: not null })
        {
            if (isTarget)
                AttackPk(tapped, forced: false, ask: false);
            StallClick(tapped);
        }
        else if (isTarget && tapped.Kind is SpawnKind.Monster or SpawnKind.Structure)
            AttackTarget();
        else if (isTarget && tapped.Kind is SpawnKind.Player or SpawnKind.Cos && AttackPk(tapped, forced: false, ask: false))
            return;
        else if (tapped.Kind is SpawnKind.Monster or SpawnKind.Cos || pendingSelect == 0)
            Select(tapped, "a tap");
    }

    void TapGround(Vector2 screen, RayHit? ground)
    {
        walkToTalk = default;
        services.NpcWindow?.GroundTapped();
        worldMap?.GroundClicked();
        if (!GroundWalkOn && moveGate.PendingSkill == 0 || TapStandsUp())
            return;
        if (ground is not { } hit)
        {
            CancelAction();
            KeyWalk.ClickOnNothing(camera.RayAt(screen).Direction);
        }
        else if (NpcNearTap(hit.Point))
            CancelAction();
        else
        {
            KeyWalk.Walk.ClickedGround();
            decal?.ShowAt(hit.Point);
            TapWalk(hit.Point);
        }
    }

    static bool GroundWalkOn => ZyrPlatform.IsDesktop || ZyrOptions.Get(OptionSet.GameIndex.GroundWalk);

    bool NpcNearTap(Vector3 point)
    {
        foreach (var entity in entities.All)
            if (entity.Lives() && entity.Kind is SpawnKind.Npc or SpawnKind.Guard && GroundTapRules.NearNpc(point, entity.Position))
                return true;
        return false;
    }

    void OnDoubleTapped(Vector2 screen)
    {
        if (player is { Gone: false, Dead: false } && EntityAt(screen, out _, out _) is { } tapped)
            DoubleClick(tapped);
    }

    void OnLongPressed(Vector2 screen)
    {
        if (player is { Gone: false, Dead: false })
            OnTapped(screen);
    }

    /// <summary>Who is nearest under a finger, or else the ground in its middle.</summary>
    ZyrEntity? EntityAt(Vector2 screen, out RayHit? ground, out bool tappedMe)
    {
        (ground, tappedMe) = (null, false);
        ZyrEntity? best = null;
        var nearest = float.MaxValue;
        var window = EngineHost.Current.Window;
        var spread = new Vector2(window.Width, window.Height) * FingerSpread;
        for (var i = 0; i < FingerRays; i++)
        {
            var ray = camera.RayAt(screen + spread * new Vector2(i % 3 - 1, i / 3 - 1));
            var count = Physics.CastAll(ray, PickReach, ~(1u << ZyrNavObject.BlockerLayer), pickHits, backFaces: true);
            foreach (ref readonly var hit in pickHits.AsSpan(0, count))
            {
                var entity = hit.Collider.Owner.GetAbove<ZyrEntity>();
                if (entity == null)
                {
                    if (i == MiddleRay && ground == null && TakesGround(hit))
                        ground = hit;
                }
                else if (entity == player)
                    tappedMe |= i == MiddleRay;
                else if (hit.Distance < nearest && CanBeTapped(entity))
                    (best, nearest) = (entity, hit.Distance);
            }
        }
        Array.Clear(pickHits);
        if (best?.Rider is { } rider && rider != player)
            best = rider;
        return best is { UniqueId: not 0 } ? best : null;
    }

    bool CanBeTapped(ZyrEntity entity) => entity != player?.RidingOn && entity.Kind != SpawnKind.EventObject && ZyrCharacterSightFeature.Shown(entity is { UniqueId: 0, Rider: { } rider } ? rider : entity) &&
        (!entity.Dead || !ZyrEntity.IsCharacterKind(entity.Kind));

    /// <summary>Walks up to somebody, then talks to him.</summary>
    void ClickTalker(ZyrEntity talker)
    {
        var isGate = talker.Kind == SpawnKind.Portal;
        if (!player.Lives() || !isGate && pendingSelect != 0)
            return;
        var way = player.Position - talker.Position;
        var distance = way.Length();
        if (distance <= NpcTalkRules.TalkReach(isGate))
        {
            TalkTo(talker);
            return;
        }
        if (TapStandsUp())
            return;
        var stop = NpcTalkRules.WalkStop(isGate, Random.Shared.NextSingle());
        WalkUpTo(talker, talker.Position + way * (stop / distance));
    }

    void WalkUpTo(ZyrEntity talker, Vector3 point)
    {
        decal?.ShowAt(point);
        TapWalk(point);
        walkToTalk = (talker.UniqueId, Clock.Time, false);
    }

    void TalkTo(ZyrEntity talker)
    {
        walkToTalk = default;
        if (NpcWindowShows == talker.UniqueId)
            return;
        Select(talker, "a talk");
        if (agent == null)
            services.NpcWindow?.Open(talker);
    }

    // He has come to a stand near whom he wanted to talk to.
    void UpdateWalkToTalk()
    {
        if (walkToTalk.Uid == 0)
            return;
        var talker = Find(walkToTalk.Uid);
        if (talker == null || player is not { Gone: false, Dead: false } || Clock.Time - walkToTalk.Since > LongestWalkToTalk)
            walkToTalk = default;
        else if (ControlledObject!.IsMoving)
            walkToTalk.Moved = true;
        else if (!walkToTalk.Moved)
            return;
        else if (talker.Kind != SpawnKind.Player)
            TalkTo(talker);
        else
        {
            walkToTalk = default;
            Send(StallProtocol.Visit(talker.UniqueId));
        }
    }

    /// <summary>Visits a stall, from nearby.</summary>
    void StallClick(ZyrEntity seller)
    {
        if (!player.Lives())
            return;
        Select(seller, "a stall");
        var way = player.Position - seller.Position;
        var distance = way.Length();
        switch (StallVisitRules.Step(Feature<ZyrAlchemyFeature>() is { WindowOpen: true }, distance))
        {
            case StallVisitRules.Visit.Refuse:
                services.ServerMessage(ServerMessages.Reinforce, StallVisitRules.AlchemyOpenCode);
                break;
            case StallVisitRules.Visit.Now:
                Send(StallProtocol.Visit(seller.UniqueId));
                break;
            case StallVisitRules.Visit.WalkUp when !TapStandsUp():
                WalkUpTo(seller, seller.Position + way * (StallVisitRules.WalkStop(Random.Shared.NextSingle()) / distance));
                break;
        }
    }

    void TapWalk(Vector3 point)
    {
        AutoPath.Cancel("a tap walks");
        EndAutoRunNow();
        if (TapStandsUp())
            return;
        CancelAction();
        moveGate.Click(point);
        AskClick();
    }

    void CancelAction()
    {
        if (actionState == Cancellable)
            Send(CombatProtocol.CancelAction());
    }

    bool TapStandsUp()
    {
        if (player is not { Gone: false, Sitting: true })
            return false;
        CancelAction();
        RequestStandUp();
        return true;
    }

    void RequestStandUp()
    {
        if (player.Lives() && !selling && !ZyrCombatFeature.InAttackState(me.UniqueId) && ActionProtocol.State(ActionProtocol.StateSitStand) is { } request)
            Send(request);
    }

    void AskClick()
    {
        if (moveGate.TryTakeClick(MyStates, out var point) && TapGoesOut(point))
            SendClick(point);
    }

    /// <summary>False when my shown walk only turns there, and the server is asked later.</summary>
    bool TapGoesOut(Vector3 point)
    {
        postponedTap = null;
        if (ControlledObject is not { } mover || !CanWalk)
            return false;
        if (MovementSync.ClickGoesOut(mover.Position, mover.IsMoving, mover.Destination, point))
            return true;
        postponedTap = point;
        mover.RetargetShown(point);
        return false;
    }

    void SendClick(Vector3 point)
    {
        if (moveGate.TakeSkill() is not 0 and var skill)
            SendPointSkill(skill, point);
        else
            MoveTo(point);
    }

    void MoveTo(Vector3 point)
    {
        if (!CanWalk || !MoveGateOpen)
            return;
        if (agent == null)
        {
            ControlledObject!.MoveTo(point);
            return;
        }
        var isDungeon = me.Position.IsDungeon;
        var local = point;
        var region = (ushort)(isDungeon ? me.Position.Region : regions.ToRegion(point, out local));
        var (x, y, z) = (Whole(local.X), Whole(point.Y), Whole(local.Z));
        if (!isDungeon)
            (x, z) = (Math.Clamp(x, 0, LastLocal), Math.Clamp(z, 0, LastLocal));
        moveRtt.Sent(region, x, z, Clock.Real);
        Send(isDungeon ? MovementProtocol.MoveToDungeon(region, x, y, z) : MovementProtocol.MoveTo(region, x, y, z));

        static int Whole(float value) => (int)MathF.Round(value);
    }

    void UpdatePostponedTap()
    {
        moveGate.Tick(Clock.Delta * 1000);
        UpdateWalkToTalk();
        if (postponedTap is not { } point)
            return;
        if (!CanWalk)
            DropTap();
        else if (ControlledObject!.PostponedMoveDue())
        {
            postponedTap = null;
            SendClick(point);
        }
    }

    /// <summary>Forgets where a tap led, with the skill that was to go there.</summary>
    void DropTap()
    {
        postponedTap = null;
        moveGate.DropClick();
    }

    void UpdatePendingClick()
    {
        if (!moveGate.ClickPending)
            return;
        if (CanWalk)
            AskClick();
        else
            moveGate.DropClick();
    }
}
