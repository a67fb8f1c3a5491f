using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Walks the player where taps, the stick and keys lead him, as soon as he may walk.</summary>
public sealed partial class PlayerWalk
{
    const int LastLocal = 1919;

    readonly WorldServices services;
    readonly WorldLine line;
    readonly WorldLand land;
    readonly WorldPeople people;
    readonly Myself my;
    readonly WorldModels models;
    readonly Targeting targeting;
    readonly ZyrHud hud;
    readonly Camera camera;

    /// <summary>An open window holds the player's actions back.</summary>
    readonly Func<bool> isHeld;
    readonly MoveGate gate = new();
    readonly MoveRttMeter rtt = new();

    /// <summary>A tap that waits because my shown walk already leads there.</summary>
    Vector3? postponedTap;

    /// <summary>Since then he has gone for a drop or a foe.</summary>
    bool isTapOutdated;

    /// <summary>A stall or an exchange is open.</summary>
    bool isTrading;

    /// <summary>Asked only once until he stands: the same request would sit him down again.</summary>
    readonly AwaitedAnswer standUp = new(patience: 3);

    /// <summary>He gets on or off: only the answer tells who walks then, and taps wait for it.</summary>
    readonly AwaitedAnswer ride = new(patience: 1);

    public PlayerWalk(WorldServices services, WorldLine line, WorldLand land, WorldPeople people, Myself my, WorldModels models,
        Targeting targeting, ZyrHud hud, Camera camera, Func<bool> isHeld)
    {
        (this.services, this.line, this.land, this.people, this.my, this.models) = (services, line, land, people, my, models);
        (this.targeting, this.hud, this.camera, this.isHeld) = (targeting, hud, camera, isHeld);
        KeyWalk = new(() => my.Mover, () => IsOpen, line.TrySend, CancelByStick, CancelByPush, () => !line.Offline, MayWalkAtOnce,
            () => QuickWalk.Timeout(rtt.Measured, rtt.Rtt))
        {
            CastFaces = static mover => mover is ZyrEntity entity && ZyrCombatFeature.CastTurns(entity.UniqueId),
        };
        HandleNotices();
        line.Observe(CosProtocol.RideResponse, packet =>
        {
            // Everybody in sight who gets on or off is told of.
            if (CosProtocol.ReadRideResult(packet) is var told && (!told.Success || told.RiderUid == my.UniqueId))
                ride.Answered();
        });
        services.Hold(HeldBy.Visit, () => visit.Uid != 0 || people.Find(targeting.Awaited) is { Kind: SpawnKind.Npc or SpawnKind.Portal });
        // Who attacks or picks something up on his way to somebody has changed his mind.
        line.Sent += request =>
        {
            if (request.Opcode == ActionProtocol.ActionRequest)
                (visit, isTapOutdated) = (default, true);
            // Also by key, after which a tap waits, too.
            else if (request.Opcode == ActionProtocol.StateRequest && request.GetBytes() is [ActionProtocol.StateSitStand] && my.Figure is { Sitting: true })
            {
                // A second key sits him down again.
                if (standUp.IsPending)
                    standUp.Answered();
                else
                    standUp.Asked();
            }
            else if (request.Opcode == CosProtocol.RideRequest)
                ride.Asked();
            // Once the server counts, a run that goes on would call off that he leaves, and so would a tap that waits.
            else if (request.Opcode == LogoutProtocol.Request)
            {
                hud.Joystick?.Unlock();
                if (postponedTap is { } point && !isTapOutdated && IsOpen)
                {
                    postponedTap = null;
                    MoveTo(point);
                }
            }
        };
    }

    /// <summary>The player walks by himself: whatever walks for him ends. Gets the reason, for the log.</summary>
    public event Action<string>? TakenOver;

    /// <summary>Walks me by keys and stick.</summary>
    public ZyrKeyWalk KeyWalk { get; }

    /// <summary>How long the server takes to answer a walk; −1 when it isn't known.</summary>
    public double ReplySeconds => rtt.Measured ? rtt.Rtt : -1;

    /// <summary>The last action has cooled down, and no motion holds me.</summary>
    public bool IsOpen => gate.Open(MyStates);

    /// <summary>The dead don't walk, nor does who minds his stall.</summary>
    public bool CanWalk => my.Figure is { Gone: false, Dead: false } && !IsSelling;

    /// <summary>My own stall is open.</summary>
    bool IsSelling => models.Stall.IsOf(my.UniqueId);

    MotionBits MyStates => my.Figure is not { Gone: false } me ? MotionBits.None
        : me.MotionStates | (ZyrCombatFeature.InAttackState(my.UniqueId) ? MotionBits.Attack : 0) | (me.Dead ? MotionBits.Dead : 0);

    /// <summary>An action went out: walks wait for a moment.</summary>
    public void ActionSent() => gate.ActionSent();

    /// <summary>Asks the server for a walk, if the player may walk now.</summary>
    public void MoveTo(Vector3 point)
    {
        if (!CanWalk || !IsOpen)
            return;
        if (line.Offline)
        {
            my.Mover!.MoveTo(point);
            return;
        }
        var isDungeon = my.Character.Position.IsDungeon;
        if (land.PlaceOf(point, out var local) is not (>= 0 and var place))
            return; // the world ends before it
        var region = (ushort)place;
        var (x, y, z) = (Whole(local.X), Whole(point.Y), Whole(local.Z));
        if (!isDungeon)
            (x, z) = (Math.Clamp(x, 0, LastLocal), Math.Clamp(z, 0, LastLocal));
        rtt.Sent(region, x, z, Clock.Real);
        line.Send(isDungeon ? MovementProtocol.MoveToDungeon(region, x, y, z) : MovementProtocol.MoveTo(region, x, y, z));

        static int Whole(float value) => (int)MathF.Round(value);
    }

    /// <summary>Walks there in place of whatever a tap wanted.</summary>
    /// <returns>False when the player can't walk now.</returns>
    public bool WalkTo(Vector3 scene)
    {
        if (my.Figure is not { Gone: false, Dead: false })
            return false;
        DropTap();
        if (!IsOpen)
            return false;
        MoveTo(scene);
        return true;
    }

    /// <summary>Ends the walk that was asked for last.</summary>
    public void StandStill()
    {
        DropTap();
        if (my.Mover is { IsMoving: true } mover)
            WalkTo(mover.Position);
    }

    /// <summary>Ends an action that can be ended, as walking does.</summary>
    public void CancelAction()
    {
        if (my.CanCancel)
            line.Send(CombatProtocol.CancelAction());
    }

    /// <summary>Whoever sits stands up first.</summary>
    /// <returns>True when he did sit.</returns>
    public bool StandsUp()
    {
        if (my.Figure is not { Gone: false, Sitting: true })
            return false;
        CancelAction();
        RequestStandUp();
        return true;
    }

    public void RequestStandUp()
    {
        if (standUp.IsPending || !my.Figure.Lives() || IsSelling || ZyrCombatFeature.InAttackState(my.UniqueId)
            || ActionProtocol.State(ActionProtocol.StateSitStand) is not { } request)
            return;
        line.Send(request);
    }

    /// <summary>The player leaves this place in one leap.</summary>
    public void TeleportBegins()
    {
        // A tap from before it would lead him back.
        DropTap();
        rtt.Clear();
        KeyWalk.QuickStopped();
        hud.Joystick?.Unlock();
    }

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        if (my.Figure is { Sitting: false })
            standUp.Answered();
        gate.Tick(Clock.Delta * 1000);
        TickVisit();
        var hasTraded = isTrading;
        isTrading = services.IsHeld(Holds.UseByItself);
        // Whoever begins to trade stays with his partner: with such a window open, no click would stop him. Ways that he chooses then lead him off.
        if (isTrading && !hasTraded
            && (services.AutoPathBusy || hud.Joystick is { Locked: true } || my.Mover is { IsMoving: true, WalkKind: WalkKind.Point }))
        {
            TakenOver?.Invoke("a trade");
            EndAutoRun();
            StandStill();
        }
        if (postponedTap is { } point)
        {
            if (!CanWalk)
                DropTap();
            // Right after a skill he may not ask for a walk, and the tap waits for that. Only a motion that holds him ends it.
            else if (my.Mover!.PostponedMoveDue() && (gate.CooldownLeftMs <= 0 || !MoveGate.StatesAllow(MyStates)))
            {
                postponedTap = null;
                MoveTo(point);
            }
        }
        if (!gate.ClickPending)
            return;
        // Whoever stays seated would run off by himself when he gets up later.
        if (CanWalk && (standUp.IsPending || my.Figure is { Sitting: false }))
            AskClick();
        else
            gate.DropClick();
    }

    /// <summary>I may walk before the server answers.</summary>
    bool MayWalkAtOnce() =>
        ZyrOptions.Get(OptionSet.GameIndex.QuickWalk) && my.Figure is { Gone: false, Dead: false, CastHold: false }
        && QuickWalk.StateAllows(services.Buffs?.StatesOf(my.UniqueId) ?? 0);
}
