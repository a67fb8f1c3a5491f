namespace ZyrMobile.Net;

/// <summary>What somebody does, for whoever asks whether he may do something else. The server's motion byte is another thing.</summary>
[Flags]
public enum MotionBits : uint
{
    None = 0,
    Alive = 1, Dead = 2, Attack = 4, Standing = 8,
    /// <summary>Knocked down.</summary>
    Down = 0x10,
    Sitting = 0x40, IdleAction = 0x80, Idle = 0x100, Moving = 0x200, PickingUp = 0x400, Emotion = 0x2000, Help = 0x4000,
}
