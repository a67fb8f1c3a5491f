using System.Buffers.Binary;
using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// Walks the player's character, or what he rides, by stick. With the quick walk he sets out before the
/// server has answered, and is put back when it doesn't. Without a connection the answers come at once.
/// </summary>
/// <param name="controlled">Whom the player steers now.</param>
/// <param name="pushCancel">Cancels what a push of the stick cancels, and tells whether there was something.</param>
/// <param name="quickOn">Whether he may set out before the answer.</param>
/// <param name="quickTimeout">Seconds to wait for it.</param>
public class KeyWalk(
    Func<IKeyWalkMover?> controlled, Func<bool> gateOpen, Func<Packet, bool> send, Action? cancel = null,
    Func<bool>? pushCancel = null, Func<bool>? online = null, Func<bool>? quickOn = null, Func<double>? quickTimeout = null) : IKeyWalkHost
{
    readonly Func<IKeyWalkMover?> controlled = controlled ?? throw new ArgumentNullException(nameof(controlled));
    readonly Func<bool> gateOpen = gateOpen ?? throw new ArgumentNullException(nameof(gateOpen));
    readonly Func<Packet, bool> send = send ?? throw new ArgumentNullException(nameof(send));
    readonly QuickWalk quick = new();

    IKeyWalkMover? mover, quickMover;
    bool isInFrame;
    double now;

    public StickWalk Walk => field ??= new(this);

    protected IKeyWalkMover? Controlled => controlled();

    /// <summary>A cast turns him, so the stick does not.</summary>
    public Func<IKeyWalkMover, bool>? CastFaces { get; set; }

    IKeyWalkMover IKeyWalkHost.Mover => mover!;
    bool IKeyWalkHost.GateOpen => gateOpen();

    /// <summary>Whether the stick is pushed, and not only touched.</summary>
    public static bool IsPushed(Vector2 stick) => stick.LengthSquared() >= OriginHud.JoystickDeadZone * OriginHud.JoystickDeadZone;

    /// <summary>The stick's direction in the world; false while it rests or the camera looks straight down.</summary>
    /// <param name="stick">Right and up, at most 1 long.</param>
    public static bool TryStickYaw(Vector2 stick, Vector3 cameraForward, out float yaw)
    {
        yaw = float.NaN;
        if (!IsPushed(stick))
            return false;
        var forward = Way.Flat(cameraForward);
        var way = stick.Y * forward + stick.X * new Vector3(forward.Z, 0, -forward.X);
        if (SkillFacing.TryAngleOf(way.X, way.Z, out var found))
            yaw = found;
        return float.IsFinite(yaw);
    }

    /// <param name="yaw">Of the stick, when it is held.</param>
    /// <param name="realTime">Seconds.</param>
    /// <returns>Whether there is somebody to steer.</returns>
    public bool Frame(bool held, float yaw, float seconds, double realTime)
    {
        now = realTime;
        mover = controlled();
        if (mover == null)
        {
            Reset();
            return false;
        }
        PutBackWhenDue();
        isInFrame = true;
        try
        {
            Walk.Frame(held, yaw, seconds);
        }
        finally
        {
            isInFrame = false;
        }
        if (!held)
            quick.Released();
        return true;
    }

    /// <summary>Lets go of everything: there is nobody to steer, or he may not walk.</summary>
    public void Reset()
    {
        Walk.Reset();
        quick.Reset();
        quickMover = null;
    }

    /// <summary>A tap at the sky walks that way.</summary>
    public void ClickOnNothing(Vector3 rayDirection)
    {
        if (Steers() && SkillFacing.TryAngleOf(rayDirection.X, rayDirection.Z, out var yaw))
            Walk.ClickOnNothing(yaw);
    }

    /// <summary>The server lets him walk on.</summary>
    public void MyDirectionWalk()
    {
        if (Steers())
            Walk.MyDirectionWalk();
    }

    /// <summary>He was put where the server has him, in the middle of a walk.</summary>
    public void Snapped()
    {
        if (Steers())
            Walk.Snapped();
    }

    /// <summary>To be asked before a notice of his movement is applied.</summary>
    /// <param name="byAngleWithSource">He walks on in a direction, and the notice tells from where.</param>
    /// <returns>Whether he does already what it says.</returns>
    public bool QuickEcho(IKeyWalkMover? moved, bool byAngleWithSource, Vector3 source)
    {
        if (moved != null && moved == quickMover && quick.Echo(byAngleWithSource, moved.Position, source))
            return true;
        QuickStopped();
        return false;
    }

    /// <summary>The server stopped him, or a teleport began.</summary>
    public void QuickStopped()
    {
        quick.Reset();
        quickMover = null;
    }

    void IKeyWalkHost.CancelAttack() => cancel?.Invoke();
    bool IKeyWalkHost.CancelOnPush() => pushCancel?.Invoke() ?? false;

    void IKeyWalkHost.FaceShown(float yaw)
    {
        if (CastFaces?.Invoke(mover!) != true)
            mover!.KeyFaceShown(yaw);
    }

    void IKeyWalkHost.Send(Packet request)
    {
        var isOnline = online?.Invoke() ?? true;
        if (isOnline && !send(request))
            return;
        // All these requests end with the angle.
        var word = BinaryPrimitives.ReadUInt16LittleEndian(request.GetBytes().AsSpan(^2..));
        var source = mover!.SyncedPosition;
        if (request.Opcode == KeyWalkProtocol.StopRequest)
        {
            if (quick.Active && mover == quickMover)
            {
                quick.StopSent();
                mover.StopInPlace();
            }
            if (!isOnline)
            {
                QuickStopped();
                mover.ServerStop(source, word);
            }
        }
        else if (request.Opcode == MovementProtocol.MoveRequest)
        {
            if (isInFrame)
                SetOut(word, source);
            if (!isOnline)
                AnswerForward(word, source);
        }
    }

    bool Steers()
    {
        mover = controlled();
        return mover != null;
    }

    void SetOut(ushort word, Vector3 from)
    {
        if (quickOn?.Invoke() != true)
        {
            if (quick.Pending || quick.Active)
                QuickStopped();
            return;
        }
        if (quick.Pending && mover != quickMover)
            quick.Reset();
        if (!quick.Started(now, from, quickTimeout?.Invoke() ?? 0))
            return;
        quickMover = mover;
        mover!.MoveInDirection(word);
        Walk.MyDirectionWalk();
    }

    void AnswerForward(ushort word, Vector3 source)
    {
        if (!QuickEcho(mover, true, source))
        {
            mover!.ServerSource(source, true);
            mover.MoveInDirection(word, source);
        }
        Walk.MyDirectionWalk();
    }

    void PutBackWhenDue()
    {
        if (!quick.RollbackDue(now, out var origin))
            return;
        var late = quickMover;
        quickMover = null;
        if (late != mover)
            return;
        mover!.QuickRollback(origin);
        Walk.Reset();
    }
}
