namespace ZyrMobile.Net;

/// <summary>May the player take a drop? <see cref="Silent"/> is no, without a message.</summary>
public enum PickupVerdict : byte { Pick, NotMine, Silent }

public enum AutoSelectStep : byte { Nothing, AlreadySelected, Select }

/// <summary>What the button for the player's own stall does.</summary>
public enum StallStep : byte { AskName, AskAvatarStall, JobSuit, Alchemy, Locked, Nothing }

/// <summary>What holds the player's actions back.</summary>
[Flags]
public enum ActionBlock
{
    None, NpcTalk = 1, Alchemy = 2, StallWindow = 4, Gacha = 8, StallNetwork = 16, DelayGauge = 32, Exchange = 64, OpenMarket = 128, InterfaceHidden = 256,
}
