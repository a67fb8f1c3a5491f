namespace ZyrMobile.Net;

// When the player may open a stall.
static partial class ActionProtocol
{
    public const string StallJobSuitKey = "UIIT_MSG_FREEMARKET_NOTUSE_JOB";
    public const string StallAlchemyKey = "UIIT_MSG_REINFORCERR_CANNOT_OPEN_FLEAMARKET";
    public const string AvatarStallKey = "UIIT_MSG_PREMIUM_AVATAR_SHOP_USE";

    public static StallStep StallCheck(bool boothBuff, bool jobSuit, bool alchemyWindow, bool itemsLocked, bool stallWindowShown) =>
        boothBuff ? StallStep.AskAvatarStall
        : jobSuit ? StallStep.JobSuit
        : alchemyWindow ? StallStep.Alchemy
        : itemsLocked ? StallStep.Locked
        : stallWindowShown ? StallStep.Nothing
        : StallStep.AskName;
}

/// <summary>What the button for the player's own stall does.</summary>
public enum StallStep : byte { AskName, AskAvatarStall, JobSuit, Alchemy, Locked, Nothing }
