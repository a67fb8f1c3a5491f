namespace ZyrMobile.Net;

/// <summary>Which fields a member's record on the wire has.</summary>
[Flags]
public enum PartyFields : byte
{
    None = 0, Name = 1, Level = 2, Vitals = 4, Masteries = 8, Id = 0x10, Position = 0x20, Guild = 0x40, Flag = 0x80,
}
