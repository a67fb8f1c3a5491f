namespace ZyrMobile.Net;

/// <summary>May the player take a drop? <see cref="Silent"/> is no, without a message.</summary>
public enum PickupVerdict : byte { Pick, NotMine, Silent }

public enum AutoSelectStep : byte { Nothing, AlreadySelected, Select }

/// <summary>What the button for the player's own stall does.</summary>
public enum StallStep : byte { AskName, AskAvatarStall, JobSuit, Alchemy, Locked, Nothing }
