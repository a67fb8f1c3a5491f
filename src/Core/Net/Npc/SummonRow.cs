namespace ZyrMobile.Net;

/// <summary>A party member whom the player may want to call.</summary>
/// <param name="State">1 is done, 2 can be called, 3 can't.</param>
/// <param name="Minutes">As the server counts them for him.</param>
public readonly record struct SummonRow(uint MemberId, byte State, byte Level, ushort Minutes)
{
    public const byte Done = 1, Possible = 2, Impossible = 3;

    /// <summary>The text of the state; null for states without one.</summary>
    public string? StateKey => State switch
    {
        Done => "UIIT_STT_FORT_SMITH_COMPLETE",
        Possible => "UIIT_CTL_PARTY_SUMMON_POSSILBE",
        Impossible => "UIIT_CTL_PARTY_SUMMON_IMPOSSILBE",
        _ => null,
    };

    /// <summary>0xAARRGGBB.</summary>
    public uint StateColor => State switch { Done => 0xFF80DA11, Possible => 0xFF02DA11, Impossible => 0xFFD40000, _ => 0xFFFFFFFF };
}
