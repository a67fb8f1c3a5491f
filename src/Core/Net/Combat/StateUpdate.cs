namespace ZyrMobile.Net;

/// <summary>Somebody's state of one type changed: life, walk, body and others.</summary>
public readonly record struct StateUpdate(uint UniqueId, byte Type, byte Value)
{
    public bool IsAlive => this is { Type: 0, Value: 1 };
    public bool IsDeath => this is { Type: 0, Value: 2 };
}
