using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Engine;
using ZyrMobile.Net;

namespace ZyrMobile.Stage.World;

/// <summary>Walks the player's character, or what it rides, by stick, keys and by itself.</summary>
public sealed class ZyrKeyWalk
{
    /// <param name="controlled">Who walks now.</param>
    /// <param name="gateOpen">Whether he may.</param>
    /// <param name="cancel">Ends a running action.</param>
    /// <param name="pushCancel">The same when the stick is pushed; true when there was one to end.</param>
    /// <param name="quickOn">Whether walks begin before the server has answered.</param>
    /// <param name="quickTimeout">Seconds until such a walk is taken back.</param>
    public ZyrKeyWalk(Func<IKeyWalkMover?> controlled, Func<bool> gateOpen, Func<Packet, bool> send, Action? cancel = null,
        Func<bool>? pushCancel = null, Func<bool>? online = null, Func<bool>? quickOn = null, Func<double>? quickTimeout = null)
    {
    }

    public StickWalk Walk { get; } = new();

    /// <summary>A cast turns him, so that the stick doesn't.</summary>
    public Func<ZyrEntity, bool>? CastFaces { get; set; }

    /// <param name="seconds">0 ends walking by itself.</param>
    public void Frame(Vector2 stick, SceneObject? camera, float seconds) { }

    /// <summary>A tap at the sky walks that way.</summary>
    public void ClickOnNothing(Vector3 rayDirection) { }

    /// <summary>The server tells that the player walks; true when he does already.</summary>
    public bool QuickEcho(IKeyWalkMover? mover, bool byAngleWithSource, Vector3 source) => false;

    public void MyDirectionWalk() { }
    public void Snapped() { }
    public void QuickStopped() { }
}
