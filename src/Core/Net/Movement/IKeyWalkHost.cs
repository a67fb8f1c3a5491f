using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What <see cref="StickWalk"/> steers, and how it reaches the server.</summary>
public interface IKeyWalkHost
{
    /// <summary>Asked only while there is one.</summary>
    IKeyWalkMover Mover { get; }
    /// <summary>Whether a request to walk may be sent.</summary>
    bool GateOpen { get; }

    void Send(Packet request);
    void CancelAttack();
    /// <summary>The stick was pushed: cancels what such a push cancels, and tells whether there was something.</summary>
    bool CancelOnPush();
    void FaceShown(float yaw);
}
