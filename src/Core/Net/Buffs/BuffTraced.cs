namespace ZyrMobile.Net;

/// <summary>A linked buff of the player began, which follows somebody.</summary>
public sealed record BuffTraced(uint SkillId, uint Token, uint TargetUid, string TargetName, uint ExtraMs);
