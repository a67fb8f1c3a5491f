namespace ZyrMobile.Net;

/// <summary>The answer to a wish to attack.</summary>
public enum PkVerdict : byte { Silent, Attack, LevelTooLow, PartyMemberCos, CapturedMonster }
