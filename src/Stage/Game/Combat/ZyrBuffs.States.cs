using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Abnormal states: frost, stun, poison …</summary>
public sealed partial class ZyrBuffs
{
    public void OnStateInfo(Packet packet) { }
    public void OnVitals(Packet packet) { }

    /// <summary>A bit for each state that somebody is in.</summary>
    public uint StatesOf(uint uid) => 0;
}
