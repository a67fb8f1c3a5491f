namespace ZyrMobile.Net;

/// <summary>Somebody got a buff.</summary>
/// <param name="Token">Tells this buff from others of its skill.</param>
/// <param name="ExtraMs">Added to the skill's duration.</param>
public readonly record struct BuffAdded(uint TargetUid, uint SkillId, uint Token, bool IsCreator, uint CasterUid, uint ExtraMs);
